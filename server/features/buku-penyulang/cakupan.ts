import { dalamLingkup, kunciUnit } from '../../accounts/lingkup';
import { Refusal } from '../../core/reply';
import { type SegmenMaster } from '../jaringan/segmen';
import { type Pemanggil } from '../laporan/hak';

/** What a book is about: a feeder, or one zone of it. */
export interface Cakupan {
  key: string;
  up3Key: string;
  zona: string;
  /** The master data of the feeder, and those of the zone. */
  segmenPenyulang: readonly SegmenMaster[];
  segmen: readonly SegmenMaster[];
}

const teks = (nilai: unknown) => (typeof nilai === 'string' ? nilai.trim().toUpperCase() : '');

/** Any record that names its place in the network. */
export interface Bertempat {
  up3?: unknown;
  penyulang?: unknown;
  zona?: unknown;
}

export const kunciPenyulang = ({ up3, penyulang }: Bertempat) => `${kunciUnit(teks(up3))}|${teks(penyulang)}`;

export const dalamCakupan =
  ({ key, up3Key, zona }: Cakupan) =>
  (rekaman: Bertempat): boolean =>
    kunciPenyulang(rekaman) === `${up3Key}|${key}` && (!zona || teks(rekaman.zona) === zona);

/** The feeder master of the caller's units. */
export const masterMilik = ({ state, user }: Pemanggil): SegmenMaster[] =>
  [...state.segmen, ...state.segmenTambahan].filter((satu) => dalamLingkup(user, satu));

export function cakupanBuku(call: Pemanggil, query: { penyulang: string; up3: string; zona: string }): Cakupan {
  const key = teks(query.penyulang);
  const cocok = masterMilik(call).filter(
    (satu) => satu.penyulangKey === key && (!query.up3 || satu.up3Key === kunciUnit(query.up3)),
  );
  const up3Key = cocok[0]?.up3Key;
  if (up3Key === undefined) throw new Refusal(404, 'Penyulang tidak ditemukan');
  const segmenPenyulang = cocok.filter((satu) => satu.up3Key === up3Key);
  const zona = teks(query.zona);
  const segmen = segmenPenyulang.filter((satu) => !zona || teks(satu.zona) === zona);
  return { key, up3Key, zona, segmenPenyulang, segmen };
}
