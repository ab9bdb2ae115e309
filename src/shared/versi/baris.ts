import type { PlainObject } from '@/shared/util/json';
import { teksAtauKosong } from '@/shared/util/nilai';

import { same } from './bentrok';

type Row = PlainObject;

/** The rows of one list, in the form in which an edit sends them: those of the server have more members. */
export interface VersiBaris {
  /** As the author of a change saw them. */
  seen: readonly Row[];
  /** As he wants to save them. */
  mine: readonly Row[];
  /** As they are now. */
  now: readonly Row[];
  /**
   * What he saw, as earlier changes of his own have made it since. Lay each of them over `seen` with `gabungBaris`: an edit also
   * sends the rows that he has left alone, and a colleague's among them would pass for his.
   */
  own?: readonly Row[];
}

export interface HasilBaris {
  /** The rows as they are now, with those laid over them that the author has changed. */
  rows: Row[];
  /** The names of the rows that somebody else has changed too. Without any, `rows` may be sent. */
  clashes: string[];
}

/** One row in the versions that have it. */
type Trace = Partial<Record<'seen' | 'mine' | 'now', Row>>;

const hasSame = (name: string, a: Row, b: Row = {}) => !!a[name] && same(a[name], b[name]);

/**
 * What tells that a row belongs to a trace, the surest first. Work items and materials have no lasting id, and of twins, equal ones
 * belong together. Evidence may have got the server's id since its author saw it: then its kind tells.
 */
const WAYS: readonly ((row: Row, trace: Trace) => boolean)[] = [
  (row, { seen, mine }) => hasSame('id', row, seen ?? mine) || hasSame('tempClientId', row, seen ?? mine),
  (row, { seen, mine }) => hasSame('item', row, seen ?? mine) && same(row, seen ?? mine),
  (row, { seen, mine }) => hasSame('item', row, seen ?? mine),
  (row, { seen }) => hasSame('jenis', row, seen),
];

/** Adds the rows of a version to their traces, and returns those that have none. */
const follow = (traces: readonly Trace[], version: 'mine' | 'now', rows: readonly Row[]) =>
  WAYS.reduce(
    (left, belongs) =>
      left.filter((row) => {
        const trace = traces.find((one) => !one[version] && belongs(row, one));
        if (trace) trace[version] = row;
        return !trace;
      }),
    rows,
  );

/** Adds a row to the trace of the one whose place it has taken. Returns false if there is none. */
function takePlace(traces: readonly Trace[], version: 'mine' | 'now', row: Row, rows: readonly Row[]): boolean {
  const at = rows.indexOf(row);
  const before = traces.findIndex((one) => one[version] === rows[at - 1]);
  // Behind a new row, it is new too.
  const place = at === 0 ? traces[0] : before >= 0 ? traces[before + 1] : undefined;
  if (!place || place[version]) return false;
  place[version] = row;
  return true;
}

/** Follows each row through the versions. Rows that both have added are one if they have the same item. */
function traceRows({ seen, mine, now }: VersiBaris): Trace[] {
  const known: Trace[] = seen.map((row) => ({ seen: row }));
  const added: Trace[] = follow(known, 'mine', mine).map((row) => ({ mine: row }));
  const addedByOthers = follow(added, 'now', follow(known, 'now', now));
  return [
    ...known,
    ...added.filter((one) => one.now || !takePlace(known, 'mine', one.mine!, mine)),
    ...addedByOthers.filter((row) => !takePlace(known, 'now', row, now)).map((row) => ({ now: row })),
  ];
}

/** Whether two versions of a row say the same, or both lack it. A direction that was measured anew has another id. */
const agree = (a?: Row, b?: Row) => (a && b ? same(a, b) && (!a.id || !b.id || a.id === b.id) : a === b);

/** Whether two lists have the same rows in the same order. */
export const sameRows = (a: unknown, b: unknown): boolean =>
  Array.isArray(a) && Array.isArray(b) && a.length === b.length && a.every((row: Row, at) => agree(row, b[at] as Row));

const NAMES = ['item', 'jenis', 'jenisPkr', 'kategoriPkr', 'kategori'];

const nameOf = (row: Row) =>
  NAMES.map((name) => teksAtauKosong(row[name]).trim()).find((text) => text !== '') ?? `Jurusan ${String(row.nomor)}`;

/** Whether the author of the earlier changes `own` has brought a row to where it is now, which may be out of the list. */
function isOwnWork({ seen, now }: Trace, own: readonly Row[]): boolean {
  if (now) return own.some((row) => agree(row, now));
  return !own.some((row) => WAYS.some((belongs) => belongs(row, { seen })));
}

/**
 * A row that its author has left alone, as it is now. The photos that he adds to a row of evidence find it by the name that his
 * phone has given it, and so they do with the directions of an old report, which have no ids.
 */
const asItIsNow = ({ mine, now }: Trace): Row => ({
  ...now,
  ...(mine?.tempClientId ? { tempClientId: mine.tempClientId } : {}),
  ...(mine?.id && !now?.id ? { id: mine.id } : {}),
});

/**
 * Lays what somebody has changed in a list over the list as it is now, row by row. His new rows go to its end. A row that he
 * has changed clashes if somebody else has changed it too, to something else.
 */
export function gabungBaris(versi: VersiBaris): HasilBaris {
  const { mine, now, own } = versi;
  const traces = traceRows(versi);
  const changed = traces.filter((one) => !agree(one.mine, one.seen));
  const clashing = changed.filter(
    (one) => !agree(one.now, one.seen) && !agree(one.now, one.mine) && !(own && isOwnWork(one, own)),
  );
  const inOrder = [
    ...now.map((row) => traces.find((one) => one.now === row)!),
    ...mine.map((row) => traces.find((one) => one.mine === row)!).filter((one) => !one.now),
  ];
  const rows = inOrder
    .map((one) => (changed.includes(one) ? one.mine : one.now && asItIsNow(one)))
    .filter((row) => row !== undefined);
  return {
    rows: rows.map((row, at) => ({
      ...row,
      ...('urutan' in row && { urutan: at + 1 }),
      ...('nomor' in row && { nomor: at + 1 }),
    })),
    clashes: clashing.map(({ mine: row, seen }) => nameOf((row ?? seen)!)),
  };
}
