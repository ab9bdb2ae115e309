import { apiClient } from '@/shared/api/client';
import { log } from '@/shared/monitoring/log';
import { emitRecordChanged } from '@/shared/mutation-queue/acara';
import { hasUnsyncedCreate } from '@/shared/mutation-queue/queue/baca';
import { pathSegment } from '@/shared/offline/server-record';
import type { Sasaran } from '@/shared/schemas/modul';
import { isPlainObject } from '@/shared/util/json';

import { dahulukanAntrean } from './aksi';
import type { Eksekutor } from './eksekutor';
import { harusOnline, OnlineRequiredError } from './online';

interface Koreksi extends Sasaran {
  eksekutor: Eksekutor;
  pelaksana?: string | null;
}

/** Corrects who did the work of a report on the server. Never queued. Answers whether that changed anything. */
export async function koreksiEksekutor({
  modul,
  laporanId,
  eksekutor,
  pelaksana,
}: Koreksi): Promise<{ berubah: boolean }> {
  if (await hasUnsyncedCreate(modul, laporanId).catch(() => false)) {
    throw new OnlineRequiredError('Laporan belum terkirim ke server. Tunggu sampai tersinkron, lalu coba lagi.');
  }
  await dahulukanAntrean({ modul, laporanId });
  const { data } = await harusOnline(
    apiClient.patch(`/api/laporan-eksekutor/${modul}/${pathSegment(laporanId)}`, { eksekutor, pelaksana }),
    'Koreksi eksekutor butuh koneksi. Coba lagi saat sinyal tersedia.',
  );
  log.info('koreksi eksekutor terkirim', { modul, laporanId, eksekutor });
  emitRecordChanged({ resourceType: modul, resourceId: laporanId, where: 'server' });
  return { berubah: !(isPlainObject(data) && data.berubah === false) };
}
