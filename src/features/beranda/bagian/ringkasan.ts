import { RUTE_KERJA } from '@/shared/schemas/modul';

import { LAPORAN_DI_GARDU } from '../lapisan/pekerjaan/opsi';
import type { LapisanPekerjaan } from '../lapisan/pekerjaan/use-lapisan-pekerjaan';

export interface BarisRingkasan {
  key: string;
  label: string;
  value: number;
  unit: string;
}

type Layer = LapisanPekerjaan['layer'];

const jumlahkan = <Baris>(rows: readonly Baris[], nilai: (row: Baris) => number | null | undefined) =>
  rows.reduce((jumlah, row) => jumlah + (nilai(row) ?? 0), 0);

/**
 * The figures of the reports that the map shows. A list that has no answer has no figure: a missing signal would read as
 * a month without work.
 */
export function ringkasan(layer: Layer, aktif: ReadonlySet<string>): BarisRingkasan[] {
  const pohon = { unit: 'pohon' };
  const row = layer['eksekusi-row'];
  const p0 = layer['eksekusi-p0'];
  const ekstra = layer['penebangan-ekstra'];
  const gardu = LAPORAN_DI_GARDU.filter((key) => aktif.has(key)).map((key) => layer[key]);
  const kode = gardu.flatMap(({ lolos }) => lolos.flatMap(({ kodeGardu }) => kodeGardu?.trim().toUpperCase() || []));
  return [
    row.terjawab && { ...pohon, key: 'row', label: 'Eksekusi ROW', value: jumlahkan(row.lolos, (satu) => satu.jumlah) },
    p0.terjawab && { ...pohon, key: 'p0', label: 'Eksekusi P0', value: jumlahkan(p0.lolos, (satu) => satu.jumlah) },
    ekstra.terjawab && {
      ...pohon,
      key: 'ekstra',
      label: 'Tebang Ekstra',
      value: jumlahkan(ekstra.lolos, (satu) => satu.jumlahPohon),
    },
    gardu.length > 0 &&
      gardu.every(({ terjawab }) => terjawab) && {
        key: 'gardu',
        label: 'Gardu dikerjakan',
        value: new Set(kode).size,
        unit: 'gardu',
      },
  ].filter((satu) => satu !== false);
}

/** Whether there is no report in the period. That is known only when every list that is on has answered. */
export function tanpaLaporan(layer: Layer, aktif: ReadonlySet<string>): boolean {
  const nyala = RUTE_KERJA.filter((key) => aktif.has(key)).map((key) => layer[key]);
  return nyala.length > 0 && nyala.every(({ terjawab, semua }) => terjawab && semua.length === 0);
}
