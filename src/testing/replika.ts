import { QueryClientProvider } from '@tanstack/react-query';
import { act, renderHook } from '@testing-library/react-native';
import { createElement, type PropsWithChildren } from 'react';

import type { SqlValue } from '@/platform/database/types';
import type { TestReplica } from '@/platform/replica/index.node';
import { getPowerSync } from '@/shared/replica/powersync';
import type { AppSchema } from '@/shared/replica/skema-replika';

import { testQueryClient } from './query-client';

Object.assign(globalThis, { IS_REACT_NATIVE_TEST_ENVIRONMENT: true });

const wrapper = ({ children }: PropsWithChildren) =>
  createElement(QueryClientProvider, { client: testQueryClient }, children);

const replicaRead = () => new Promise(setImmediate);

/** For tests: a screen that reads master data, once the replica has answered; with all that it has drawn. */
export async function show<Hasil>(useHasil: () => Hasil) {
  const drawn: Hasil[] = [];
  const useDrawn = () => {
    const hasil = useHasil();
    drawn.push(hasil);
    return hasil;
  };
  const screen = renderHook(useDrawn, { wrapper });
  await act(replicaRead);
  return { ...screen, drawn };
}

/** What the hook gives once the replica has answered. */
export async function read<Hasil>(useHasil: () => Hasil): Promise<Hasil> {
  const { result, unmount } = await show(useHasil);
  unmount();
  return result.current;
}

/** Rows that the sync service delivers. Their ids are their numbers. */
export const deliver = (table: keyof typeof AppSchema, rows: readonly Record<string, SqlValue>[]) =>
  act(async () => {
    (getPowerSync() as TestReplica).put(
      table,
      rows.map((row, index) => ({ id: `${index + 1}`, ...row })),
    );
    await replicaRead();
  });

export const emptyReplica = () => act(() => getPowerSync().disconnectAndClear());
