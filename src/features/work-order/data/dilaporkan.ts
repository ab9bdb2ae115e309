import type { QueryClient } from '@tanstack/react-query';

import { useAuth } from '@/shared/auth/store';
import type { Terbaca } from '@/shared/laporan/waktu-baca';
import { emitRecordChanged } from '@/shared/mutation-queue/acara';
import { ALL_ROWS, getMutations, getMutationsOfRecord } from '@/shared/mutation-queue/queue/baca';
import { ACCEPTED, createsRecord, isStatusMove, type MutationQueueRow } from '@/shared/mutation-queue/row';
import { readCachedList } from '@/shared/offline/list-cache';
import { unwrapSnapshot } from '@/shared/offline/merge-pending';
import { bacaSalinan, ubahSalinan, type UbahSalinan } from '@/shared/offline/offline-cache';
import { isPlainObject, parseJson } from '@/shared/util/json';
import { objekAtauKosong, teksAtauNull } from '@/shared/util/nilai';

import { MODUL_WO, type ModulWo } from '../jenis';
import { menjawab, pekerjaanTugas } from '../tugas/dijawab';
import {
  kabarDariStatus,
  perubahanRekaman,
  tugasDenganLaporan,
  tugasDenganSemuaLaporan,
  type KabarLaporan,
  type LaporanTugas,
} from '../tugas/dilaporkan';
import { kunciItemTugas, normalisasiItemTugas, type ItemTugas } from '../tugas/item';
import { antreDariMutasi, pekerjaanDariKunci } from '../tugas/kunci';
import type { HasilKotakTugas } from '../tugas/potongan';
import { KIND_CACHE_KOTAK_TUGAS, KIND_CACHE_WO, QK_WORK_ORDER } from './kunci';

/** What the last of these changes that says so has made of its report. */
export function kabarTerakhir(rows: readonly MutationQueueRow[]): KabarLaporan | null {
  const kabar = rows.flatMap(({ type, payload }) => {
    if (createsRecord(type)) return 'DRAFT';
    return (isStatusMove(type) && kabarDariStatus(objekAtauKosong(parseJson(payload)).targetStatus)) || [];
  });
  return kabar.at(-1) ?? null;
}

/** The work that a report answers. Its copy lasts three days; after a longer wait only its create still tells. */
export async function bacaTautan(modul: string, id: string): Promise<Omit<LaporanTugas, 'kabar'> | null> {
  const rekaman = unwrapSnapshot((await bacaSalinan(modul, id))?.data);
  const create = (await getMutationsOfRecord(modul, id)).find(({ type }) => createsRecord(type));
  const kunci = create && antreDariMutasi(create)?.kunci;
  const dikirim = kunci && pekerjaanDariKunci(kunci);
  const workOrderId = teksAtauNull(rekaman?.workOrderId) ?? dikirim?.workOrderId ?? null;
  const temuanId = teksAtauNull(rekaman?.temuanId) ?? dikirim?.temuanId ?? null;
  return workOrderId || temuanId ? { id, workOrderId, temuanId, rekaman } : null;
}

/** What has become of a report at the server, with the time of that by the phone's clock. */
interface Terjadi {
  kabar: KabarLaporan;
  diterima: number;
}

/** What the accepted changes of a report have made of it. */
function dariPerubahan(rows: readonly MutationQueueRow[]): Terjadi | null {
  const kabar = kabarTerakhir(rows);
  return kabar && { kabar, diterima: Math.max(...rows.map(({ updated_at }) => updated_at)) };
}

/** A team lead's verdict goes past the outbox. Only the copy of its report tells of it. */
async function dariPutusan(modul: string, id: string): Promise<Terjadi | null> {
  const salinan = await bacaSalinan(modul, id);
  const status = unwrapSnapshot(salinan?.data)?.status;
  return salinan && (status === 'CLOSED' || status === 'REJECT') ? { kabar: status, diterima: salinan.disimpan } : null;
}

/** A report as the server has it after the last of its changes there that the phone knows of. */
async function bacaLaporan(modul: string, id: string): Promise<(LaporanTugas & Terjadi) | null> {
  const perubahan = dariPerubahan(await getMutations({ resourceType: modul, resourceId: id, status: ACCEPTED }));
  const putusan = await dariPutusan(modul, id);
  const terakhir = putusan && putusan.diterima >= (perubahan?.diterima ?? 0) ? putusan : perubahan;
  const tautan = terakhir && (await bacaTautan(modul, id));
  return tautan && { ...tautan, ...terakhir };
}

/** The rows of a task box with the reports that the server has accepted since it was asked for them. */
export async function denganYangDiterima(rows: ItemTugas[], dibaca: number): Promise<ItemTugas[]> {
  const diterima = await getMutations({ resourceType: MODUL_WO, status: ACCEPTED, limit: ALL_ROWS });
  const baru = new Map(diterima.flatMap((row) => (row.updated_at >= dibaca ? [[row.resource_id, row]] : [])));
  const laporan = await Promise.all([...baru].map(([id, row]) => bacaLaporan(row.resource_type, id)));
  return tugasDenganSemuaLaporan(
    rows,
    laporan.filter((satu) => satu !== null),
  );
}

/** The task box, as far as the phone has a copy of it. */
export async function bacaSalinanKotak(userId: string): Promise<ItemTugas[]> {
  const salinan = await readCachedList(KIND_CACHE_KOTAK_TUGAS, userId);
  return salinan.flatMap(({ data }) => normalisasiItemTugas(parseJson(data)) ?? []);
}

/**
 * Lets all that the phone has of a task follow its report, once the server has accepted that or what was decided about it. Most
 * reports are accepted while no screen is open, the outbox forgets them some minutes later, and without a signal their task
 * would be offered once more. What was read since is left alone. Answers with the finding that was reported on, if any.
 */
export async function catatDilaporkan(modul: ModulWo, laporanId: string, client: QueryClient): Promise<string | null> {
  const { user } = useAuth.getState();
  const laporan = await bacaLaporan(modul, laporanId);
  if (!user || !laporan) return null;
  const { workOrderId, temuanId, diterima } = laporan;
  client.setQueryData<Terbaca<HasilKotakTugas>>(
    QK_WORK_ORDER.saya(user.role),
    (kotak) =>
      kotak && (kotak.dibaca <= diterima || kotak.dibaca > Date.now())
        ? { ...kotak, rows: kotak.rows.map((item) => tugasDenganLaporan(item, laporan)) }
        : kotak,
    // The box keeps its age, so that it is read again as soon as that can be.
    { updatedAt: client.getQueryState(QK_WORK_ORDER.saya(user.role))?.dataUpdatedAt },
  );

  const tugas = (await bacaSalinanKotak(user.id)).filter((item) => menjawab(laporan, pekerjaanTugas(item)));
  const wo = new Set([workOrderId, ...tugas.map(({ sumber, id }) => (sumber === 'WO' ? id : null))]);
  const rekaman = [
    ...[...wo].flatMap((id) => (id ? ([[KIND_CACHE_WO, id, 'WO']] as const) : [])),
    ...(temuanId ? ([['temuan', temuanId, 'TEMUAN']] as const) : []),
  ];
  const ubahan = [
    ...tugas.map(
      (item) => [KIND_CACHE_KOTAK_TUGAS, kunciItemTugas(item), () => tugasDenganLaporan(item, laporan)] as const,
    ),
    ...rekaman.map(([kind, id, sumber]) => {
      const ubah: UbahSalinan = (data) => (isPlainObject(data) ? perubahanRekaman(sumber, data, laporan) : null);
      return [kind, id, ubah] as const;
    }),
  ];
  await ubahSalinan(diterima, ubahan);
  for (const [kind, id] of ubahan) emitRecordChanged({ resourceType: kind, resourceId: id, where: 'outbox' });
  return temuanId;
}
