import { appState } from '@/platform/app-state';
import { getDb } from '@/shared/db/sqlite';
import { onFotoUploaded } from '@/shared/foto-queue/acara';
import { kunciSalinan } from '@/shared/foto-queue/kunci-slot';
import type { FotoUploadQueueRow } from '@/shared/foto-queue/queue/baris';
import { failureText, log } from '@/shared/monitoring/log';
import { isOnline, useNetStore } from '@/shared/network/net';

import { useOfflineFotoIndex, type OfflineFotoIndex } from './offline-index-store';

const JEDA_AWAL_MS = 3000;

type Baris = Parameters<typeof kunciSalinan>[0] & Pick<FotoUploadQueueRow, 'local_path'>;

/** Finds the photos that the upload queue still holds. Rows are read oldest first, so a slot gets its newest photo. */
export async function buildOfflineFotoIndex(): Promise<OfflineFotoIndex> {
  const rows = await getDb().all<Baris>(
    `SELECT resource, resource_client_id, foto_group, photo_index, sub_path, local_path, server_url, phasa, when_slot,
            parent_child_id, parent_child_temp_id
     FROM foto_upload_queue
     WHERE local_path <> '' AND (status <> 'success' OR retain_until > ?)
     ORDER BY created_at, rowid`,
    [Date.now()],
  );
  return new Map(rows.flatMap((row) => kunciSalinan(row).map((kunci) => [kunci, row.local_path] as const)));
}

let membangun = false;
let hentikan: (() => void) | null = null;

async function segarkan(): Promise<void> {
  if (membangun) return;
  membangun = true;
  try {
    const entries = await buildOfflineFotoIndex();
    // The network may have come back, or the service been stopped, while the rows were read.
    if (hentikan && !isOnline()) useOfflineFotoIndex.setState({ entries });
  } catch (failure) {
    log.warn('[offline-foto-index] gagal membangun indeks', { err: failureText(failure) });
  } finally {
    membangun = false;
  }
}

function kosongkan(): void {
  if (useOfflineFotoIndex.getState().entries.size > 0) useOfflineFotoIndex.setState({ entries: new Map() });
}

function selaraskan(): void {
  if (isOnline()) kosongkan();
  else void segarkan();
}

/** Lets screens show queued photos from the phone while there is no network. Returns the function that ends it. */
export function startOfflineFotoIndex(): () => void {
  if (hentikan) return hentikan;
  const awal = setTimeout(selaraskan, JEDA_AWAL_MS);
  const langganan = [
    useNetStore.subscribe(selaraskan),
    appState.subscribe((state) => state === 'active' && selaraskan()),
    onFotoUploaded(() => !isOnline() && void segarkan()),
  ];
  const berhenti = () => {
    if (hentikan !== berhenti) return;
    hentikan = null;
    clearTimeout(awal);
    langganan.forEach((lepas) => lepas());
    kosongkan();
  };
  hentikan = berhenti;
  return berhenti;
}
