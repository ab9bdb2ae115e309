import type { PlainObject } from '@/shared/util/json';

import { putuskanBentrok, same } from './bentrok';
import { only } from './medan';

/** Tells the author that others have just changed the same. Of a list, the rows have names. */
export const pesanBentrokLangsung = (baris: readonly string[] = []): string =>
  `Orang lain baru saja mengubah isian yang sama${baris.length > 0 ? `: ${baris.join(', ')}` : ''}. Simpan sekali lagi bila perubahan Anda yang benar.`;

/** What the author of a whole form was told after a clash, until his next save has worked. */
export interface Diberitahu<Isi> {
  /** The record as he had seen it before, and as it was when he was told. */
  semula: Isi;
  kini: Isi;
  /** The fields that clashed. */
  medan: readonly string[];
}

/** Others have just changed the same as the author. His second press saves. */
export class BentrokError<Isi> extends Error {
  override readonly name = 'BentrokError';

  constructor(
    readonly diberitahu: Diberitahu<Isi>,
    baris?: readonly string[],
  ) {
    super(pesanBentrokLangsung(baris));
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

/** A whole form as its author has seen it, as he wants to save it, and as the server's record would fill it now. */
interface VersiLangsung<Isi> extends Record<'seen' | 'mine' | 'theirs', Isi> {
  /** See `putuskanBentrok`. */
  groups: readonly (readonly string[])[];
  diberitahu?: Diberitahu<Isi> | null;
}

/**
 * `putuskanBentrok` for a whole form that goes straight to the server. What its author was told of clashes no more, unless others have
 * changed it again. Where he has gone back to what he saw first, the others' value stays, also after a save that got no answer.
 * `medan` are the fields that he has been told of from then on.
 */
export function putuskanLangsung({ seen, mine, theirs, groups, diberitahu }: VersiLangsung<PlainObject>) {
  const { semula = seen, kini = theirs, medan = [] } = diberitahu ?? {};
  const berubah = (nama: string) => !same(mine[nama], semula[nama]);
  const miliknya = groups.filter((satu) => satu.some(berubah)).flat();
  const ditarik = medan.filter((nama) => !berubah(nama) && !miliknya.includes(nama) && !same(mine[nama], seen[nama]));
  const { changes, clashes } = putuskanBentrok({
    seen,
    mine: { ...mine, ...only(kini, ditarik) },
    theirs,
    groups,
    own: Object.fromEntries(medan.map((nama) => [nama, kini[nama]])),
  });
  return { changes, clashes, medan: [...clashes, ...medan.filter((nama) => nama in changes)] };
}

/**
 * For a whole form that goes straight to the server: lays what its author has changed over the record that was read just now.
 * Throws a `BentrokError` when others have changed the same.
 */
export function gabungDenganKini<Isi extends object>(versi: VersiLangsung<Isi>): Isi {
  const { seen, theirs, diberitahu } = versi;
  const { changes, clashes, medan } = putuskanLangsung(versi as unknown as VersiLangsung<PlainObject>);
  if (clashes.length === 0) return { ...theirs, ...changes };
  throw new BentrokError<Isi>({ semula: diberitahu?.semula ?? seen, kini: theirs, medan });
}
