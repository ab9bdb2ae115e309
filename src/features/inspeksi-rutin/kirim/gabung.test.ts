import { getDb, resetDbConnection } from '@/shared/db/sqlite';
import { getMutations } from '@/shared/mutation-queue/queue/baca';
import { useDialogs } from '@/shared/ui/dialog/dialog';
import { DAY_MS } from '@/shared/util/durasi';
import { hasilBaru, sesiBaru } from '@/testing/inspeksi-rutin';
import { emptyPhone } from '@/testing/phone';
import { signIn } from '@/testing/sign-in';

import type { JawabanServer } from '../aturan/patroli';
import { tanyaServer } from '../data/antrean';
import { useSesiInspeksi } from '../data/sesi';
import { bacaDetail, type DetailSesiServer } from '../rekaman-server';
import { gabungDariServer, ikutiHari, lanjutkanDariServer, tutupSesiBasi } from './gabung';
import { hapusHasil, tambahHasil } from './hasil';
import { batalSesi, lanjutkanSesi } from './kelola';
import { koreksiHasil } from './koreksi';
import { mulaiSesi, selesaiSesi } from './sesi';

const MULAI = Date.parse('2025-04-10T01:00:00Z');
const { getState } = useSesiInspeksi;
let sesiId: string;

beforeEach(async () => {
  jest.spyOn(Date, 'now').mockReturnValue(MULAI);
  await emptyPhone();
  signIn('u1');
  ({ id: sesiId } = await mulaiSesi(sesiBaru()));
  await tambahHasil(await hasilBaru('h1', { sesiId }));
});
afterEach(() => signIn(null));
afterAll(resetDbConnection);

const setujui = () => getDb().run("UPDATE mutation_queue SET status = 'sync_scheduled'");
const fotoTiba = () => getDb().run("UPDATE foto_upload_queue SET status = 'success'");

/** The server's answer, as it was asked for now. */
const jawab = (kepala: object = {}, hasil: object[] = []): Promise<JawabanServer<DetailSesiServer>> => {
  const inspeksi = { id: sesiId, status: 'AKTIF', tanggalInspeksi: '2025-04-10', ...kepala };
  return tanyaServer(() => Promise.resolve(bacaDetail({ inspeksi, hasil })));
};
const hasilServer = (isi: object = {}) => ({ id: 'h1', kondisi: 'BAIK', segmen: 'Seksi 1', ...isi });
const hasilHp = () => getState().aktifTier[1]?.hasil;

test('what only the server knows comes into the running session, and nothing new leaves it untouched', async () => {
  await setujui();
  await fotoTiba();
  await tambahHasil(await hasilBaru('h2', { sesiId }));
  const temuan = [{ id: 't1', idLaporan: 'T-1', status: 'OPEN' }];
  const detail = await jawab({ idLaporan: 'P-1' }, [
    hasilServer({ fotoUrl: '/foto/1', temuan }),
    hasilServer({ id: 'web' }),
  ]);
  await gabungDariServer(detail);
  const sesi = getState().aktifTier[1]!;
  expect(sesi).toMatchObject({ idLaporan: 'P-1', hasil: [{ id: 'h1', fotoUrl: '/foto/1', temuan }, { id: 'h2' }] });
  expect(sesi.hasil[0]!.fotoUri).not.toBeNull();

  await gabungDariServer(detail);
  expect(getState().aktifTier[1]).toBe(sesi);
});

test('an answer from before a correction doesn’t put the old feeder and photo back', async () => {
  await setujui();
  await fotoTiba();
  const lama = await jawab({}, [hasilServer({ penyulang: 'LAMA', fotoUrl: '/foto/lama' })]);
  const baru = await hasilBaru('baru');
  await koreksiHasil({
    sesiId,
    hasilId: 'h1',
    segmen: { penyulangKey: 'BARU', zona: 'Z1', segmen: 'Seksi 1' },
    catatan: null,
    alasan: null,
    fotoBaru: { uri: baru.fotoUri, diambilAt: baru.diambilAt },
    evidenBaruUris: [],
  });
  // Even when the server has accepted it since.
  await setujui();
  await gabungDariServer(lama);
  expect(hasilHp()).toMatchObject([{ penyulang: 'BARU', fotoUrl: null }]);

  // The correction has arrived, its photo hasn't.
  const dikoreksi = [hasilServer({ penyulang: 'BARU 2', fotoUrl: '/foto/lama' })];
  await gabungDariServer(await jawab({}, dikoreksi));
  expect(hasilHp()).toMatchObject([{ penyulang: 'BARU 2', fotoUrl: null }]);
  await fotoTiba();
  await gabungDariServer(await jawab({}, [hasilServer({ fotoUrl: '/foto/baru' })]));
  expect(hasilHp()).toMatchObject([{ fotoUrl: '/foto/baru' }]);
});

test('the server’s end of a session counts, unless the officer has continued it since, and he is told of one by others', async () => {
  await setujui();
  await selesaiSesi(sesiId);
  await setujui();
  const selesai = { status: 'SELESAI', selesaiAt: '2025-04-10T02:00:00.000Z', catatan: 'oleh TL' };
  const lama = await jawab(selesai);
  await gabungDariServer(lama);
  await lanjutkanSesi({ userId: 'u1', lokal: getState().riwayat[0]!, server: null });
  await setujui();
  await gabungDariServer(lama);
  expect(getState().aktifTier[1]).toMatchObject({ id: sesiId });

  await gabungDariServer(await jawab(selesai));
  expect(getState()).toMatchObject({ aktifTier: { 1: null }, riwayat: [{ id: sesiId, ...selesai }] });
  expect(useDialogs.getState().waiting).toMatchObject([{ title: 'Patroli Tier 1 sudah berakhir' }]);
});

test.each([
  ['a finish', () => selesaiSesi(sesiId)],
  ['a cancellation', () => batalSesi(sesiId, 'salah jalur')],
])('the server’s running copy is not taken over while %s is on its way', async (_, akhiri) => {
  await setujui();
  await akhiri();
  const bertanyaSebelum = await jawab();
  expect(await lanjutkanDariServer('u1', bertanyaSebelum)).toBeNull();
  await setujui();
  expect(await lanjutkanDariServer('u1', bertanyaSebelum)).toBeNull();
  // Somebody has reopened it: this answer knows of the end.
  expect(await lanjutkanDariServer('u1', await jawab())).toMatchObject({ id: sesiId, status: 'AKTIF' });
});

test('a session that is taken over keeps unsent results and photos, and not those that were removed', async () => {
  await tambahHasil(await hasilBaru('hapus', { sesiId }));
  await setujui();
  await hapusHasil('hapus');
  await tambahHasil(await hasilBaru('h2', { sesiId }));
  await getDb().run("DELETE FROM mutation_queue WHERE type = 'inspeksi_rutin.selesai'");
  jest.spyOn(Date, 'now').mockReturnValue(MULAI + 4 * DAY_MS);
  expect(await tutupSesiBasi()).toMatchObject([{ id: sesiId, status: 'DITUTUP_OTOMATIS', selesaiAt: null }]);

  const dilanjutkan = { dilanjutkanAt: '2025-04-14T00:00:00.000Z' };
  await lanjutkanDariServer('u1', await jawab(dilanjutkan, [hasilServer(), hasilServer({ id: 'hapus' })]));
  expect(hasilHp()).toMatchObject([
    { id: 'h1', fotoUri: expect.any(String) },
    { id: 'h2', fotoUri: expect.any(String) },
  ]);
});

test('a session that began by a clock days ahead runs on the officer’s other phone too', async () => {
  await selesaiSesi(sesiId);
  const diServer = await jawab({ id: 'lain', tanggalInspeksi: '2025-04-20' });
  expect(await lanjutkanDariServer('u1', diServer)).toMatchObject({ id: 'lain', status: 'AKTIF' });
});

test('a session that was continued on the officer’s other phone runs here too until its new days are over', async () => {
  await setujui();
  await gabungDariServer(await jawab({ dilanjutkanAt: '2025-04-12T05:00:00.000Z' }));
  jest.spyOn(Date, 'now').mockReturnValue(MULAI + 4 * DAY_MS);
  expect(await tutupSesiBasi()).toEqual([]);
  jest.spyOn(Date, 'now').mockReturnValue(MULAI + 5 * DAY_MS);
  expect(await tutupSesiBasi()).toMatchObject([{ id: sesiId }]);
});

test('a session whose days are over, of another tier’s slot or of another user isn’t taken over', async () => {
  const jawaban = await jawab({ id: 'lain' });
  expect(await lanjutkanDariServer('u1', jawaban)).toBeNull();
  await selesaiSesi(sesiId);
  expect(await lanjutkanDariServer('u2', jawaban)).toBeNull();
  expect(await lanjutkanDariServer('u1', await jawab({ id: 'lain', tanggalInspeksi: '2025-04-07' }))).toBeNull();
  expect(await lanjutkanDariServer('u1', jawaban)).toMatchObject({ id: 'lain' });
});

test('a session that was closed while the clock stood days ahead runs on, and no other begins beside it', async () => {
  jest.spyOn(Date, 'now').mockReturnValue(MULAI + 10 * DAY_MS);
  await ikutiHari();
  expect(getState()).toMatchObject({ aktifTier: { 1: null }, riwayat: [{ id: sesiId }] });
  jest.spyOn(Date, 'now').mockReturnValue(MULAI + DAY_MS);
  // The server would refuse it with all its results.
  await expect(mulaiSesi(sesiBaru())).rejects.toThrow('Masih ada sesi Inspeksi Tier 1 yang berjalan');
  expect(getState()).toMatchObject({ aktifTier: { 1: { id: sesiId, status: 'AKTIF' } }, riwayat: [] });
  expect(await getMutations()).toHaveLength(2);
});

test('a session closed by its days stays in the history until all of it has arrived', async () => {
  jest.spyOn(Date, 'now').mockReturnValue(MULAI + 40 * DAY_MS);
  await tutupSesiBasi();
  const muatUlang = async () => {
    signIn(null);
    signIn('u1');
    await getState().muat('u1');
    return getState().riwayat.length;
  };
  expect(await muatUlang()).toBe(1);
  await setujui();
  expect(await muatUlang()).toBe(1);
  await fotoTiba();
  expect(await muatUlang()).toBe(0);
  expect(await getMutations()).toHaveLength(2);
});
