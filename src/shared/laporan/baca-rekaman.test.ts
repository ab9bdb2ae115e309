import { useAuth } from '@/shared/auth/store';
import { getDb } from '@/shared/db/sqlite';
import { tickSekali } from '@/shared/mutation-queue/worker/worker';
import { removeCached } from '@/shared/offline/offline-cache';
import { listKind, writeCache } from '@/shared/offline/write-cache';
import { bacaRow, kirimSemua, rowApi, setSinyal, simpanRow } from '@/testing/laporan';
import { emptyPhone } from '@/testing/phone';
import { withStandIn } from '@/testing/stand-in';
import { until } from '@/testing/until';

import { pelapor } from '../../../server/testing/laporan';
import { runLaporanAction } from './aksi';
import { bacaDariServer } from './baca-server';
import { bacaTerbaru } from './baca-terbaru';
import { editLaporan } from './edit';

const standIn = withStandIn();
const modul = 'eksekusi_row';
let laporanId: string;

const baca = () => bacaRow(laporanId);
const diServer = () => standIn.server.state.laporan['eksekusi-row'].get(laporanId)!;
const ubahDanAjukan = () =>
  editLaporan({ modul, laporanId, changes: { jumlah: 7 }, ajukanDari: 'DRAFT', noWait: true });

beforeEach(async () => {
  await emptyPhone();
  standIn.signIn('joko');
  laporanId = (await (await pelapor(standIn.server, 'joko', 'eksekusi-row')).buat()).laporan.id;
});

test('a record that was read once is there when the server fails, and without a network', async () => {
  setSinyal(false);
  expect(await baca()).toMatchObject({ source: 'none', data: undefined, error: { message: 'not_available' } });
  setSinyal(true);
  expect(await baca()).toMatchObject({ source: 'http', data: { jumlah: 3 } });
  standIn.server.fail({ path: '/api/laporan-eksekusi-row', how: { status: 500 } });
  expect(await baca()).toMatchObject({
    source: 'stale-http',
    data: { jumlah: 3 },
    error: null,
    httpError: { status: 500 },
  });
  setSinyal(false);
  expect(await baca()).toMatchObject({ source: 'local', data: { jumlah: 3 } });
});

test('a report whose day has a time behind it can be corrected, also where the phone has it from its download', async () => {
  diServer().tanggal = '2026-01-05T00:00:00.000Z';
  await bacaDariServer(modul, laporanId);
  setSinyal(false);
  const { data: asli } = await baca();
  await editLaporan({ modul, laporanId, asli, changes: { tanggal: asli!.tanggal!, catatan: 'Baru' }, noWait: true });
  setSinyal(true);
  await kirimSemua();
  expect([asli!.tanggal, diServer().catatan]).toEqual(['2026-01-05', 'Baru']);
});

test('a report that was opened before its verdict shows what its list has told since, without a signal too', async () => {
  const laporan = diServer();
  laporan.status = 'PENDING';
  const { data } = await baca();
  const kembalikan = (updatedAt: string) => {
    const workflowHistory = [{ seq: 2, action: 'reject', to: 'REJECT', note: 'Foto buram' }];
    const baris = { ...data, status: 'REJECT', jumlah: 9, workflowHistory, updatedAt };
    const salinan = { kind: listKind(modul), resourceId: laporanId, data: baris };
    return writeCache(getDb(), useAuth.getState().user!.id, [salinan], Date.now());
  };
  setSinyal(false);
  await kembalikan(laporan.updatedAt);
  expect(await baca()).toMatchObject({ data: { status: 'PENDING' } });
  await kembalikan('2099-01-05T00:00:00Z');
  const { updatedAt } = laporan;
  const dikembalikan = { status: 'REJECT', workflowHistory: [{ note: 'Foto buram' }], jumlah: 3, updatedAt };
  expect(await baca()).toMatchObject({ source: 'local', data: dikembalikan });
  await editLaporan({ modul, laporanId, asli: data, changes: { catatan: 'baru' }, noWait: true });
  expect(await baca()).toMatchObject({ data: { ...dikembalikan, catatan: 'baru' } });
  await editLaporan({ modul, laporanId, changes: { jumlah: 7 }, ajukanDari: 'REJECT', noWait: true });
  expect(await baca()).toMatchObject({ data: { status: 'REVISION', jumlah: 7 } });
});

test('a report that a colleague has deleted is still shown from its copy, and known to be gone', async () => {
  await baca();
  standIn.server.state.laporan['eksekusi-row'].delete(laporanId);
  expect(await baca()).toMatchObject({ source: 'stale-http', sudahTiada: true, data: { jumlah: 3 } });
  standIn.server.fail({ path: '/api/laporan-eksekusi-row', how: { status: 404, body: '<html>' } });
  expect(await baca()).toMatchObject({ source: 'stale-http', sudahTiada: false });
});

test('a record that is opened by its code has one copy, with the changes that wait for it', async () => {
  await baca();
  await editLaporan({ modul, laporanId, changes: { jumlah: 7 }, noWait: true });
  const { idLaporan } = diServer();
  const lewatKode = () => bacaTerbaru({ modul, get: () => rowApi.get(laporanId) }, idLaporan);
  expect(await lewatKode()).toMatchObject({ source: 'http', adaYangMenunggu: true, data: { jumlah: 7 } });
  expect(await getDb().all('SELECT resource_id FROM offline_downloads GROUP BY 1')).toEqual([
    { resource_id: laporanId },
  ]);
  setSinyal(false);
  expect(await lewatKode()).toMatchObject({ source: 'local', data: { jumlah: 7 } });
});

test.each<[string, () => string]>([
  ['code', () => diServer().idLaporan],
  ['id', () => laporanId],
])('a change that is accepted while its record is opened by its %s shows, and stays', async (_, alamat) => {
  await editLaporan({ modul, laporanId, changes: { jumlah: 7 }, noWait: true });
  const get = async () => {
    const belumBerubah = await rowApi.get(laporanId);
    await tickSekali();
    return belumBerubah;
  };
  const buka = () => bacaTerbaru({ modul, get }, alamat());
  expect(await buka()).toMatchObject({ source: 'http', data: { jumlah: 7 } });
  setSinyal(false);
  // The outbox forgets it some minutes later.
  await getDb().run('DELETE FROM mutation_queue');
  expect(await buka()).toMatchObject({ source: 'local', data: { jumlah: 7 } });
});

test('a new report is known not to be on the server, from its copy and from the outbox alone', async () => {
  laporanId = await simpanRow();
  const baru = { belumDiServer: true, data: { status: 'PENDING', jumlah: 3 } };
  expect(await baca()).toMatchObject({ ...baru, source: 'stale-http' });
  await removeCached(modul, laporanId);
  expect(await baca()).toMatchObject({ ...baru, source: 'pending' });
  await tickSekali();
  expect(await baca()).toMatchObject({ belumDiServer: false, adaYangMenunggu: false, source: 'http' });
});

test('a new report that the server has refused is still known not to be there', async () => {
  standIn.signIn(standIn.server.accounts.find(({ role }) => role === 'MANAGER_ULP')!.username);
  laporanId = await simpanRow();
  await tickSekali();
  await removeCached(modul, laporanId);
  expect(await baca()).toMatchObject({ belumDiServer: true, adaYangDitolak: true, data: { jumlah: 3 } });
  // Its form was open meanwhile.
  await editLaporan({ modul, laporanId, changes: { jumlah: 7 }, noWait: true });
  expect(await baca()).toMatchObject({ belumDiServer: true, adaYangDitolak: true, data: { jumlah: 7 } });
});

test('an edit that collides with somebody else’s is known to be refused, and the server’s value shows', async () => {
  const asli = (await baca()).data;
  await editLaporan({ modul, laporanId, asli, changes: { jumlah: 7 }, noWait: true });
  await (await pelapor(standIn.server, 'eko', 'eksekusi-row')).ubah(laporanId, { jumlah: 5 });
  await tickSekali();
  const ditolak = { adaYangMenunggu: false, adaYangDitolak: true, data: { jumlah: 5 } };
  setSinyal(false);
  expect(await baca()).toMatchObject({ ...ditolak, source: 'local' });
  setSinyal(true);
  expect(await baca()).toMatchObject({ ...ditolak, source: 'http' });
});

test('a form that shows an edit before it is refused for a colleague’s correction doesn’t undo that', async () => {
  const { data: asli } = await baca();
  setSinyal(false);
  await editLaporan({ modul, laporanId, asli, changes: { catatan: 'petugas' }, noWait: true });
  await (await pelapor(standIn.server, 'eko', 'eksekusi-row')).ubah(laporanId, { catatan: 'pemimpin' });
  setSinyal(true);
  const { data: terbuka } = await baca();
  expect(terbuka?.catatan).toBe('petugas');
  await tickSekali();
  await editLaporan({ modul, laporanId, asli: terbuka, changes: { catatan: 'petugas', jumlah: 7 }, noWait: true });
  await tickSekali();
  await tickSekali();
  expect(diServer()).toMatchObject({ catatan: 'pemimpin', jumlah: 7 });
});

test('nor does one that shows an edit whose answer was lost, and which a colleague has corrected since', async () => {
  const { data: asli } = await baca();
  standIn.server.fail({ path: '/api/mutations/batch', how: 'drop-after' });
  await editLaporan({ modul, laporanId, asli, changes: { catatan: 'petugas' }, noWait: true });
  await tickSekali();
  await (await pelapor(standIn.server, 'eko', 'eksekusi-row')).ubah(laporanId, { catatan: 'pemimpin' });
  await baca();
  await getDb().run('UPDATE mutation_queue SET next_retry_at = NULL');
  await tickSekali();
  setSinyal(false);
  const { data: terbuka, adaYangMenunggu } = await baca();
  expect(adaYangMenunggu).toBe(false);
  await editLaporan({
    modul,
    laporanId,
    asli: terbuka,
    changes: { catatan: terbuka?.catatan, jumlah: 7 },
    noWait: true,
  });
  setSinyal(true);
  await tickSekali();
  await tickSekali();
  expect(diServer()).toMatchObject({ catatan: 'pemimpin', jumlah: 7 });
});

test('waiting changes lie over the server’s answer, and accepted ones don’t hide the approval after them', async () => {
  await ubahDanAjukan();
  expect(await baca()).toMatchObject({ source: 'http', adaYangMenunggu: true, data: { jumlah: 7, status: 'PENDING' } });
  await tickSekali();
  setSinyal(false);
  expect(await baca()).toMatchObject({
    source: 'local',
    adaYangMenunggu: false,
    data: { jumlah: 7, status: 'PENDING' },
  });
  setSinyal(true);
  diServer().status = 'CLOSED';
  expect((await baca()).data?.status).toBe('CLOSED');
});

test('a withdrawal that comes too late doesn’t make an approved report a draft', async () => {
  diServer().status = 'CLOSED';
  await runLaporanAction({ modul, laporanId, action: 'withdraw', from: 'PENDING', noWait: true });
  expect((await baca()).data?.status).toBe('CLOSED');
});

test('a change that the server has refused leaves the copy, and the record says that there is one', async () => {
  await baca();
  await ubahDanAjukan();
  diServer().status = 'CLOSED';
  await tickSekali();
  setSinyal(false);
  expect(await baca()).toMatchObject({ adaYangDitolak: true, belumDiServer: false, data: { jumlah: 3 } });
});

test('so does one behind another waiting change, of a record that the phone has read only after both', async () => {
  diServer().status = 'PENDING';
  await runLaporanAction({ modul, laporanId, action: 'withdraw', from: 'PENDING', noWait: true });
  await editLaporan({ modul, laporanId, changes: { ulp: 'Tompeha' }, noWait: true });
  expect(await baca()).toMatchObject({ data: { status: 'DRAFT', ulp: 'Tompeha' } });
  await tickSekali();
  setSinyal(false);
  expect(await baca()).toMatchObject({ adaYangDitolak: true, data: { status: 'DRAFT', ulp: 'Lawaro Kota' } });
});

test.each([
  [
    'only a move of its status',
    () => runLaporanAction({ modul, laporanId, action: 'withdraw', from: 'PENDING', noWait: true }),
    true,
  ],
  ['more than a move of its status', ubahDanAjukan, false],
])('it also says whether %s was refused', async (_, ubah, hanyaStatusDitolak) => {
  diServer().status = 'PENDING';
  await baca();
  await ubah();
  diServer().status = 'CLOSED';
  await tickSekali();
  const ditolak = { adaYangDitolak: true, hanyaStatusDitolak };
  expect(await baca()).toMatchObject({ ...ditolak, source: 'http' });
  setSinyal(false);
  expect(await baca()).toMatchObject({ ...ditolak, source: 'local' });
});

test('it also says why the server doesn’t take a change for days, but not while a signal is what is missing', async () => {
  await ubahDanAjukan();
  const kirim = globalThis.fetch;
  const gagal = jest.spyOn(globalThis, 'fetch').mockImplementation((alamat, isi) => {
    return isi?.method === 'POST' ? Promise.resolve(new Response('{}', { status: 500 })) : kirim(alamat, isi);
  });
  const alasanBesok = async () => {
    await tickSekali();
    await getDb().run('UPDATE mutation_queue SET created_at = 0, next_retry_at = NULL');
    return (await baca()).alasanMacet;
  };
  for (let kali = 0; kali < 3; kali += 1) await alasanBesok();
  expect(await alasanBesok()).toBe('Server merespons dengan status 500');
  gagal.mockRejectedValue(new Error('putus'));
  expect(await alasanBesok()).toBeNull();
  gagal.mockRestore();
});

test('who withdraws and corrects a report that was approved meanwhile is told why his correction was refused', async () => {
  diServer().status = 'PENDING';
  await baca();
  setSinyal(false);
  await runLaporanAction({ modul, laporanId, action: 'withdraw', from: 'PENDING', noWait: true });
  await ubahDanAjukan();
  diServer().status = 'CLOSED';
  setSinyal(true);
  for (let kali = 0; kali < 3; kali += 1) await tickSekali();
  expect((await baca()).penolakan?.last_error).toMatch('cannot modify laporan in status CLOSED');
});

test('nor does one come back that is refused while the record is being read', async () => {
  diServer().status = 'PENDING';
  await runLaporanAction({ modul, laporanId, action: 'withdraw', from: 'PENDING', noWait: true });
  await editLaporan({ modul, laporanId, changes: { ulp: 'Tompeha' }, noWait: true });
  const get = async () => {
    const jawaban = await rowApi.get(laporanId);
    await tickSekali();
    return jawaban;
  };
  await bacaTerbaru({ modul, get }, laporanId);
  setSinyal(false);
  expect(await baca()).toMatchObject({ adaYangDitolak: true, data: { status: 'DRAFT', ulp: 'Lawaro Kota' } });
});

test('an edit alone is not shown as if it were the record', async () => {
  await ubahDanAjukan();
  setSinyal(false);
  expect(await baca()).toMatchObject({ source: 'none', data: undefined });
});

test('an answer that comes after another user has signed in is neither shown nor kept', async () => {
  standIn.server.fail({ path: '/api/laporan-eksekusi-row', how: { lateMs: 100 } });
  const membaca = baca();
  await until(() => standIn.asked().length > 0);
  standIn.signIn('eko');
  expect(await membaca).toMatchObject({ source: 'none', data: undefined });
  expect(await getDb().all('SELECT id FROM offline_downloads')).toEqual([]);
});
