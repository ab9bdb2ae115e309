import { arusBeban, bacaTerukur, hitungBebanBaris, kvaDariTegangan } from '@/features/gardu/aturan/beban';
import {
  BELUM_TERUKUR,
  bucketKosong,
  kategoriBeban,
  kategoriKalkulasiGardu,
  SATU_FASA,
  SKALA_BEBAN,
  type KunciBeban,
  type SebaranKategori,
} from '@/features/gardu/aturan/kategori';
import { labelKategori } from '@/shared/dashboard/rekap-filter';
import { alamatBerversi } from '@/shared/foto/alamat';
import { fotoKecil } from '@/shared/foto/foto-kecil';
import type { Baris } from '@/shared/laporan/baris-daftar';
import { DRAFT_FLAG } from '@/shared/offline/merge-pending';
import type { PengukuranGardu } from '@/shared/schemas/pengukuran-gardu';
import { fmtTetap } from '@/shared/util/angka';
import { ingatPerObjek } from '@/shared/util/ingat';
import { gabungTeks, teksTerisi } from '@/shared/util/teks';

import { FASE_KEYS } from './aturan/fase';
import { persenBeban } from './aturan/jurusan';
import { urlFotoJurusan } from './foto';

export type BarisPengukuran = Baris<PengukuranGardu>;

/** The class of a report whose load can't be worked out. */
export const KOSONG = 'kosong';

const trafo = ({ garduSnapshot }: BarisPengukuran) => ({
  kapasitas: bacaTerukur(garduSnapshot?.kapasitas),
  fasa: bacaTerukur(garduSnapshot?.fasa),
});

function teksDaya(kapasitas: number): string {
  const angka = kapasitas >= 1000 ? `${fmtTetap(kapasitas / 1000)}k` : fmtTetap(kapasitas, kapasitas >= 100 ? 0 : 1);
  return `Daya ${angka} kVA`;
}

/** "Daya 160 kVA · Beban Normal 95 kVA (59%) · Vfn Normal · Unbalance 12%". */
function ringkasanUkur(row: BarisPengukuran): string {
  const gardu = trafo(row);
  const daya = gardu.kapasitas !== null && teksDaya(gardu.kapasitas);
  // A draft keeps its readings under other names, so nothing is known of its currents here.
  if (row[DRAFT_FLAG]) return daya || '—';
  const beban = hitungBebanBaris(row, gardu);
  if (!beban) return gabungTeks(' · ', [daya, 'Arus belum diisi']);

  const { sKva, pctLoad, pctUnbalance } = beban;
  const kategori = kategoriKalkulasiGardu(beban, gardu);
  const muatan = gabungTeks(' ', [
    kategori.beban !== BELUM_TERUKUR && labelKategori(kategori.beban),
    sKva !== null && `${fmtTetap(sKva, 0)} kVA`,
    pctLoad !== null && `(${fmtTetap(pctLoad, 0)}%)`,
  ]);
  return gabungTeks(' · ', [
    daya,
    muatan && `Beban ${muatan}`,
    kategori.tegangan !== BELUM_TERUKUR && `Vfn ${labelKategori(kategori.tegangan)}`,
    kategori.unbalance === SATU_FASA ? '1 fasa' : pctUnbalance !== null && `Unbalance ${fmtTetap(pctUnbalance, 0)}%`,
  ]);
}

/** What the list says of one report. */
export const ukuranLaporan = (row: BarisPengukuran) => ({
  kodeLabel: row.kodeGardu || (teksTerisi(row.garduSnapshot?.kodeGardu)?.trim() ?? '—'),
  ringkasan: ringkasanUkur(row),
});

/** The load that gives a report its class. Unlike the summary, it uses a stored total even when no current is given. */
function computePengukuranMetrics(row: BarisPengukuran) {
  const { kapasitas, fasa } = trafo(row);
  const arus = (nilai: unknown) => bacaTerukur(nilai) ?? 0;
  const arusRata = arusBeban(arus(row.r), arus(row.s), arus(row.t), fasa ?? 3);
  const sKva =
    bacaTerukur(row.kvaTotal) ?? kvaDariTegangan(bacaTerukur(row.ff), bacaTerukur(row.fn), arusRata, fasa ?? 3);
  return { kapasitas, sKva, pctLoad: persenBeban(sKva, kapasitas) };
}

// The chart, the filter and the recap each ask for the class of up to 10,000 rows.
export const kelasBeban = ingatPerObjek((row: BarisPengukuran): KunciBeban | typeof KOSONG => {
  const { pctLoad } = computePengukuranMetrics(row);
  return pctLoad === null ? KOSONG : kategoriBeban(pctLoad);
});

export const labelKelasBeban = (kelas: string): string =>
  kelas in SKALA_BEBAN ? SKALA_BEBAN[kelas as KunciBeban].label : 'Belum lengkap';

/** The same class as the recap's filter names it. */
export function kodeKelasBeban(row: BarisPengukuran): string {
  const kelas = kelasBeban(row);
  return kelas === KOSONG ? BELUM_TERUKUR : SKALA_BEBAN[kelas].kode;
}

export function computeLoadBuckets(rows: readonly BarisPengukuran[]): SebaranKategori {
  const jumlah = { super: 0, over: 0, normal: 0, under: 0, [KOSONG]: 0 };
  for (const row of rows) jumlah[kelasBeban(row)] += 1;
  return {
    buckets: bucketKosong().map((bucket) => ({ ...bucket, count: jumlah[bucket.key as KunciBeban] })),
    measured: rows.length - jumlah[KOSONG],
    skipped: jumlah[KOSONG],
  };
}

export const waktuUkur = ({ waktu }: BarisPengukuran) => waktu?.trim().toUpperCase();
export const diukurSiang = (row: BarisPengukuran) => Number(waktuUkur(row) === 'SIANG');
export const diukurMalam = (row: BarisPengukuran) => Number(waktuUkur(row) === 'MALAM');

/** The first of the report's own six photos, for a place that is so many points wide. */
export function fotoPengukuran(row: BarisPengukuran, lebar: number): string | null {
  const pertama = FASE_KEYS.map((fase) => urlFotoJurusan(row, { fase })).find(Boolean);
  return pertama ? fotoKecil(alamatBerversi(pertama), lebar) : null;
}
