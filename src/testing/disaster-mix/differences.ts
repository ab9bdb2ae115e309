import { isDeepStrictEqual } from 'node:util';

import { isPlainObject } from '@/shared/util/json';

import type { DayNews, Seen } from './day-story';

/** What may differ, by its place. */
const MAY_DIFFER: readonly { place: RegExp; because: string }[] = [
  { place: /\.__dibaca$/, because: 'each phone has read the list at its own time' },
  { place: /\.__versi$/, because: 'it only tells forms how the record was read' },
  { place: /\.(adaYangDitolak|kirim)$/, because: 'a refused change waits for its officer' },
  {
    place: /Patroli berjalan\.hasil lacks|Antrean inspeksi\.sesi:[\w-]+\.keterangan$/,
    because: 'a running patrol shows only the results of its own phone',
  },
  {
    place: /tanpa sinyal · Patroli [\w-]+\.((hasil|temuan) lacks|inspeksi\.\w+$)/,
    because: 'a patrol of this phone is shown as this phone has recorded it',
  },
  { place: /tanpa sinyal · .* foto$/, because: 'the phone that took a photo still has its file' },
  {
    place: /tanpa sinyal · .*\.(items|materials|eviden|workOrders|gardu|\w+Count)$/,
    because: 'a copy may come from the record itself, which tells more than its list',
  },
  {
    place: /tanpa sinyal · Patroli\.[\w-]+\.(status|lokal)$/,
    because: 'a phone closes its patrols of past days by itself',
  },
  {
    place: /tanpa sinyal · Patroli .*\.(updatedAt|jumlah\w+|segmen|segmenTerdaftar|temuanDihapus|celahSusurMeter)$/,
    because: 'only the server works these out',
  },
];

/** By the user's name. */
export type SeenBy = Record<string, Seen>;

export const seenBy = (news: readonly DayNews[]): SeenBy =>
  Object.fromEntries(news.flatMap((one) => ('seen' in one ? [[one.username, one.seen]] : [])));

const inShort = (value: unknown) => (JSON.stringify(value) ?? 'nothing').slice(0, 300);

/** The rows of a list by their ids. Null for anything else. */
function byId(content: unknown): Map<unknown, unknown> | null {
  if (!Array.isArray(content) || !content.every(isPlainObject)) return null;
  const rows = new Map(content.map((row) => [row.kunci ?? row.id, row]));
  return rows.size === content.length ? rows : null;
}

function* compareRows(place: string, old: Map<unknown, unknown>, anew: Map<unknown, unknown>): Generator<string> {
  const common = [...old.keys()].filter((id) => anew.has(id));
  const commonAnew = [...anew.keys()].filter((id) => old.has(id));
  for (const [id, row] of old) if (!anew.has(id)) yield* compare(`${place} also`, row, undefined);
  for (const [id, row] of anew) if (!old.has(id)) yield* compare(`${place} lacks ${String(id)}`, undefined, row);
  yield* compare(`${place} order`, common.join(), commonAnew.join());
  for (const id of common) yield* compare(`${place}.${String(id)}`, old.get(id), anew.get(id));
}

/** A screen shows nothing for it, as if it were missing. */
const isEmpty = (value: unknown) => value === undefined || value === null || (Array.isArray(value) && !value.length);

/** Each difference as a line. */
function* compare(place: string, old: unknown, anew: unknown): Generator<string> {
  if (
    isDeepStrictEqual(old, anew) ||
    (isEmpty(old) && isEmpty(anew)) ||
    MAY_DIFFER.some((one) => one.place.test(place))
  )
    return;
  const [rows, rowsAnew] = [byId(old), byId(anew)];
  if (rows && rowsAnew) yield* compareRows(place, rows, rowsAnew);
  else if (isPlainObject(old) && isPlainObject(anew)) {
    for (const name of Object.keys({ ...old, ...anew })) yield* compare(`${place}.${name}`, old[name], anew[name]);
  } else yield `${place}: ${inShort(old)} instead of ${inShort(anew)}`;
}

/** The first thing in which each screen of this phone differs from that of a new one. */
export const differences = (seen: SeenBy, seenAnew: SeenBy): string[] =>
  Object.entries(seen).flatMap(([username, old]) => {
    const anew = seenAnew[username]!;
    return Object.keys({ ...old, ...anew }).flatMap((screen) => {
      const [first] = compare(`${username} · ${screen}`, old[screen], anew[screen]);
      return first ?? [];
    });
  });

const IDS = /[0-9a-f]{8}-[\w-]{27}/g;

/** What was done to the records that the failures name. Without any, the whole story. */
export function storyOf(failures: readonly string[], story: readonly string[]): readonly string[] {
  const ids = failures.flatMap((failure) => failure.match(IDS) ?? []);
  const about = story.filter((did) => ids.some((id) => did.includes(id)));
  return about.length > 0 ? about : story;
}
