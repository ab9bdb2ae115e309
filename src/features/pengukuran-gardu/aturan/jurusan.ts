import { hitungBebanBaris, positif } from '@/features/gardu/aturan/beban';
import { kategoriUnbalance, type KunciUnbalance } from '@/features/gardu/aturan/kategori';
import { terukur } from '@/features/gardu/aturan/unbalance';
import { MAX_JURUSAN, MIN_JURUSAN } from '@/shared/schemas/pengukuran-gardu';
import { fmtTetap, jumlahAngka, terendahPositif } from '@/shared/util/angka';
import { angkaAtauNull } from '@/shared/util/nilai';

import { alasanRentang, FASE_KEYS, SPEK_UKUR, faseDiukur, perFase, type BacaanUkur, type Fase } from './fase';

type Fasa = number | null | undefined;
type Bacaan = Readonly<Partial<BacaanUkur>>;

/** What the check reads of one set of readings. */
export interface CekJurusan {
  nilai: BacaanUkur;
  adaFoto: (fase: Fase) => boolean;
}

function alasanBacaan(fase: Fase, nilai: number | null, satuFasa: boolean): string | null {
  const { label, tegangan } = SPEK_UKUR[fase];
  const nama = tegangan ? `tegangan ${fase.toUpperCase()}` : `arus ${label}`;
  // With three phases the neutral may stay empty. Its photo is asked for all the same.
  if (nilai === null) return fase === 'n' && !satuFasa ? null : `${nama} wajib diisi`;
  if (Number.isNaN(nilai)) return `${nama} harus angka`;
  if (!tegangan) return nilai < 0 ? `${nama} tidak boleh negatif` : null;
  const rentang = alasanRentang(fase, nilai);
  return rentang && `tegangan ${rentang}`;
}

/** The first thing that is wrong with one direction, behind `prefix`: its values in order, then its photos. */
export function alasanSatuJurusan({ nilai, adaFoto }: CekJurusan, satuFasa: boolean, prefix: string): string | null {
  for (const fase of faseDiukur(satuFasa)) {
    const alasan = alasanBacaan(fase, nilai[fase], satuFasa);
    if (alasan) return prefix + alasan;
  }
  const tanpaFoto = faseDiukur(satuFasa).find((fase) => !adaFoto(fase));
  return tanpaFoto ? `${prefix}foto ${SPEK_UKUR[tanpaFoto].label} wajib diisi` : null;
}

export function alasanJumlahJurusan(jumlah: number): string | null {
  if (jumlah < MIN_JURUSAN) return `Mode per jurusan butuh minimal ${MIN_JURUSAN} jurusan`;
  return jumlah > MAX_JURUSAN ? `Maksimal ${MAX_JURUSAN} jurusan` : null;
}

/** A direction is called by its position in the list. */
export function alasanJurusanBelumLengkap(daftar: readonly CekJurusan[], satuFasa: boolean): string | null {
  return daftar.reduce(
    (alasan, jurusan, posisi) => alasan ?? alasanSatuJurusan(jurusan, satuFasa, `Jurusan ${posisi + 1}: `),
    alasanJumlahJurusan(daftar.length),
  );
}

/** A stored report's directions by their numbers. One without a number comes first, and is called by its position. */
export function urutkanJurusan<Baris extends { nomor?: unknown }>(daftar: readonly Baris[]) {
  return [...daftar]
    .sort((a, b) => (angkaAtauNull(a.nomor) ?? 0) - (angkaAtauNull(b.nomor) ?? 0))
    .map((baris, posisi) => ({ ...baris, nomor: angkaAtauNull(baris.nomor) ?? posisi + 1 }));
}

interface LaporanBeban<Baris> {
  mode?: unknown;
  jurusan?: readonly Baris[] | null;
}

/** A report's directions in the order of their numbers. A report that was measured at the busbar has none. */
export function jurusanLaporan<Baris extends { nomor?: unknown }>({ mode, jurusan }: LaporanBeban<Baris>) {
  return urutkanJurusan(mode === 'JURUSAN' ? (jurusan ?? []) : []);
}

/** An old copy of a report may lack its directions. It can't show them, and an edit of it would delete them. */
export function jurusanBelumTermuat({ mode, jurusan }: LaporanBeban<unknown>): boolean {
  return mode === 'JURUSAN' && !Array.isArray(jurusan);
}

/** The whole substation: currents summed, voltages at their lowest, and the power in kVA. */
export interface TotalJurusan extends BacaanUkur {
  kvaTotal: number | null;
}

const bebanJurusan = ({ r, s, t, ff, fn }: Bacaan, fasa: Fasa) => hitungBebanBaris({ r, s, t, ff, fn }, { fasa });

/** Each direction's power comes from its own voltages. The lowest voltages have no part in the total power. */
export function hitungTotalJurusan(daftar: readonly Bacaan[], fasa: Fasa): TotalJurusan {
  const kolom = (fase: Fase) => daftar.map((baris) => baris[fase]);
  return {
    r: jumlahAngka(kolom('r')),
    s: jumlahAngka(kolom('s')),
    t: jumlahAngka(kolom('t')),
    n: jumlahAngka(kolom('n')),
    ff: terendahPositif(kolom('ff')),
    fn: terendahPositif(kolom('fn')),
    kvaTotal: jumlahAngka(daftar.map((baris) => bebanJurusan(baris, fasa)?.sKva)),
  };
}

interface JurusanTersimpan {
  jurusan: readonly Bacaan[];
  /** As the server has worked them out. They may be rounded, or differ from the sums. */
  total: TotalJurusan;
}

/**
 * The totals that a save sends. In an edit the stored ones stay until a reading changes them: otherwise whoever corrects only
 * the note would change them too.
 */
export function totalUntukKirim(daftar: readonly Bacaan[], fasa: Fasa, asli?: JurusanTersimpan): TotalJurusan {
  const total = hitungTotalJurusan(daftar, fasa);
  const semula = asli && hitungTotalJurusan(asli.jurusan, fasa);
  const tetap = semula && [...FASE_KEYS, 'kvaTotal' as const].every((kolom) => total[kolom] === semula[kolom]);
  if (!tetap) return total;
  const tersimpan = asli.total;
  return { ...perFase((fase) => tersimpan[fase] ?? total[fase]), kvaTotal: tersimpan.kvaTotal ?? total.kvaTotal };
}

/** The power in percent of the transformer's capacity. */
export function persenBeban(kva: number | null | undefined, kapasitasKva: number | null | undefined): number | null {
  return terukur(kva) && positif(kapasitasKva) ? (kva / kapasitasKva) * 100 : null;
}

const TIGA_FASA = ['r', 's', 't'] as const;
type FasaArus = (typeof TIGA_FASA)[number];

/** Moving `alihA` amperes from the highest phase to the lowest makes the two equal. */
interface Alih {
  fasaTertinggi: FasaArus;
  fasaTerendah: FasaArus;
  alihA: number;
}

export interface BarisAnalisaJurusan {
  nomor: number;
  kva: number | null;
  pctUnbalance: number | null;
  kategori: KunciUnbalance | null;
  /** Null when the phases are equal, or unbalance isn't judged. */
  alih: Alih | null;
}

/** A missing phase counts as 0. Of equal phases the earlier one is the lowest, and the later one the highest. */
function hitungAlih(baris: Bacaan): Alih {
  const arus = (fasa: FasaArus) => baris[fasa] ?? 0;
  const urut = [...TIGA_FASA].sort((a, b) => arus(a) - arus(b));
  const [fasaTerendah, , fasaTertinggi] = urut as [FasaArus, FasaArus, FasaArus];
  return { fasaTertinggi, fasaTerendah, alihA: (arus(fasaTertinggi) - arus(fasaTerendah)) / 2 };
}

/** `penyebab` is the most unbalanced direction, the first of equals. A balanced one never is. */
export function analisaPerJurusan(daftar: readonly (Bacaan & { nomor: number })[], fasa: Fasa) {
  const baris = daftar.map((jurusan): BarisAnalisaJurusan => {
    const { sKva = null, pctUnbalance = null } = bebanJurusan(jurusan, fasa) ?? {};
    return {
      nomor: jurusan.nomor,
      kva: sKva,
      pctUnbalance,
      kategori: pctUnbalance === null ? null : kategoriUnbalance(pctUnbalance),
      alih: positif(pctUnbalance) ? hitungAlih(jurusan) : null,
    };
  });
  const penyebab = baris
    .filter(({ kategori }) => kategori !== null && kategori !== 'normal')
    .reduce<BarisAnalisaJurusan | null>(
      (terburuk, satu) => (terburuk && terburuk.pctUnbalance! >= satu.pctUnbalance! ? terburuk : satu),
      null,
    );
  return { baris, penyebab };
}

/** Says which direction causes the unbalance, and how much load to move there. */
export function teksPenyebab({ baris, penyebab }: ReturnType<typeof analisaPerJurusan>): string {
  if (!penyebab) {
    return baris.some(({ pctUnbalance }) => pctUnbalance !== null)
      ? '• Semua jurusan seimbang (≤ 10%). Tidak perlu perbaikan.'
      : '• Isi arus R/S/T tiap jurusan untuk analisa.';
  }
  const { nomor, pctUnbalance, alih } = penyebab;
  const sebab = `• Jurusan ${nomor} paling tidak seimbang (${fmtTetap(pctUnbalance!)}%).`;
  if (!alih) return sebab;
  const [dari, ke] = [alih.fasaTertinggi, alih.fasaTerendah].map((fasa) => SPEK_UKUR[fasa].label);
  return `${sebab} Alihkan ± ${fmtTetap(alih.alihA)} A beban dari ${dari} ke ${ke} di jurusan ini.`;
}
