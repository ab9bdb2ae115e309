// What an officer decides about a record that is there already: its status, its cancellation, and the fate of a refused change.
import { muatIsian } from '@/features/gangguan/form/use-muat';
import { batalGangguan } from '@/features/gangguan/kirim';
import { pengukuranGarduApi } from '@/features/gardu/data/pengukuran';
import { BACAAN_INSPEKSI_GARDU } from '@/features/inspeksi-gardu/api';
import { hakKelolaLaporan } from '@/features/inspeksi-gardu/aturan/laporan';
import { batalLaporanGarduHp } from '@/features/inspeksi-gardu/kirim/simpan';
import { bacaDetailLaporan } from '@/features/inspeksi-gardu/rekaman';
import { pemeliharaanGarduApi } from '@/features/pemeliharaan-gardu/data';
import { hapusMutasi, ulangiMutasi } from '@/features/sync-status/perbaikan/antrean';
import { temuanApi } from '@/features/temuan/api';
import { hakTemuan } from '@/features/temuan/hak';
import type { TemuanRecord } from '@/features/temuan/rekaman';
import { hentikanWorkOrder } from '@/features/work-order/akhiri';
import { workOrderApi } from '@/features/work-order/api';
import { buatWoDariTemuan, segarkanWorkOrder } from '@/features/work-order/kirim';
import { useAuth } from '@/shared/auth/store';
import { runLaporanAction, runLaporanStatus } from '@/shared/laporan/aksi';
import { STANDARD_ACTION_TARGET, type LaporanAction } from '@/shared/laporan/alur';
import { bacaTerbaru } from '@/shared/laporan/baca-terbaru';
import type { BacaanSatu } from '@/shared/laporan/bacaan';
import { bungkus, statusLaporan, type Laporan } from '@/shared/laporan/rekaman';
import { tawaranLaporan, type AturanTawaran } from '@/shared/laporan/tawaran';
import { getMutations } from '@/shared/mutation-queue/queue/baca';
import { GIVEN_UP } from '@/shared/mutation-queue/row';
import type { LaporanModul } from '@/shared/schemas/modul';
import { todayWita } from '@/shared/util/wita';
import { queryClient } from '@/start/query-client';

import { toldRepaired, toldWorkRefused } from './without-signal';
import { currentUsername, random, tell } from './world';

const REASON = 'Diputuskan di HP';

const user = () => useAuth.getState().user!;

/** Does one of the things that a screen offers, and tells the story of it. */
async function decide(id: string, decisions: Readonly<Record<string, () => Promise<unknown>>>): Promise<void> {
  const name = random.pick(Object.keys(decisions));
  if (!name) return;
  const tellStory = (end: string) => tell({ did: `${currentUsername()} ${name} ${id} ${end}` });
  tellStory('begins');
  await decisions[name]!().then(
    (result) => tellStory(`ends ${JSON.stringify(result)}`),
    (failure: unknown) => {
      tellStory(`fails: ${String(failure)}`);
      throw failure;
    },
  );
}

/** A team lead approves, returns or reopens a report, and its author submits it or takes it back. */
export const decideOnReport =
  ({ modul, get }: BacaanSatu<Laporan | { laporan: Laporan }, LaporanModul>, tawaran: AturanTawaran = tawaranLaporan) =>
  async (id: string): Promise<void> => {
    const { data } = await bacaTerbaru({ modul, get }, id);
    if (!data) return;
    const { laporan } = bungkus(data);
    const { bilah, menu } = tawaran(modul, laporan, user());
    const offered = [...bilah, ...menu].filter((one): one is LaporanAction => one in STANDARD_ACTION_TARGET);
    const step = { modul, laporanId: id, from: statusLaporan(laporan), versi: laporan.updatedAt, note: REASON };
    await decide(
      id,
      Object.fromEntries(offered.map((action) => [action, () => runLaporanAction({ ...step, action })])),
    );
  };

export const decideOnMaintenance = decideOnReport(pemeliharaanGarduApi);
export const decideOnMeasurement = decideOnReport(pengukuranGarduApi);

/** Gives the crew that mends such defects a work order. */
async function handOut({ id, objek, klasifikasi }: TemuanRecord): Promise<void> {
  const onTrees = klasifikasi === 'VEGETASI';
  const modul = objek === 'GARDU' ? 'pemeliharaan_gardu' : onTrees ? 'eksekusi_row' : 'pemeliharaan_jtmr';
  const peranPenerima = modul === 'eksekusi_row' ? 'HAR_ROW' : 'HAR_KONSTRUKSI';
  const payload = { modul, peranPenerima, catatan: REASON, tenggat: null, prioritas: 'TINGGI', alasan: null } as const;
  const { hasil } = await buatWoDariTemuan([{ id, kode: id }], { payload, foto: [] });
  void segarkanWorkOrder(queryClient);
  if (!hasil[0]!.ok) throw new Error('The work order was refused');
}

export async function decideOnFinding(id: string): Promise<void> {
  const { data, belumDiServer } = await bacaTerbaru({ modul: 'temuan', get: temuanApi.get }, id);
  if (!data) return;
  const hak = hakTemuan({ temuan: data, user: user(), adaLaporan: false, belumDiServer });
  const { batalkan, bukaKembali, buatWorkOrder } = hak;
  const step = { modul: 'temuan', laporanId: id, from: data.status, versi: data.updatedAt, note: REASON } as const;
  await decide(id, {
    ...(batalkan && { cancel: () => runLaporanStatus({ ...step, targetStatus: 'CANCELLED' }) }),
    ...(buatWorkOrder && { 'hand out': () => handOut(data) }),
    ...(bukaKembali && { reopen: () => runLaporanStatus({ ...step, targetStatus: 'OPEN' }) }),
  });
}

export async function cancelOutage(id: string): Promise<void> {
  const opened = await muatIsian(id);
  if (typeof opened !== 'string' && 'tanggal' in opened) await decide(id, { cancel: () => batalGangguan(id, REASON) });
}

export async function cancelInspection(id: string): Promise<void> {
  const { data, belumDiServer, adaYangMenunggu } = await bacaTerbaru(BACAAN_INSPEKSI_GARDU, id);
  const detail = bacaDetailLaporan(data);
  if (!detail || belumDiServer || adaYangMenunggu) return;
  if (!hakKelolaLaporan(detail.laporan, detail.temuan, user(), todayWita()).batal) return;
  await decide(id, { cancel: () => batalLaporanGarduHp(id, REASON, true) });
}

/** An executor refuses work that waits for him. */
export const refuseWorkOrder = (id: string) =>
  decide(id, {
    async refuse() {
      await hentikanWorkOrder('tolak', { id, alasan: REASON }, queryClient);
      toldWorkRefused(id);
    },
  });

/** A team lead takes back work that nobody has begun. */
export async function cancelWorkOrder(): Promise<void> {
  const { rows } = await workOrderApi.daftar();
  const { id } = random.pick(rows.filter(({ status }) => status === 'DELEGASI')) ?? {};
  if (id) await decide(id, { 'cancel work': () => hentikanWorkOrder('batal', { id, alasan: REASON }, queryClient) });
}

/** Has a refused change sent again, or throws it away. Answers false when nothing was refused. */
export async function repairRefused(): Promise<boolean> {
  const refused = await getMutations({ status: GIVEN_UP });
  if (refused.length === 0) return false;
  const { id, type, resource_id: resourceId } = random.pick(refused);
  tell({ repaired: resourceId });
  toldRepaired(resourceId);
  await decide(resourceId, {
    [`retry ${type}`]: () => ulangiMutasi(id),
    [`discard ${type}`]: () => hapusMutasi(id),
  });
  return true;
}
