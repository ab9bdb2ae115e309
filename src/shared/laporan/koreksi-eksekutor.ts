import { apiClient } from '@/shared/api/client';
import { log } from '@/shared/monitoring/log';
import { emitRecordChanged } from '@/shared/mutation-queue/acara';
import { hasUnsyncedCreate } from '@/shared/mutation-queue/queue/baca';
import { unwrapSnapshot } from '@/shared/offline/merge-pending';
import { detailEndpoint, pathSegment } from '@/shared/offline/server-record';
import type { Sasaran } from '@/shared/schemas/modul';
import { isPlainObject } from '@/shared/util/json';
import { same } from '@/shared/versi/bentrok';

import { dahulukanAntrean } from './aksi';
import { bacaEksekutor, type Eksekutor } from './eksekutor';
import { harusOnline, OnlineRequiredError } from './online';

interface Koreksi extends Sasaran {
  eksekutor: Eksekutor;
  pelaksana?: string | null;
}

/** Whether the report names this executor. */
async function tercatat({ modul, laporanId, eksekutor, pelaksana }: Koreksi): Promise<boolean> {
  const laporan = unwrapSnapshot((await apiClient.get(detailEndpoint(modul, laporanId))).data);
  return bacaEksekutor(laporan?.eksekutor) === eksekutor && same(laporan?.pelaksana, pelaksana);
}

/** Corrects who did the work of a report on the server. Never queued. Answers whether that changed anything. */
export async function koreksiEksekutor(koreksi: Koreksi): Promise<{ berubah: boolean }> {
  const { modul, laporanId, eksekutor, pelaksana } = koreksi;
  if (await hasUnsyncedCreate(modul, laporanId).catch(() => false)) {
    throw new OnlineRequiredError('Laporan belum terkirim ke server. Tunggu sampai tersinkron, lalu coba lagi.');
  }
  await dahulukanAntrean({ modul, laporanId });
  const { data } = await harusOnline(
    apiClient.patch(
      `/api/laporan-eksekutor/${modul}/${pathSegment(laporanId)}`,
      { eksekutor, pelaksana },
      { isDone: () => tercatat(koreksi) },
    ),
    'Koreksi eksekutor butuh koneksi. Coba lagi saat sinyal tersedia.',
  );
  log.info('koreksi eksekutor terkirim', { modul, laporanId, eksekutor });
  emitRecordChanged({ resourceType: modul, resourceId: laporanId, where: 'server' });
  return { berubah: !(isPlainObject(data) && data.berubah === false) };
}
