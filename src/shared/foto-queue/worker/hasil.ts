import { recordActivity } from '@/shared/db/sync-activity';
import { captureSyncException, syncBreadcrumb } from '@/shared/monitoring/sync-breadcrumb';
import { elapsed } from '@/shared/util/elapsed';

import { emitFotoUploaded } from '../acara';
import type { FotoUploadQueueRow } from '../queue/baris';
import { markPermanentDrop, markSuccess } from '../queue/kirim';

/** How a photo got to the server, in the words of the activity list and of crash reports. */
const CARA = {
  unggah: ['tersinkron', 'upload OK'],
  tempel: ['tersinkron (tempel ulang)', 'OK (tempel ulang)'],
  rescue: ['tersinkron (rescue)', 'rescue by hash OK'],
} as const;

export const laporanOf = ({ resource, resource_client_id }: FotoUploadQueueRow) => ({
  laporanType: resource,
  laporanId: resource_client_id,
});

const catat = (row: FotoUploadQueueRow, ok: boolean, message: string) =>
  void recordActivity('foto_upload', ok, { message, ref: row.resource_client_id });

/** When photos were delivered, by `elapsed`: the clock is often corrected just when the network returns. */
export const sampaiPada = new Map<string, number>();

export async function noteDelivered(
  row: FotoUploadQueueRow,
  serverUrl: string,
  cara: keyof typeof CARA,
): Promise<void> {
  sampaiPada.set(row.id, elapsed());
  await markSuccess(row.id, serverUrl);
  const [aktivitas, jejak] = CARA[cara];
  const group = row.foto_group ?? '';
  catat(row, true, `${group} ${aktivitas}`);
  syncBreadcrumb({ kind: 'foto', event: 'success', ...laporanOf(row), message: `Foto ${group} ${jejak}` });
  emitFotoUploaded({ ...laporanOf(row), group, serverUrl });
}

interface Kegagalan {
  /** For the row. */
  alasan: string;
  /** For the activity list. */
  aktivitas: string;
  /** For crash reports: a text beside others, or what was caught, as a report of its own. */
  jejak: string | Error;
  httpStatus?: number;
}

/** Gives a photo up, until somebody tries it again by hand. */
export async function giveUp(row: FotoUploadQueueRow, kegagalan: Kegagalan): Promise<void> {
  const { alasan, aktivitas, jejak, httpStatus } = kegagalan;
  await markPermanentDrop(row.id, alasan);
  catat(row, false, aktivitas);
  const event = { kind: 'foto', event: 'permanent_fail', ...laporanOf(row), httpStatus } as const;
  if (typeof jejak === 'string') syncBreadcrumb({ ...event, message: jejak });
  else captureSyncException(jejak, event);
}
