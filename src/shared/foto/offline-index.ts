import { appState } from '@/platform/app-state';
import { getDb } from '@/shared/db/sqlite';
import { onFotoUploaded } from '@/shared/foto-queue/acara';
import { fileKey, kunciSalinan, slotKey, subPathBagian } from '@/shared/foto-queue/kunci-slot';
import type { FotoUploadQueueRow } from '@/shared/foto-queue/queue/baris';
import { MASIH_DI_LAPORAN } from '@/shared/foto-queue/queue/hitung';
import { failureText, log } from '@/shared/monitoring/log';
import { isOnline, useNetStore } from '@/shared/network/net';
import { savedPhotos, type SavedPhoto } from '@/shared/offline/saved-photos';
import { resourceOfKind } from '@/shared/offline/server-record';

import { useOfflineFotoIndex, type OfflineFotoIndex } from './offline-index-store';

const JEDA_AWAL_MS = 3000;

type Baris = Parameters<typeof kunciSalinan>[0] & Pick<FotoUploadQueueRow, 'local_path'>;

/** The keys of a photo that came with a record saved for offline use: its stored address, and its place in the record. */
function kunciSimpanan(photo: SavedPhoto): string[] {
  const { kind, resourceId: laporanId, url, group, index } = photo;
  const slot = { resource: resourceOfKind(kind), laporanId, group, index, subPath: subPathBagian(photo) };
  return [fileKey(url), slotKey(slot)].filter(Boolean);
}

/**
 * Finds the photos that were saved for offline use and those that the upload queue still holds. The queue's come later, the
 * oldest first, so a slot gets its newest photo. One that replaces none has no place at the server before it has arrived: what
 * stands there is somebody else's.
 */
export async function buildOfflineFotoIndex(): Promise<OfflineFotoIndex> {
  const simpanan = await savedPhotos();
  const rows = await getDb().all<Baris>(
    `SELECT resource, resource_client_id, foto_group, photo_index, sub_path, local_path, server_url, phasa, when_slot,
            parent_child_id, parent_child_temp_id
     FROM foto_upload_queue
     WHERE local_path <> '' AND (status <> 'success' OR retain_until > ?) AND ${MASIH_DI_LAPORAN}
       AND (status = 'success' OR replaces IS NOT '[]')
     ORDER BY created_at, rowid`,
    [Date.now()],
  );
  return new Map([
    ...simpanan.flatMap((foto) => kunciSimpanan(foto).map((kunci) => [kunci, foto.uri] as const)),
    ...rows.flatMap((row) => kunciSalinan(row).map((kunci) => [kunci, row.local_path] as const)),
  ]);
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

/** Lets screens show queued and saved photos from the phone while there is no network. Returns the function that ends it. */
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
