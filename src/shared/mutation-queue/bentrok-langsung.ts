import type { PlainObject } from '@/shared/util/json';

import { putuskanBentrok, same } from './bentrok';

/** Others have just changed the same as the author. */
export class BentrokError<Isi> extends Error {
  override readonly name = 'BentrokError';

  /** `dilihat` is what counts as seen from now on, so that his second press saves. */
  constructor(readonly dilihat: Isi) {
    super('Orang lain baru saja mengubah isian yang sama. Simpan sekali lagi bila perubahan Anda yang benar.');
  }
}

/**
 * What the author has seen of the record, after a save of his form that got no answer. Where that save has arrived, the change
 * is his own: taken for somebody else's, it could never be taken back.
 */
export function denganKirimanSendiri<Isi extends object>({
  dilihat,
  terkirim,
  kini,
}: Record<'dilihat' | 'terkirim' | 'kini', Isi>): Isi {
  const medan = Object.keys(kini) as (keyof Isi)[];
  const sampai = medan.filter((nama) => same(terkirim[nama], kini[nama]));
  return { ...dilihat, ...Object.fromEntries(sampai.map((nama) => [nama, kini[nama]])) };
}

interface TigaIsi<Isi> {
  /** The form as it was filled. */
  dilihat: Isi;
  baru: Isi;
  /** The same form as the server's record would fill it now. */
  kini: Isi;
  /** See `putuskanBentrok`. */
  groups: readonly (readonly (keyof Isi & string)[])[];
}

/**
 * For a whole form that goes straight to the server: lays what its author has changed over the record that was read just now.
 * Throws a `BentrokError` when others have changed the same.
 */
export function gabungDenganKini<Isi extends object>({ dilihat, baru, kini, groups }: TigaIsi<Isi>): Isi {
  const [seen, mine, theirs] = [dilihat, baru, kini] as unknown as [PlainObject, PlainObject, PlainObject];
  const { changes, clashes } = putuskanBentrok({ seen, mine, theirs, groups });
  if (clashes.length === 0) return { ...kini, ...changes };
  // Of the other fields he has seen nothing new, and must not undo what others have changed there.
  const bentrok = Object.entries(kini).filter(([nama]) => clashes.includes(nama));
  throw new BentrokError<Isi>({ ...dilihat, ...Object.fromEntries(bentrok) });
}
