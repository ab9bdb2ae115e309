import { useCallback, useState, useSyncExternalStore } from 'react';

import type { SqlValue } from '@/platform/database/types';

import { getPowerSync, replaceIfDamaged } from './powersync';
import { AppSchema } from './skema-replika';
import { denganBarisLama, type BarisBerteks } from './warisan';

export interface LiveRows<Row> {
  /** The same list until other rows arrive, and then the same objects for the rows that haven't changed. */
  rows: readonly Row[];
  /** Nothing has been read yet. */
  isLoading: boolean;
}

/** All readers of one statement with the same values share it. */
interface SharedQuery {
  answer: LiveRows<object>;
  latest: BarisBerteks;
  readers: Set<() => void>;
  end: () => void;
}

const COBA_LAGI_MS = 10_000;
const LOADING: LiveRows<never> = { rows: [], isLoading: true };
const NOT_ASKED: LiveRows<never> = { rows: [], isLoading: false };

const running = new Map<string, SharedQuery>();

/**
 * Those of them that nobody reads any more. Each goes on until its rows change: people go back and forth between screens
 * with the same lists, and a large one takes a while to read.
 */
const unread = new Set<string>();
const MOST_UNREAD = 10;

function end(key: string): void {
  running.get(key)?.end();
  running.delete(key);
  unread.delete(key);
}

/** The client library could find them itself, but that takes as long as reading a list of master data. */
const tablesIn = (sql: string) => Object.keys(AppSchema).filter((table) => new RegExp(`\\b${table}\\b`).test(sql));

function begin(key: string): SharedQuery {
  const [sql, params] = JSON.parse(key) as [string, SqlValue[]];
  const question = { sql, params, tables: tablesIn(sql) };
  const query: SharedQuery = { answer: LOADING, latest: { baris: [], teks: [] }, readers: new Set(), end: () => {} };

  function deliver(rows: readonly string[]): void {
    const merged = denganBarisLama(query.latest, rows);
    if (!query.answer.isLoading && merged === query.latest) return;
    if (unread.has(key)) return end(key);
    query.latest = merged;
    query.answer = { rows: merged.baris, isLoading: false };
    query.readers.forEach((tell) => tell());
  }

  /** The replica may not open yet: a browser without a network may still lack the library. */
  function tryLater(failure: unknown): void {
    replaceIfDamaged(failure);
    if (unread.has(key)) return end(key);
    query.end();
    const timer = setTimeout(watch, COBA_LAGI_MS);
    query.end = () => clearTimeout(timer);
    deliver(query.latest.teks);
  }

  function watch(): void {
    query.end = getPowerSync().watch(question, deliver, tryLater);
  }

  watch();
  return query;
}

function read(key: string, onChange: () => void): () => void {
  const query = running.get(key) ?? begin(key);
  running.set(key, query);
  unread.delete(key);
  query.readers.add(onChange);
  return () => {
    query.readers.delete(onChange);
    if (query.readers.size > 0) return;
    if (query.answer.rows.length === 0) return end(key);
    unread.add(key);
    const [oldest] = unread;
    if (oldest !== undefined && unread.size > MOST_UNREAD) end(oldest);
  };
}

/** Returns a query's rows from the replica, and reads again after each change there. Null asks nothing. */
export function useLiveQuery<Row extends object>(sql: string | null, params: readonly SqlValue[] = []): LiveRows<Row> {
  const key = sql && JSON.stringify([sql, params]);
  const subscribe = useCallback((onChange: () => void) => (key ? read(key, onChange) : () => {}), [key]);
  const answer = () => (key ? (running.get(key)?.answer ?? LOADING) : NOT_ASKED);
  return useSyncExternalStore(subscribe, answer, answer) as LiveRows<Row>;
}

/** The same for a query that follows a position or a search: its last rows stay until the next ones have been read. */
export function useSteadyQuery<Row extends object>(sql: string | null, params?: readonly SqlValue[]): LiveRows<Row> {
  const current = useLiveQuery<Row>(sql, params);
  const [last, setLast] = useState(current);
  if (current.isLoading) return last === NOT_ASKED ? current : last;
  if (current !== last) setLast(current);
  return current;
}
