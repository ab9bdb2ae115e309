import { useEffect, useState } from 'react';

import { useAuth } from '@/shared/auth/store';
import { failureText, log } from '@/shared/monitoring/log';
import { onRecordChanged } from '@/shared/mutation-queue/acara';
import { getMutations } from '@/shared/mutation-queue/queue/baca';
import type { MutationQueueRow } from '@/shared/mutation-queue/row';
import { sidikMutasi } from '@/shared/mutation-queue/sidik';
import { usePolledValue } from '@/shared/network/polled-value';
import { SECOND_MS } from '@/shared/util/durasi';
import { parseJson } from '@/shared/util/json';

import type { MutasiAntreGardu } from '../aturan/antrean';
import { RESOURCE_LAPORAN_GARDU } from '../rekaman';

const MAKS_BARIS = 500;
export const JEDA_MS = 3 * SECOND_MS;
export const JEDA_TERPANJANG_MS = 15 * SECOND_MS;

const urai = (teks: string | null): unknown => (teks ? (parseJson(teks) ?? null) : null);

export const mutasiDariBaris = (row: MutationQueueRow): MutasiAntreGardu => ({
  type: row.type,
  resourceId: row.resource_id,
  payload: urai(row.payload),
  snapshot: urai(row.optimistic_snapshot),
  status: row.status,
  clientActionAt: row.client_action_at,
  lastError: row.last_error,
});

interface Bacaan {
  sidik: string;
  mutasi: readonly MutasiAntreGardu[];
}

const BELUM: Bacaan = { sidik: '', mutasi: [] };

async function baca(userId: string, resourceId: string | undefined, lama: Bacaan): Promise<Bacaan> {
  try {
    const filter = { userId, resourceId, resourceType: RESOURCE_LAPORAN_GARDU, limit: MAKS_BARIS };
    const rows = await getMutations(filter);
    const sidik = sidikMutasi(rows);
    if (sidik === lama.sidik) return lama;
    const mutasi = rows.map(mutasiDariBaris);
    // A new try alone changes the rows, but nothing that a screen shows.
    return { sidik, mutasi: JSON.stringify(mutasi) === JSON.stringify(lama.mutasi) ? lama.mutasi : mutasi };
  } catch (failure) {
    log.warn('[inspeksi-gardu] baca antrean gagal', { err: failureText(failure) });
    return lama;
  }
}

/** A number that changes whenever this phone has done something to an inspection. */
export function useVersiInspeksi(): number {
  const [versi, setVersi] = useState(0);
  useEffect(
    () =>
      onRecordChanged(({ resourceType }) => {
        if (resourceType === RESOURCE_LAPORAN_GARDU) setVersi((lama) => lama + 1);
      }),
    [],
  );
  return versi;
}

/** The signed-in user's changes in the outbox: of one inspection, or of all without an id. With null it reads nothing. */
export function useAntreanLaporanGardu(id?: string | null): readonly MutasiAntreGardu[] {
  const userId = useAuth((state) => state.user?.id);
  return usePolledValue(
    {
      key: userId && id !== null ? `${userId} ${id ?? ''}` : '',
      initial: BELUM,
      read: (lama) => baca(userId!, id ?? undefined, lama),
      equal: Object.is,
    },
    JEDA_MS,
    { maxIntervalMs: JEDA_TERPANJANG_MS, pauseWhenBlurred: true, resetKey: useVersiInspeksi() },
  ).mutasi;
}
