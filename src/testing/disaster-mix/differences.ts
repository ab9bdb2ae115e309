import { isDeepStrictEqual } from 'node:util';

import { isPlainObject } from '@/shared/util/json';

import type { DayNews, Seen } from './day-story';

export type SeenBy = Record<string, Seen>;

export const seenBy = (news: readonly DayNews[]): SeenBy =>
  Object.fromEntries(news.flatMap((one) => ('seen' in one ? [[one.username, one.seen]] : [])));

const inShort = (value: unknown) => (JSON.stringify(value) ?? 'nothing').slice(0, 300);

const idsOf = (content: unknown) =>
  Array.isArray(content) ? content.map((row) => (isPlainObject(row) ? (row.id ?? row.kunci) : null)) : null;

/** Where two contents differ first, and how. */
function firstDifference(old: unknown, anew: unknown, path = ''): string {
  const [ids, idsAnew] = [idsOf(old), idsOf(anew)];
  if (ids && idsAnew && !isDeepStrictEqual(ids, idsAnew))
    return `${path} rows: ${inShort(ids)} instead of ${inShort(idsAnew)}`;
  const [a, b] = [old, anew].map((one) => (Array.isArray(one) || isPlainObject(one) ? (one as Seen) : null));
  const names = a && b && Array.isArray(a) === Array.isArray(b) ? Object.keys({ ...a, ...b }) : [];
  const name = names.find((one) => !isDeepStrictEqual(a![one], b![one]));
  return name === undefined
    ? `${path}: ${inShort(old)} instead of ${inShort(anew)}`
    : firstDifference(a![name], b![name], `${path}.${name}`);
}

/** One line for each screen on which this phone shows something else than a new one. */
export const differences = (seen: SeenBy, seenAnew: SeenBy): string[] =>
  Object.entries(seen).flatMap(([username, old]) => {
    const anew = seenAnew[username]!;
    return Object.keys({ ...old, ...anew })
      .filter((screen) => !isDeepStrictEqual(old[screen], anew[screen]))
      .map((screen) => `${username} · ${screen}${firstDifference(old[screen], anew[screen])}`);
  });
