import { useEffect, useRef } from 'react';

import { useAuth } from '@/shared/auth/store';
import { log } from '@/shared/monitoring/log';
import { buatGerbangJeda } from '@/shared/util/pembanding';

import { getPowerSync, resetPowerSync } from './powersync';
import { DorirurConnector } from './powersync-konektor';
import type { PsTableName } from './statistik';

const TUNGGU_MS = 45_000;
const JEDA_PEMULIHAN_MS = 600_000;

const jeda = buatGerbangJeda(JEDA_PEMULIHAN_MS);
let memulihkan = false;

/** Whether the replica is being cleared and connected again. */
export const isRecoveryInProgress = () => memulihkan;

/** Whether a table is empty. One that can't be read counts as empty. */
async function isTableEmpty(table: PsTableName): Promise<boolean> {
  try {
    return (await getPowerSync().all(`SELECT 1 FROM ${table} LIMIT 1`)).length === 0;
  } catch {
    return true;
  }
}

const bolehMemulihkan = () => !memulihkan && jeda.boleh(Date.now());

async function pulihkan(table: PsTableName, emptySince: number): Promise<void> {
  const mulai = Date.now();
  memulihkan = true;
  jeda.tandai(mulai);
  try {
    // A phone may report a network that leads nowhere. The other tables would then be gone until there is a better one.
    await new DorirurConnector().fetchCredentials();
    log.warn('[ps-health] auto-recovery triggered', { table, emptyDurationMs: mulai - emptySince });
    await resetPowerSync();
    log.info('[ps-health] auto-recovery completed', { table });
  } catch (failure) {
    log.error('[ps-health] auto-recovery failed', failure, { table });
  } finally {
    memulihkan = false;
  }
}

interface Pengamatan {
  /** What the query reads. */
  tableName: PsTableName;
  isEmpty: boolean;
  isLoading: boolean;
  isOnline: boolean;
  hasSynced?: boolean;
  downloading?: boolean;
}

/**
 * Downloads the replica anew when a query stays empty because its table is, although everything should have arrived.
 * Does nothing without a server session: what is thrown away then couldn't come back.
 */
export function usePSAutoHeal({ tableName, isEmpty, isLoading, isOnline, hasSynced, downloading }: Pengamatan): void {
  const sesiServer = useAuth((state) => state.sesiServer);
  const emptySince = useRef<number | null>(null);

  useEffect(() => {
    if (!isEmpty || !isOnline || !sesiServer || isLoading || hasSynced === false || downloading === true) {
      emptySince.current = null;
      return;
    }
    if (!bolehMemulihkan()) return;
    const since = (emptySince.current ??= Date.now());
    let unchanged = true;
    const timer = setTimeout(() => {
      void isTableEmpty(tableName).then((empty) => {
        if (empty && unchanged && bolehMemulihkan()) return pulihkan(tableName, since);
      });
    }, TUNGGU_MS);
    return () => {
      unchanged = false;
      clearTimeout(timer);
    };
  }, [tableName, isEmpty, isLoading, isOnline, sesiServer, hasSynced, downloading]);
}
