import type { QueryClient } from '@tanstack/react-query';

import { useAuth } from '@/shared/auth/store';
import { getDb } from '@/shared/db/sqlite';
import { emitRecordChanged } from '@/shared/mutation-queue/acara';
import { getMutations } from '@/shared/mutation-queue/queue/baca';
import { createsRecord, isStatusMove } from '@/shared/mutation-queue/row';
import { changedCopy, readCopies, restoreCopies } from '@/shared/offline/copies';
import { readCachedList } from '@/shared/offline/list-cache';
import { unwrapSnapshot } from '@/shared/offline/merge-pending';
import { bacaSalinan } from '@/shared/offline/offline-cache';
import { isPlainObject, parseJson } from '@/shared/util/json';
import { teksAtauNull } from '@/shared/util/nilai';

import type { ModulWo } from '../jenis';
import { kunciItemTugas, normalisasiItemTugas, type ItemTugas } from '../tugas/item';
import type { HasilKotakTugas } from '../tugas/potongan';
import { statusTampilDari, type StatusTampil, type SumberTugas } from '../tugas/status';
import { KIND_CACHE_KOTAK_TUGAS, KIND_CACHE_WO, QK_WORK_ORDER } from './kunci';

/** By the status that a report has got, how far its task can have been until then. */
const SEBELUM = {
  DRAFT: ['PERLU_DITUGASKAN', 'DITUGASKAN', 'DIKERJAKAN'],
  PENDING: ['PERLU_DITUGASKAN', 'DITUGASKAN', 'DIKERJAKAN'],
  REJECT: ['MENUNGGU_PERSETUJUAN', 'REVISI'],
  REVISION: ['DIKEMBALIKAN'],
  CLOSED: ['MENUNGGU_PERSETUJUAN', 'REVISI'],
} as const satisfies Record<string, StatusTampil[]>;
type StatusLaporan = keyof typeof SEBELUM;

const isStatusLaporan = (nilai: unknown): nilai is StatusLaporan =>
  typeof nilai === 'string' && Object.hasOwn(SEBELUM, nilai);

/** What a report's new status changes about its task. Null for a task that is known to be elsewhere. */
function sesudahLaporan(sumber: SumberTugas, status: unknown, laporan: StatusLaporan) {
  const kini = statusTampilDari(sumber, teksAtauNull(status));
  const sebelum: readonly StatusTampil[] = SEBELUM[laporan];
  if (kini && !sebelum.includes(kini)) return null;
  const baru = laporan !== 'DRAFT' ? laporan : sumber === 'TEMUAN' ? 'ON_PROGRESS' : 'DELEGASI';
  return { status: baru, statusTampil: statusTampilDari(sumber, baru), statusLaporan: laporan };
}

function denganLaporan(item: ItemTugas, laporan: StatusLaporan): ItemTugas {
  const baru = sesudahLaporan(item.sumber, item.statusAsli, laporan);
  if (!baru) return item;
  const { status: statusAsli, statusLaporan } = baru;
  return { ...item, statusAsli, statusLaporan, statusTampil: baru.statusTampil ?? item.statusTampil };
}

/** The status that the server has just given the report. Null when the outbox doesn't know of one any more. */
async function bacaStatusLaporan(modul: ModulWo, laporanId: string): Promise<StatusLaporan | null> {
  const diterima = await getMutations({ resourceType: modul, resourceId: laporanId, status: 'sync_scheduled' });
  const status = diterima.flatMap(({ type, payload }) => {
    const isi = isStatusMove(type) ? parseJson(payload) : null;
    return createsRecord(type)
      ? 'DRAFT'
      : isPlainObject(isi) && isStatusLaporan(isi.targetStatus)
        ? isi.targetStatus
        : [];
  });
  return status.at(-1) ?? null;
}

/** The task box, as far as the phone has a copy of it. */
export async function bacaSalinanKotak(userId: string): Promise<ItemTugas[]> {
  const salinan = await readCachedList(KIND_CACHE_KOTAK_TUGAS, userId);
  return salinan.flatMap(({ data }) => normalisasiItemTugas(parseJson(data)) ?? []);
}

type Ubah = (data: unknown) => object | null;

async function ubahSalinan(semua: readonly (readonly [kind: string, id: string, ubah: Ubah])[]): Promise<void> {
  await getDb().transaction(async (tx) => {
    for (const [kind, id, ubah] of semua) {
      const copies = (await readCopies(tx, kind, id)).flatMap((copy) => {
        const beda = ubah(parseJson(copy.data));
        return beda ? { ...copy, data: JSON.stringify(changedCopy(copy, beda)) } : [];
      });
      await restoreCopies(tx, copies);
    }
  });
}

/**
 * Lets all that the phone has of a task follow its report, once the server has accepted that or what was decided about it. Most
 * reports are accepted while no screen is open, the outbox forgets them some minutes later, and without a signal their task
 * would be offered once more. Answers with the finding that was reported on, if any.
 */
export async function catatDilaporkan(modul: ModulWo, laporanId: string, client: QueryClient): Promise<string | null> {
  const { user } = useAuth.getState();
  const laporan = unwrapSnapshot((await bacaSalinan(modul, laporanId))?.data);
  const status = await bacaStatusLaporan(modul, laporanId);
  if (!user || !laporan || !status) return null;
  const workOrderId = teksAtauNull(laporan.workOrderId);
  const temuanId = teksAtauNull(laporan.temuanId);
  if (!workOrderId && !temuanId) return null;

  const menjawab = ({ sumber, id, temuanId: asal }: ItemTugas) =>
    sumber === 'WO' ? id === workOrderId || (!!temuanId && asal === temuanId) : id === temuanId;
  client.setQueryData<HasilKotakTugas>(
    QK_WORK_ORDER.saya(user.role),
    (kotak) =>
      kotak && { ...kotak, rows: kotak.rows.map((item) => (menjawab(item) ? denganLaporan(item, status) : item)) },
    // The box keeps its age, so that it is read again as soon as that can be.
    { updatedAt: client.getQueryState(QK_WORK_ORDER.saya(user.role))?.dataUpdatedAt },
  );

  const tugas = (await bacaSalinanKotak(user.id)).filter(menjawab);
  const wo = new Set([workOrderId, ...tugas.map(({ sumber, id }) => (sumber === 'WO' ? id : null))]);
  const rekaman = [
    ...[...wo].flatMap((id) => (id ? ([[KIND_CACHE_WO, id, 'WO']] as const) : [])),
    ...(temuanId ? ([['temuan', temuanId, 'TEMUAN']] as const) : []),
  ];
  await ubahSalinan([
    ...tugas.map((item) => [KIND_CACHE_KOTAK_TUGAS, kunciItemTugas(item), () => denganLaporan(item, status)] as const),
    ...rekaman.map(([kind, id, sumber]) => {
      const ubah: Ubah = (data) => {
        const baru = isPlainObject(data) && sesudahLaporan(sumber, data.status, status);
        return baru ? { status: baru.status, ...(sumber === 'WO' && { statusLaporan: status }) } : null;
      };
      return [kind, id, ubah] as const;
    }),
  ]);
  for (const [kind, id] of rekaman) emitRecordChanged({ resourceType: kind, resourceId: id, where: 'outbox' });
  return temuanId;
}
