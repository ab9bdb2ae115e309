import { v7 as uuidv7 } from 'uuid';
import * as v from 'valibot';

import { EMPTY_ASET_FORM, formToPayload, perJenis } from '@/features/aset-gardu-request/aturan/model';
import { jagaFoto } from '@/features/aset-gardu-request/form/foto-tertinggal';
import { saveAsetGarduRequest } from '@/features/aset-gardu-request/kirim';
import { bacaKategoriLokal } from '@/features/gangguan/data/kategori';
import { files } from '@/platform/files';
import { noticeCenter } from '@/platform/notifications/index.node';
import { apiClient } from '@/shared/api/client';
import { useAuth } from '@/shared/auth/store';
import { DDL } from '@/shared/db/skema';
import { getDb, initDatabase, resetDbConnection } from '@/shared/db/sqlite';
import type { NewPhoto } from '@/shared/form/photos';
import { initNetListener } from '@/shared/network/net';
import { readCachedList } from '@/shared/offline/list-cache';
import { bacaSalinan } from '@/shared/offline/offline-cache';
import { listKind, writeCache } from '@/shared/offline/write-cache';
import { countOtherFotos } from '@/shared/sync/foto-lain';
import { simpanBersama } from '@/shared/sync/simpan-bersama';
import { MINUTE_MS } from '@/shared/util/durasi';
import { stopClock } from '@/testing/clock';
import { bacaRow, fotoBernama, setSinyal, simpanRow, tigaFoto } from '@/testing/laporan';
import { queueMutation, queuePhoto } from '@/testing/outbox-rows';
import { emptyPhone } from '@/testing/phone';
import { signIn } from '@/testing/sign-in';
import { withStandIn } from '@/testing/stand-in';
import { until } from '@/testing/until';

import { mutation } from '../../server/core/mutation';
import { deliverOnce, startQueues } from './queues';

const buat = mutation('temuan.uji', { payload: v.unknown() }, ({ state, resourceId, user }) => {
  state.berfoto.temuan.set(resourceId, { id: resourceId, createdBy: user.id });
});
const standIn = withStandIn({ extra: [buat] });

afterAll(resetDbConnection);

test('a run in the background sends records and their photos, also while the app is still open behind others', async () => {
  const { server } = standIn;
  standIn.signIn();
  initNetListener();
  useAuth.setState({ sesiServer: false });

  const stop = startQueues();
  const sourceUri = `${files.cache}a.jpg`;
  await files.writeText(sourceUri, 'foto');
  const record = { type: 'temuan.uji', resourceType: 'temuan', payload: {} };
  for (const resourceId of ['t1', 't2']) {
    const fotos = [{ group: 'kondisi', index: 0, sourceUri }] as const;
    await simpanBersama({ mutation: { ...record, resourceId }, laporanType: 'temuan', fotos });
  }
  useAuth.setState({ sesiServer: true });
  await deliverOnce();
  expect(server.ledger.applied.map(({ resourceId }) => resourceId)).toEqual(['t1', 't2']);
  expect(server.ledger.photos).toHaveLength(2);

  stop();
});

/** The tables of the queues as the first version of the app made them. */
async function queuesOfFirstVersion(): Promise<void> {
  for (const table of ['mutation_queue', 'foto_upload_queue']) {
    await getDb().run(`DROP TABLE ${table}`);
    for (const statement of DDL.filter((one) => one.includes(table))) await getDb().run(statement);
  }
  for (const column of ['foto_group TEXT', 'photo_index INTEGER', 'endpoint TEXT', 'foto_hash TEXT']) {
    await getDb().run(`ALTER TABLE foto_upload_queue ADD COLUMN ${column}`);
  }
  await getDb().run('PRAGMA user_version = 3');
}

test('what an earlier version was just sending when the app was updated arrives once, with its photo', async () => {
  await emptyPhone();
  const { id: userId } = standIn.signIn();
  await queuesOfFirstVersion();
  const local_path = `${files.documents}foto-queue/lama.jpg`;
  await files.writeText(local_path, 'foto');
  await queueMutation(userId, { id: uuidv7(), type: 'temuan.uji', status: 'in_flight' });
  const place = { foto_group: 'kondisi', photo_index: 0, endpoint: 'v2', foto_hash: 'f'.repeat(64) };
  await queuePhoto(userId, { local_path, status: 'in_progress', ...place });

  await resetDbConnection();
  await initDatabase();
  const stop = startQueues();
  await until(() => standIn.server.ledger.photos.length > 0);
  await deliverOnce();
  stop();
  expect(standIn.server.ledger.applied.map(({ resourceId }) => resourceId)).toEqual(['t1']);
  expect(standIn.server.ledger.photos).toMatchObject([{ resourceId: 't1', group: 'kondisi', index: 0 }]);
});

test('what was sent without screens has its number when there is no signal any more', async () => {
  await emptyPhone();
  standIn.signIn('eko');
  setSinyal(false);
  const laporanId = await simpanRow(await tigaFoto());
  const requestId = uuidv7();
  await saveAsetGarduRequest({
    mode: 'create',
    requestId,
    status: null,
    publish: false,
    form: { ...EMPTY_ASET_FORM, kodeGardu: 'LWK9001', up3: 'Lawaro', ulp: 'Lawaro Kota' },
    newFoto: perJenis(() => []),
    onStatus: () => {},
    onDiubah: () => {},
    onFotoSampai: () => {},
    onFotoProgress: () => {},
  });
  setSinyal(true);
  await deliverOnce();
  setSinyal(false);

  const { laporan, pengajuanGardu } = standIn.server.state;
  const { idLaporan } = laporan['eksekusi-row'].get(laporanId)!;
  expect((await bacaRow(laporanId)).data).toMatchObject({ idLaporan, status: 'PENDING', jumlah: 3 });
  const [diDaftar] = await readCachedList('eksekusi_row', useAuth.getState().user!.id);
  expect(JSON.parse(diDaftar!.data)).toMatchObject({ idLaporan });
  const { idRequest } = pengajuanGardu.create.get(requestId)!;
  expect((await bacaSalinan('aset_gardu_create_request', requestId))!.data).toMatchObject({ idRequest });
  setSinyal(true);
});

test('the new photo of a revision that was saved without a signal follows it', async () => {
  await emptyPhone();
  const { id: userId } = standIn.signIn('eko');
  const id = uuidv7();
  const form = { ...EMPTY_ASET_FORM, kodeGardu: 'LWK9', up3: 'Lawaro', ulp: 'Lawaro Kota' };
  const { create } = standIn.server.state.pengajuanGardu;
  const ditolak = { id, status: 'REJECT', submittedBy: userId, payload: formToPayload(form), eviden: [] };
  create.set(id, { ...ditolak, up3: form.up3, ulp: form.ulp, workflowHistory: [] } as never);

  setSinyal(false);
  const [tajam] = (await fotoBernama().foto('tajam')) as [NewPhoto];
  const dijaga = await jagaFoto(id, { ...perJenis(() => []), Trafo: [tajam] }, { userId });
  await saveAsetGarduRequest({
    mode: 'create',
    requestId: id,
    status: 'REJECT',
    publish: true,
    form,
    newFoto: dijaga.foto,
    onStatus: () => {},
    onDiubah: () => {},
    onFotoSampai: dijaga.sampai,
    onFotoProgress: () => {},
  });
  await dijaga.selesai();
  expect((await countOtherFotos(userId)).waiting).toBe(1);
  setSinyal(true);
  await deliverOnce();
  expect((await countOtherFotos(userId)).waiting).toBe(0);
  expect(create.get(id)).toMatchObject({
    status: 'REVISION',
    eviden: [{ jenis: 'Trafo', fotoUrls: [expect.any(String)] }],
  });
});

test.each(['/mutations/batch', '/foto/'])(
  'what had no answer yet when a run in the background began, and fails then, goes in that run: %s',
  async (path) => {
    await emptyPhone();
    standIn.signIn();
    const sourceUri = `${files.cache}a.jpg`;
    await files.writeText(sourceUri, 'foto');
    let fail: (() => void) | undefined;
    const { post } = apiClient;
    const send = jest.spyOn(apiClient, 'post').mockImplementation((address, ...rest) => {
      if (fail || !address.includes(path)) return post(address, ...rest);
      return new Promise((_, reject) => (fail = () => reject(new Error('putus'))));
    });
    const stop = startQueues();
    const mutation = { type: 'temuan.uji', resourceType: 'temuan', resourceId: 't1', payload: {} };
    await simpanBersama({ mutation, laporanType: 'temuan', fotos: [{ group: 'kondisi', index: 0, sourceUri }] });
    await until(() => fail);
    const run = deliverOnce();
    setTimeout(fail!, 100);
    await run;
    stop();
    send.mockRestore();
    expect(standIn.server.ledger.photos).toHaveLength(1);
  },
);

test('a run in the background also sends the photos of a substation request that was put into the pocket while they went', async () => {
  await emptyPhone();
  const { id: userId } = standIn.signIn('eko');
  const { create } = standIn.server.state.pengajuanGardu;
  create.set('p1', { id: 'p1', status: 'PENDING', submittedBy: userId, eviden: [] } as never);
  const [tajam] = (await fotoBernama().foto('tajam')) as [NewPhoto];
  await (await jagaFoto('p1', { ...perJenis(() => []), Trafo: [tajam] }, { userId })).selesai();
  await deliverOnce();
  expect(create.get('p1')!.eviden).toMatchObject([{ jenis: 'Trafo', fotoUrls: [expect.any(String)] }]);
});

test('a task whose report was accepted just before the app was closed isn’t offered again without a signal', async () => {
  await emptyPhone();
  const { id: userId } = standIn.signIn('joko');
  setSinyal(false);
  const diterima = Date.now() - MINUTE_MS;
  const tugas = (id: string) => ({
    kind: listKind('kotak_tugas'),
    resourceId: `TEMUAN:${id}`,
    data: { sumber: 'TEMUAN', id, statusAsli: 'DELEGASI' },
  });
  // The second one was read since, and has been given out anew by then.
  await writeCache(getDb(), userId, [tugas('t1')], diterima - 1);
  await writeCache(getDb(), userId, [tugas('t2')], diterima + 1);
  for (const temuanId of ['t1', 't2']) {
    await queueMutation(userId, {
      type: 'eksekusi_row.create',
      resource_type: 'eksekusi_row',
      resource_id: `laporan-${temuanId}`,
      payload: JSON.stringify({ header: { temuanId } }),
      status: 'sync_scheduled',
      updated_at: diterima,
    });
  }

  const status = async (id: string) =>
    (await readCachedList('kotak_tugas', userId)).flatMap(({ data }) => {
      const item = JSON.parse(data) as { id: string; statusAsli: string };
      return item.id === id ? item.statusAsli : [];
    })[0];
  const stop = startQueues();
  await until(async () => (await status('t1')) === 'ON_PROGRESS');
  expect(await status('t2')).toBe('DELEGASI');
  stop();
  setSinyal(true);
});

test('half a minute after the start, the phone of who records outages has their categories', async () => {
  stopClock();
  standIn.signIn('eko');
  const stop = startQueues();
  await jest.advanceTimersByTimeAsync(30_000);
  await until(async () => (await bacaKategoriLokal()).length > 0);
  stop();
  jest.useRealTimers();
});

test('the phone lists notices by name from the start, although push needs a permission first', async () => {
  noticeCenter.channels = [];
  const stop = startQueues();
  await until(() => noticeCenter.channels.length === 2);
  expect(noticeCenter.channels.map(({ name }) => name)).toEqual(['Umum', 'Penugasan & persetujuan']);
  stop();
});

test('an inspector who becomes a team lead is no longer reminded of inspections', async () => {
  signIn({ role: 'INSPEKSI' });
  const stop = startQueues();
  noticeCenter.scheduled.set('fokus:pagi', { id: 'fokus:pagi', at: 1, title: '', body: '', data: {} });
  signIn({ role: 'TL_ULP' });
  await until(() => noticeCenter.scheduled.size === 0);
  stop();
});

test('a user who has gone is no longer reminded of their work, also when the app was closed while it was cleaning up', async () => {
  signIn('u1');
  const stop = startQueues();
  noticeCenter.scheduled.set('fokus:pagi', { id: 'fokus:pagi', at: 1, title: '', body: '', data: {} });
  let goOn = () => {};
  const cleaning = jest.spyOn(files, 'remove').mockReturnValue(new Promise((resolve) => (goOn = resolve)));
  noticeCenter.shown = [{ title: 'Tenggat hari ini belum dikerjakan', body: '', data: {} }];
  const leaving = useAuth.getState().logout();
  await until(() => cleaning.mock.calls.length > 0 && noticeCenter.scheduled.size + noticeCenter.shown.length === 0);
  goOn();
  await leaving;
  stop();
});
