import type { Letak } from '@/shared/geo/koordinat';

import { idDariKunci, labelKonduktor } from '../format';
import type { JtmLine } from '../rekaman';
import { ukurBentang } from './isian';
import type { BadanEditor } from './keadaan';

/** What the user's list says of a line that was saved like this. Its place in the tree only the server knows. */
export function ringkasanLine(
  { penyulang, penyulangKey, zona, segmen, statusOperasi, jenisJalur, urutanAwal, tiang }: BadanEditor,
  letakTiang: ReadonlyMap<string, Letak | null>,
) {
  const jalur = tiang.map(({ tiangId }) => ({ letak: letakTiang.get(tiangId) ?? null }));
  const konduktor = tiang.slice(1).map((satu) => labelKonduktor(satu.jenisKonduktor, satu.luasPenampang));
  const berletak = jalur.flatMap(({ letak }) => letak ?? []);
  return {
    id: idDariKunci({ penyulangKey, zona, segmen }),
    penyulang,
    penyulangKey,
    zona,
    segmen,
    statusOperasi,
    jenisJalur,
    urutanAwal,
    konduktor: [...new Set(konduktor)].filter(Boolean),
    // The first pole of a branch is counted by its parent.
    jumlahTiang: tiang.length - (urutanAwal === 0 ? 1 : 0),
    tanpaKoordinat: tiang.length - berletak.length,
    panjangMeter: ukurBentang(jalur).reduce<number>((jumlah, meter) => jumlah + (meter ?? 0), 0),
    coords: berletak.map(({ lat, lng }) => [lat, lng] as const),
  } satisfies Partial<JtmLine>;
}
