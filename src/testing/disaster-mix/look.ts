// Opens the screens without drawing them, and tells what stands on them.
import { QueryClientProvider } from '@tanstack/react-query';
import { createElement, Fragment, useEffect, useMemo, type ReactElement } from 'react';
import { create } from 'react-test-renderer';

import { usePendingFotoMap } from '@/shared/foto-queue/hooks';
import type { LaporanType } from '@/shared/foto-queue/jenis';
import { SECOND_MS } from '@/shared/util/durasi';
import { isPlainObject } from '@/shared/util/json';
import { queryClient } from '@/start/query-client';

import type { Seen } from './day-story';
import { hashOf } from './records';
import { SCREENS, type Screen } from './screens';
import { pass } from './time';

// The renderer would warn that it is meant for React Native's own tests.
Object.assign(globalThis, { IS_REACT_NATIVE_TEST_ENVIRONMENT: true });

const IS_PHOTO = /^file:|\/foto\/\w{64}\//;
const hasId = (row: unknown): row is { id: string } => isPlainObject(row) && typeof row.id === 'string';

/**
 * Photos have other addresses on each phone, so they are named by their hash. One whose file is gone has none: for some minutes
 * the outbox still shows a finding that a colleague has deleted, and whose photos the officer has removed.
 */
async function withHashes(content: unknown): Promise<unknown> {
  if (typeof content === 'string') return IS_PHOTO.test(content) ? hashOf(content).catch(() => null) : content;
  if (Array.isArray(content)) return Promise.all(content.map(withHashes));
  if (!isPlainObject(content)) return content;
  const members = Object.entries(content).map(async ([name, value]) => [name, await withHashes(value)] as const);
  return Object.fromEntries(await Promise.all(members));
}

export type Screens = ReturnType<typeof openScreens>;

/** Opens all screens of the signed-in user, with the records that their lists show. */
export function openScreens() {
  const shown = new Map<string, unknown>();
  function useShown(name: string, content: unknown): void {
    useEffect(() => void shown.set(name, content), [name, content]);
    useEffect(() => () => void shown.delete(name), [name]);
  }

  function Record({ name, id, useRecord }: { name: string; id: string; useRecord: (id: string) => unknown }) {
    useShown(`${name} ${id}`, useRecord(id));
    return null;
  }
  function Photos({ name, id, foto }: { name: string; id: string; foto: LaporanType }) {
    const waiting = usePendingFotoMap(foto, id);
    useShown(
      `${name} ${id} foto`,
      useMemo(() => [...waiting.values()], [waiting]),
    );
    return null;
  }
  function List({ name, useContent, useRecord, foto }: Screen & { name: string }): ReactElement {
    const content = useContent();
    useShown(name, content);
    const rows = Array.isArray(content) ? content.filter(hasId) : [];
    return createElement(
      Fragment,
      {},
      useRecord && rows.map(({ id }) => createElement(Record, { key: id, name, id, useRecord })),
      foto && rows.map(({ id }) => createElement(Photos, { key: id, name, id, foto })),
    );
  }

  const lists = Object.entries(SCREENS).map(([name, screen]) => createElement(List, { key: name, name, ...screen }));
  const screens = create(createElement(QueryClientProvider, { client: queryClient }, ...lists));
  return {
    see: async () => (await withHashes(Object.fromEntries(shown))) as Seen,
    close: () => screens.unmount(),
  };
}

/** Opens one more screen for a moment: some questions are asked only then, and not when the app returns to the front. */
export async function visit(name: string): Promise<void> {
  const { useContent } = SCREENS[name]!;
  function Visited(): null {
    useContent();
    return null;
  }
  const screen = create(createElement(QueryClientProvider, { client: queryClient }, createElement(Visited)));
  await pass(SECOND_MS);
  screen.unmount();
}
