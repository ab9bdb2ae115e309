import type { PlainObject } from '@/shared/util/json';

import { putuskanBentrok, same } from './bentrok';

/** Tells the author that others have just changed the same. Of a list, the rows have names. */
export const pesanBentrok = (baris: readonly string[] = []): string =>
  `Orang lain baru saja mengubah isian yang sama${baris.length > 0 ? `: ${baris.join(', ')}` : ''}. Simpan sekali lagi bila perubahan Anda yang benar.`;

/** Others have just changed the same as the author. */
export class BentrokError<Isi> extends Error {
  override readonly name = 'BentrokError';

  /** `seen` is what counts as seen from now on, so that his second press saves. */
  constructor(readonly seen: Isi) {
    super(pesanBentrok());
  }
}

/**
 * What the author has seen of the record, after a save of his form that got no answer. Where that save has arrived, the change
 * is his own: taken for somebody else's, it could never be taken back.
 */
export function denganKirimanSendiri<Isi extends object>({
  seen,
  sent,
  theirs,
}: Record<'seen' | 'sent' | 'theirs', Isi>): Isi {
  const names = Object.keys(theirs) as (keyof Isi)[];
  const arrived = names.filter((name) => same(sent[name], theirs[name]));
  return { ...seen, ...Object.fromEntries(arrived.map((name) => [name, theirs[name]])) };
}

interface SesudahBentrok<Isi> extends Record<'first' | 'seen' | 'mine', Isi> {
  groups: readonly (readonly (keyof Isi & string)[])[];
}

/**
 * What the author of a whole form wants to save after a clash. Where he has gone back to what he saw `first`, he has no change any
 * more, and the others' stays.
 */
export function tanpaYangDitarik<Isi extends object>({ first, seen, mine, groups }: SesudahBentrok<Isi>): Isi {
  const single = (Object.keys(mine) as (keyof Isi & string)[]).map((name) => [name]);
  const changed = [...groups, ...single].filter((group) => group.some((name) => !same(mine[name], first[name])));
  return { ...seen, ...Object.fromEntries(changed.flat().map((name) => [name, mine[name]])) };
}

/** A whole form as it was filled, as its author wants to save it, and as the server's record would fill it now. */
interface TigaIsi<Isi> extends Record<'seen' | 'mine' | 'theirs', Isi> {
  /** See `putuskanBentrok`. */
  groups: readonly (readonly (keyof Isi & string)[])[];
}

/**
 * For a whole form that goes straight to the server: lays what its author has changed over the record that was read just now.
 * Throws a `BentrokError` when others have changed the same.
 */
export function gabungDenganKini<Isi extends object>({ groups, ...versi }: TigaIsi<Isi>): Isi {
  const { seen, theirs } = versi;
  const { changes, clashes } = putuskanBentrok({ ...(versi as Record<keyof typeof versi, PlainObject>), groups });
  if (clashes.length === 0) return { ...theirs, ...changes };
  // Of the other fields he has seen nothing new, and must not undo what others have changed there.
  const clashing = Object.entries(theirs).filter(([name]) => clashes.includes(name));
  throw new BentrokError<Isi>({ ...seen, ...Object.fromEntries(clashing) });
}
