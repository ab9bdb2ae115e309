import { hapusMutasi } from '@/features/sync-status/perbaikan/antrean';
import { databaseFaults } from '@/platform/database/index.node';
import { setNetworkState } from '@/platform/network/index.node';
import { HttpError } from '@/shared/api/http';
import { getDb, resetDbConnection } from '@/shared/db/sqlite';
import { ikutiPenghapusan } from '@/shared/mutation-queue/catatan-fitur';
import { getMutations } from '@/shared/mutation-queue/queue/baca';
import type { MutationQueueRow } from '@/shared/mutation-queue/row';
import { MutationRejectedError } from '@/shared/mutation-queue/settle';
import { todayWita } from '@/shared/util/wita';
import { hasilBaru, sesiBaru } from '@/testing/inspeksi-rutin';
import { emptyPhone } from '@/testing/phone';
import { signIn } from '@/testing/sign-in';
import { until } from '@/testing/until';

import { inspeksiRutinApi } from '../api';
import { useSesiInspeksi } from '../data/sesi';
import { bacaDetail, bacaRingkasan } from '../rekaman-server';
import { catatanInspeksi } from './hapus-manual';
import { tambahHasil } from './hasil';
import {
  batalSesi,
  hapusSesi,
  hapusSesiPermanen,
  lanjutkanSesi,
  pulihkanSesi,
  ubahSesi,
  ubahStatusSesiLain,
} from './kelola';
import { mulaiSesi } from './sesi';

const { getState } = useSesiInspeksi;
let sesiId: string;

beforeEach(async () => {
  await emptyPhone();
  signIn('u1');
  ({ id: sesiId } = await mulaiSesi(sesiBaru()));
  await getDb().run("UPDATE mutation_queue SET status = 'sync_scheduled'");
});
afterEach(() => signIn(null));
afterAll(resetDbConnection);

const baris = async (type: string) => (await getMutations()).find((row) => row.type === `inspeksi_rutin.${type}`);

/** The server's answer to a change, as soon as that is in the outbox. */
async function jawab(type: string, status: MutationQueueRow['status'], last_error: string | null = null) {
  await until(() => baris(type));
  await getDb().run('UPDATE mutation_queue SET status = ?, last_error = ? WHERE type = ?', [
    status,
    last_error,
    `inspeksi_rutin.${type}`,
  ]);
}

async function mulaiUlangAplikasi(): Promise<void> {
  signIn(null);
  signIn('u1');
  await getState().muat('u1');
}

test('a session without results is deleted, and stays out of the server’s lists', async () => {
  const [hasil] = await Promise.all([hapusSesi(sesiId), jawab('hapus', 'sync_scheduled')]);
  expect(hasil).toBe('applied');
  expect(getState()).toMatchObject({ aktifTier: { 1: null }, riwayat: [], dihapus: [sesiId] });
});

test('a refused change leaves nothing behind but its reason', async () => {
  const menghapus = hapusSesi(sesiId);
  await jawab('hapus', 'failed_permanent', 'Sesi ini sudah punya hasil');
  await expect(menghapus).rejects.toThrow('Sesi ini sudah punya hasil');
  await expect(menghapus).rejects.toBeInstanceOf(MutationRejectedError);
  expect([await baris('hapus'), getState().aktifTier[1]?.id]).toEqual([undefined, sesiId]);
  await mulaiUlangAplikasi();
  expect(getState().aktifTier[1]?.id).toBe(sesiId);
});

test('a conflict is tried again by itself, so the change counts as queued', async () => {
  const [hasil] = await Promise.all([ubahSesi({ sesiId, isi: { catatan: 'baru' } }), jawab('ubah', 'conflict')]);
  expect([hasil, getState().aktifTier[1]?.catatan]).toEqual(['queued', 'baru']);
});

test.each<[MutationQueueRow['status'], string, string | null]>([
  ['sync_scheduled', 'applied', 'baru'],
  ['failed_permanent', 'Sesi ini sudah dibatalkan', null],
])(
  'when the phone is full after a %s answer, the officer still hears that answer',
  async (status, jawaban, catatan) => {
    const mengubah = ubahSesi({ sesiId, isi: { catatan: 'baru' } }).catch((failure: Error) => failure.message);
    await until(() => baris('ubah'));
    databaseFaults.add(/INTO simpanan_teks/, new Error('database or disk is full'));
    await jawab('ubah', status, 'Sesi ini sudah dibatalkan');
    expect(await mengubah).toBe(jawaban);
    databaseFaults.clear();
    await mulaiUlangAplikasi();
    expect(getState().aktifTier[1]?.catatan).toBe(catatan);
  },
);

test.each<[MutationQueueRow['status'], boolean]>([
  ['pending', false],
  ['sync_scheduled', false],
  ['failed_permanent', true],
])('after a kill during the wait, a %s delete leaves the session there: %s', async (status, masihAda) => {
  // The wait goes on in the killed app; the next start reads what was stored.
  void hapusSesi(sesiId).catch(() => {});
  await jawab('hapus', status);
  const { muat } = getState();
  signIn(null);
  signIn('u1');
  await muat('u1');
  expect(getState().aktifTier[1] !== null).toBe(masihAda);
});

test('a session that was deleted just before the app was killed is not offered again by the kept lists', async () => {
  const rows = bacaRingkasan([{ id: sesiId }, { id: 'lain' }]);
  await getState().simpanDaftarServer(rows);
  await getState().simpanDaftarWilayah(rows);
  hapusSesi(sesiId).catch(() => {});
  await until(() => baris('hapus'));
  await mulaiUlangAplikasi();
  await mulaiUlangAplikasi();
  const { daftarServer, daftarWilayah } = getState();
  expect([daftarServer, daftarWilayah]).toMatchObject([[{ id: 'lain' }], [{ id: 'lain' }]]);
});

test('a change that a full phone couldn’t put in order at the start doesn’t undo a later one', async () => {
  const mengubah = ubahSesi({ sesiId, isi: { catatan: 'lama' } });
  mengubah.catch(() => {});
  await until(() => baris('ubah'));
  databaseFaults.add(/INTO simpanan_teks/, new Error('database or disk is full'));
  await mulaiUlangAplikasi();
  expect(getState().aktifTier[1]?.catatan).toBe('lama');
  databaseFaults.clear();
  setNetworkState({ isConnected: false });
  await ubahSesi({ sesiId, isi: { catatan: 'baru' } });
  await mulaiUlangAplikasi();
  expect(getState().aktifTier[1]?.catatan).toBe('baru');
});

test('nor is it lost when a result is then deleted from the outbox by hand', async () => {
  const berhenti = ikutiPenghapusan(catatanInspeksi);
  ubahSesi({ sesiId, isi: { catatan: 'baru' } }).catch(() => {});
  await until(() => baris('ubah'));
  await tambahHasil(await hasilBaru('h1', { sesiId }));
  databaseFaults.add(/INTO simpanan_teks/, new Error('database or disk is full'));
  await mulaiUlangAplikasi();
  databaseFaults.clear();
  await hapusMutasi((await baris('hasil'))!.id);
  await mulaiUlangAplikasi();
  expect(getState().aktifTier[1]).toMatchObject({ catatan: 'baru', hasil: [] });
  berhenti();
});

test('without a signal, a cancelled session is restored at once on the phone', async () => {
  await tambahHasil(await hasilBaru('h1', { sesiId }));
  await expect(hapusSesi(sesiId)).rejects.toThrow('Sesi ini sudah punya hasil — batalkan sesinya, jangan dihapus.');
  await expect(batalSesi(sesiId, ' a ')).rejects.toThrow('Alasan pembatalan wajib diisi.');
  await batalSesi(sesiId, 'salah jalur');
  setNetworkState({ isConnected: false });
  expect(await pulihkanSesi(sesiId, ' ')).toBe('queued');
  expect(getState().riwayat).toMatchObject([{ id: sesiId, status: 'SELESAI' }]);
  expect(JSON.parse((await baris('pulihkan'))!.payload)).toEqual({ inspeksiId: sesiId });
});

test('a session that an earlier try has deleted for good leaves the phone, but not one that the server has yet to get', async () => {
  const permintaan = { method: 'DELETE', path: '/', headers: new Headers() };
  const tiada = new HttpError('HTTP 404', permintaan, { status: 404, data: { message: 'Sesi tidak ditemukan' } });
  jest.spyOn(inspeksiRutinApi, 'hapusPermanen').mockRejectedValue(tiada);
  await batalSesi(sesiId, 'salah jalur');
  const mulai = (status: MutationQueueRow['status']) =>
    getDb().run("UPDATE mutation_queue SET status = ? WHERE type = 'inspeksi_rutin.mulai'", [status]);
  await mulai('conflict');
  await expect(hapusSesiPermanen(sesiId)).rejects.toThrow('Sesi tidak ditemukan');
  await mulai('sync_scheduled');
  await hapusSesiPermanen(sesiId);
  expect(getState().riwayat).toEqual([]);
});

test('another officer’s session is only queued, with a reason', async () => {
  setNetworkState({ isConnected: false });
  await expect(ubahStatusSesiLain({ sesiId: 'x', aksi: 'selesai', alasan: 'a' })).rejects.toThrow('minimal 3 huruf');
  expect(await ubahStatusSesiLain({ sesiId: 'x', aksi: 'selesai', alasan: 'pulang' })).toBe('queued');
  expect(JSON.parse((await baris('selesai'))!.payload)).toMatchObject({ inspeksiId: 'x', alasan: 'pulang' });
  expect(getState().aktifTier[1]?.id).toBe(sesiId);
});

test('only the server’s header tells whose session it is, and that it was recorded afterwards', async () => {
  await batalSesi(sesiId, 'salah jalur');
  const lanjut = (inspeksi: object) => {
    const dasar = { id: 's2', status: 'SELESAI', tanggalInspeksi: todayWita() };
    return lanjutkanSesi({ userId: 'u1', lokal: null, server: bacaDetail({ inspeksi: { ...dasar, ...inspeksi } }) });
  };
  await expect(lanjut({ createdBy: 'u2' })).rejects.toThrow('Sesi tidak ditemukan.');
  await expect(lanjut({ createdBy: 'u1', sumber: 'WEB' })).rejects.toThrow('terlalu lama untuk dilanjutkan');
  expect(await lanjut({ createdBy: 'u1' })).toMatchObject({ id: 's2', status: 'AKTIF' });
});
