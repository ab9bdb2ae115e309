import type { BarisRekap } from '@/shared/dashboard/rekap-filter';
import { STATUS_GARDU_COLOR } from '@/shared/schemas/warna';
import { fmtTetap } from '@/shared/util/angka';
import { ingatDengan, ingatPerObjek } from '@/shared/util/ingat';
import { toProperCase } from '@/shared/util/teks';

import type { LocalGardu } from '../rekaman';
import { WARNA_KELAS, WARNA_OPERASI } from '../warna';
import { kunciKodeGardu, puncakGardu, type BebanBaris, type GarduUkur, type PuncakPerGardu } from './beban';
import { BELUM_TERUKUR, kategoriKalkulasiGardu, SATU_FASA, warnaKategori } from './kategori';

/**
 * A text whose plain order is the code's natural one. A run of digits becomes "0", its length and its digits, so that
 * it sorts by value and stands among the other characters where a digit does.
 */
function kunciUrut(kode: string): string {
  return kunciKodeGardu(kode).replace(/\d+|\D+/g, (bagian) => {
    if (!/^\d/.test(bagian)) return `${bagian}\0`;
    const angka = bagian.replace(/^0+/, '');
    return `0${String.fromCharCode(angka.length)}${angka}`;
  });
}

const kunciUrutGardu = ingatPerObjek((gardu: { kodeGardu: string }) => kunciUrut(gardu.kodeGardu));

/** GT-2, gt-3, GT-10, GT-10A. Each code is taken apart once, not at each comparison. */
export function urutKodeGardu<Gardu extends { kodeGardu: string }>(daftar: readonly Gardu[]): Gardu[] {
  return daftar
    .map((gardu) => ({ gardu, kunci: kunciUrutGardu(gardu) }))
    .sort((a, b) => {
      if (a.kunci === b.kunci) return a.gardu.kodeGardu.localeCompare(b.gardu.kodeGardu);
      return a.kunci < b.kunci ? -1 : 1;
    })
    .map(({ gardu }) => gardu);
}

/** A substation with its peak, and what the recap's filter and search read of it. */
export interface BarisRekapGardu extends BarisRekap {
  id: string;
  status: string;
  gardu: LocalGardu;
  puncak: BebanBaris | undefined;
  teksCari: string;
}

const susunBaris = ingatDengan((gardu: LocalGardu, puncak: BebanBaris | undefined): BarisRekapGardu => {
  const { id, kodeGardu, alamat, ulp, penyulang, zona, segmen, kapasitas, fasa } = gardu;
  const kategori = kategoriKalkulasiGardu(puncak, gardu);
  return {
    id,
    gardu,
    puncak,
    status: (gardu.statusGardu ?? '').toUpperCase(),
    ulp,
    penyulang,
    zona,
    segmen,
    kapasitas,
    fasa,
    kategoriBeban: kategori.beban,
    kategoriTegangan: kategori.tegangan,
    kategoriUnbalance: kategori.unbalance,
    // Nobody can type a line break, so no search matches across two fields.
    teksCari: `${kodeGardu}\n${alamat ?? ''}\n${penyulang ?? ''}`.toLowerCase(),
  };
});

/** The same row as before, unless the substation or its peak has changed. */
export const barisRekapGardu = (gardu: LocalGardu, puncakPerGardu: PuncakPerGardu): BarisRekapGardu =>
  susunBaris(gardu, puncakGardu(puncakPerGardu, gardu));

/** The rows whose code, address or feeder contains the text, in any case. */
export function cariGardu(rows: readonly BarisRekapGardu[], teks: string): readonly BarisRekapGardu[] {
  const dicari = teks.trim().toLowerCase();
  return dicari ? rows.filter(({ teksCari }) => teksCari.includes(dicari)) : rows;
}

/** The statuses that occur, with the colours of their pills. */
export function pilStatusGardu(rows: readonly BarisRekapGardu[]) {
  const statusOptions = [...new Set(rows.map(({ status }) => status))].filter(Boolean).sort();
  const warna = (status: string) => STATUS_GARDU_COLOR[status] ?? WARNA_OPERASI[status] ?? WARNA_KELAS.tanpa;
  return {
    statusOptions,
    statusColor: Object.fromEntries(statusOptions.map((status) => [status, warna(status.toLowerCase())])),
  };
}

export interface AngkaBaris {
  teks: string;
  /** The category's own colour. Whoever draws it makes it readable on the theme's surface. */
  warna: string;
}

/** The texts of a card about the substation's peak load. */
export function kalkulasiBaris(
  gardu: GarduUkur,
  puncak: BebanBaris | undefined,
): Record<'beban' | 'tegangan' | 'unbalance', AngkaBaris | null> {
  if (!puncak) return { beban: null, tegangan: null, unbalance: null };
  const { sKva, pctLoad, pctUnbalance } = puncak;
  const { beban, tegangan, unbalance } = kategoriKalkulasiGardu(puncak, gardu);
  const angka = (kode: string, teks: string | false) => (teks ? { teks, warna: warnaKategori(kode) } : null);
  const bagian = pctLoad === null ? '' : ` (${fmtTetap(pctLoad, 0)}%)`;
  const timpang = pctUnbalance !== null && `Unbalance ${fmtTetap(pctUnbalance, 0)}%`;
  return {
    beban: angka(beban, sKva !== null && `Beban ${fmtTetap(sKva, 0)} kVA${bagian}`),
    tegangan: angka(tegangan, tegangan !== BELUM_TERUKUR && `Vfn ${toProperCase(tegangan)}`),
    unbalance: angka(unbalance, unbalance === SATU_FASA ? '1 fasa' : timpang),
  };
}
