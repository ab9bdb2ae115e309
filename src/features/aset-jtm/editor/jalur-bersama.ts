import { ingatPerObjek } from '@/shared/util/ingat';
import { same } from '@/shared/versi/bentrok';

import type { BadanEditor } from './keadaan';

/** A pole of the line, in the form in which it is saved. */
export type Jalur = BadanEditor['tiang'];
export type Tiang = Jalur[number];

export const konstruksiDi = ({ kategoriKonstruksi, konstruksi }: Tiang) => ({ kategoriKonstruksi, konstruksi });
/** The wire that arrives at the pole. */
export const kabelDi = ({ jenisKonduktor, luasPenampang }: Tiang) => ({ jenisKonduktor, luasPenampang });
export const TANPA_KABEL: ReturnType<typeof kabelDi> = { jenisKonduktor: null, luasPenampang: null };

export const idTiang = (jalur: Jalur) => jalur.map(({ tiangId }) => tiangId);

/** The place of each pole. Looking for it row by row would hold the phone up with a long line. */
const tempatTiang = ingatPerObjek((jalur: Jalur) => new Map(jalur.map(({ tiangId }, ke) => [tiangId, ke])));
export const cariTiang = (jalur: Jalur, id: string): Tiang | undefined => jalur[tempatTiang(jalur).get(id) ?? -1];

/** The same line from its other end. Each wire now arrives at the other pole of its span. */
export function balikJalur(jalur: Jalur): Jalur {
  const terbalik = [...jalur].reverse();
  return terbalik.map((tiang, ke) => ({ ...tiang, ...(ke > 0 ? kabelDi(terbalik[ke - 1]!) : TANPA_KABEL) }));
}

/** A version of the line in the direction that it had in `acuan`. Somebody may have turned it around since, and moved poles too. */
export function searah(jalur: Jalur, acuan: Jalur): Jalur {
  const langkah = jalur.flatMap(({ tiangId }) => tempatTiang(acuan).get(tiangId) ?? []);
  const mundur = langkah.filter((ke, posisi) => ke < (langkah[posisi - 1] ?? 0)).length;
  return mundur > 0 && mundur * 2 >= langkah.length ? balikJalur(jalur) : jalur;
}

/** Adds the poles that only another version of the line has, each behind the one that it follows there. */
function sisipkan(ids: readonly string[], dari: readonly string[]): string[] {
  const hasil = [...ids];
  let sebelum = -1;
  for (const id of dari) {
    const di = hasil.indexOf(id);
    sebelum = di >= 0 ? di : sebelum + 1;
    if (di < 0) hasil.splice(sebelum, 0, id);
  }
  return hasil;
}

/** The poles of one line, in one direction: as the user saw them, as he has them, and as the server has them now. */
export type TigaJalur = Record<'seen' | 'mine' | 'theirs', Jalur>;

export interface Susunan {
  /** The ids of the joined line's poles. */
  urutan: readonly string[];
  /** Those that both the user and the server have, and of these the ones that he saw. */
  bersama: ReadonlySet<string>;
  lama: ReadonlySet<string>;
}

/** Whoever has moved poles decides their order. A pole leaves the line only when one of the two has taken it out. */
export function susunJalur({ seen, mine, theirs }: TigaJalur): Susunan {
  const bersama = new Set(idTiang(mine).filter((id) => cariTiang(theirs, id)));
  const lama = new Set(idTiang(seen).filter((id) => bersama.has(id)));
  const dipindah = !same(
    [...lama],
    [...bersama].filter((id) => lama.has(id)),
  );
  const kerangka = idTiang(dipindah ? mine : theirs).filter((id) => bersama.has(id));
  const tinggal = (jalur: Jalur) => idTiang(jalur).filter((id) => bersama.has(id) || !cariTiang(seen, id));
  // Where both have new poles, the user's come behind the other's.
  return { urutan: sisipkan(sisipkan(kerangka, tinggal(mine)), tinggal(theirs)), bersama, lama };
}

/** The wire that arrives at a pole of the joined line, as a version has it. Undefined if that version has no such span. */
export function kabelKe(jalur: Jalur, urutan: readonly string[], ke: number) {
  const di = tempatTiang(jalur).get(urutan[ke]!);
  if (ke === 0 || di === undefined) return undefined;
  if (di > 0) return kabelDi(jalur[di]!);
  // The first two poles may have changed places, with the same wire between them.
  return jalur[1]?.tiangId === urutan[ke - 1] ? kabelDi(jalur[1]!) : undefined;
}

/**
 * The poles that the user has seen, after a save that got no answer: with what of it the server has. `seen` is without it, and `sent`
 * is what he had then.
 */
export function jalurSampai({ seen, sent, theirs }: Record<'seen' | 'sent' | 'theirs', Jalur>): Jalur {
  const [dulu, kini] = [searah(seen, sent), searah(theirs, sent)];
  const urut = (jalur: Jalur, lain: Jalur) => idTiang(jalur).filter((id) => cariTiang(lain, id));
  // A pole that he has added or taken out counts as such if the server agrees.
  const ada = (id: string) => [seen, sent, theirs].filter((jalur) => cariTiang(jalur, id)).length >= 2;
  const versi = same(urut(sent, kini), urut(kini, sent)) ? [sent, dulu] : [dulu, sent];
  const [acuan, lain] = versi.map((jalur) => idTiang(jalur).filter(ada)) as [string[], string[]];
  const jalur = sisipkan(acuan, lain).map((id) => {
    const [lama, terkirim, diServer] = [dulu, sent, kini].map((satu) => cariTiang(satu, id));
    const sampai = <Bagian extends object>(bagian: (tiang: Tiang) => Bagian) =>
      terkirim && diServer && same(bagian(terkirim), bagian(diServer)) ? bagian(terkirim) : {};
    return { ...(lama ?? terkirim)!, ...sampai(konstruksiDi), ...sampai(kabelDi) };
  });
  const putaranSampai = kini === theirs || dulu === seen;
  return putaranSampai ? jalur : balikJalur(jalur);
}
