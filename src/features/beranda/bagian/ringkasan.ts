import { RUTE_KERJA } from '@/shared/schemas/modul';
import { fmtAngka } from '@/shared/util/angka';

import { LAPORAN_DI_GARDU } from '../lapisan/pekerjaan/opsi';
import type { LapisanPekerjaan } from '../lapisan/pekerjaan/use-lapisan-pekerjaan';
import type { LayerPeta } from '../lapisan/pekerjaan/use-layer';

export interface BarisRingkasan {
  key: string;
  label: string;
  value: number;
  unit: string;
}

type Layer = LapisanPekerjaan['layer'];

/** What passes the preset and the layer's filter, beside the whole where they leave something out: a filter outlasts the day. */
function lolosDari(lolos: number, semua: number, satuan: string): Pick<BarisRingkasan, 'value' | 'unit'> {
  return { value: lolos, unit: lolos === semua ? satuan : `dari ${fmtAngka(semua)} ${satuan}` };
}

function pohon<Rekaman extends object>(
  { lolos, semua }: LayerPeta<Rekaman>,
  nilai: (satu: Rekaman) => number | null | undefined,
) {
  const jumlah = (rows: readonly Rekaman[]) => rows.reduce((sejauhIni, satu) => sejauhIni + (nilai(satu) ?? 0), 0);
  return lolosDari(jumlah(lolos), jumlah(semua), 'pohon');
}

const banyakGardu = (rows: readonly { kodeGardu?: string | null }[]) =>
  new Set(rows.flatMap(({ kodeGardu }) => kodeGardu?.trim().toUpperCase() || [])).size;

/**
 * The figures of the reports that the map shows. A list that has no answer has no figure: a missing signal would read as
 * a month without work.
 */
export function ringkasan(layer: Layer, aktif: ReadonlySet<string>): BarisRingkasan[] {
  const row = layer['eksekusi-row'];
  const p0 = layer['eksekusi-p0'];
  const ekstra = layer['penebangan-ekstra'];
  const gardu = LAPORAN_DI_GARDU.filter((key) => aktif.has(key)).map((key) => layer[key]);
  return [
    row.terjawab && { key: 'row', label: 'Eksekusi ROW', ...pohon(row, ({ jumlah }) => jumlah) },
    p0.terjawab && { key: 'p0', label: 'Eksekusi P0', ...pohon(p0, ({ jumlah }) => jumlah) },
    ekstra.terjawab && { key: 'ekstra', label: 'Tebang Ekstra', ...pohon(ekstra, ({ jumlahPohon }) => jumlahPohon) },
    gardu.length > 0 &&
      gardu.every(({ terjawab }) => terjawab) && {
        key: 'gardu',
        label: 'Gardu dikerjakan',
        ...lolosDari(
          banyakGardu(gardu.flatMap(({ lolos }) => lolos)),
          banyakGardu(gardu.flatMap(({ semua }) => semua)),
          'gardu',
        ),
      },
  ].filter((satu) => satu !== false);
}

/** Whether there is no report in the period. That is known only when every list that is on has answered. */
export function tanpaLaporan(layer: Layer, aktif: ReadonlySet<string>): boolean {
  const nyala = RUTE_KERJA.filter((key) => aktif.has(key)).map((key) => layer[key]);
  return nyala.length > 0 && nyala.every(({ terjawab, semua }) => terjawab && semua.length === 0);
}
