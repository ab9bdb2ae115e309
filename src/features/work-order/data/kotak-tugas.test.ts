import { onlineManager, QueryClientProvider } from '@tanstack/react-query';
import { act, renderHook, waitFor } from '@testing-library/react-native';
import { createElement, type PropsWithChildren } from 'react';
import { v7 as uuidv7 } from 'uuid';

import { bacaDrafDanAntre } from '@/features/fokus/eksekutor/data';
import { QK_NOTIFIKASI } from '@/shared/api/kunci-kueri';
import { useAuth } from '@/shared/auth/store';
import { getDb } from '@/shared/db/sqlite';
import { mutasiAjukan, runLaporanAction } from '@/shared/laporan/aksi';
import { createSingleParentLaporanV2 } from '@/shared/laporan/buat';
import { jagaCatatan, salinanTuntas } from '@/shared/laporan/jaga-salinan';
import { enqueueMutation } from '@/shared/mutation-queue/queue/enqueue';
import { readCachedList } from '@/shared/offline/list-cache';
import { bacaSalinan, buangSalinan } from '@/shared/offline/offline-cache';
import { listKind, writeCache } from '@/shared/offline/write-cache';
import { bacaRow, HEADER_ROW, kirimSemua, setSinyal } from '@/testing/laporan';
import { queueMutation } from '@/testing/outbox-rows';
import { emptyPhone } from '@/testing/phone';
import { testQueryClient } from '@/testing/query-client';
import { withStandIn } from '@/testing/stand-in';

import { pelapor } from '../../../../server/testing/laporan';
import { useTolakWorkOrder } from '../akhiri';
import { kotakTugasApi } from '../api';
import { catatDilaporkan } from './dilaporkan';
import { bacaKotakTugas, useKotakTugasSaya, type KotakTugasSaya } from './kotak-tugas';
import { KIND_CACHE_KOTAK_TUGAS, KIND_CACHE_WO, QK_WORK_ORDER } from './kunci';

Object.assign(globalThis, { IS_REACT_NATIVE_TEST_ENVIRONMENT: true });
const standIn = withStandIn({ data: 'demo', shared: true, jumlahLaporan: 10, jumlahGardu: 60, jumlahWorkOrder: 5 });

const KOTAK = '/api/kotak-tugas';
const GERBANG = '<title>Not found</title>';

beforeEach(emptyPhone);

/** The copies of work that the box no longer holds, of a finding that it still holds, and of another user's work. */
async function siapkanSalinan(userId: string, masihAda: string): Promise<void> {
  const kotak = (resourceId: string) => ({ kind: listKind(KIND_CACHE_KOTAK_TUGAS), resourceId, data: {} });
  const lama = [kotak('WO:lama'), kotak('TEMUAN:lama'), { kind: KIND_CACHE_WO, resourceId: 'lama', data: {} }];
  await writeCache(getDb(), userId, [...lama, kotak(`TEMUAN:${masihAda}`)], Date.now());
  await writeCache(getDb(), 'lain', [kotak('WO:milik-lain')], Date.now());
}

async function yangHilang(masihAda: string): Promise<string[]> {
  const rows = await getDb().all<{ id: string }>('SELECT id FROM offline_downloads');
  const ada = rows.map(({ id }) => id);
  const semua = ['WO:lama', 'TEMUAN:lama', `TEMUAN:${masihAda}`, 'WO:milik-lain'].map((id) => `kotak_tugas#list:${id}`);
  return [...semua, 'work_order:lama'].filter((id) => !ada.includes(id));
}

const SEMUA_LAMA = ['kotak_tugas#list:WO:lama', 'kotak_tugas#list:TEMUAN:lama', 'work_order:lama'];
const WO_LAMA = ['kotak_tugas#list:WO:lama', 'work_order:lama'];

test.each([
  ['a whole answer', 'joko', null, SEMUA_LAMA],
  ['a whole answer for an observer', 'eko', null, SEMUA_LAMA],
  ['findings that were cut', 'joko', 'terpotong', WO_LAMA],
  ['a gateway’s 404', 'joko', { status: 404, body: GERBANG }, []],
  ['the server’s 404 for a receiver', 'joko', { status: 404, body: { error: 'Tidak ada' } }, []],
  ['the server’s 404 for an observer', 'eko', { status: 404, body: { error: 'Tidak ada' } }, []],
  ['an empty object', 'joko', { status: 200, body: {} }, []],
  ['a login page', 'joko', 'html', []],
  ['an error 500', 'joko', { status: 500 }, []],
] as const)('after %s, only copies of work that has surely gone are deleted', async (_, username, how, hilang) => {
  const { server } = standIn;
  const user = standIn.signIn(username);
  const temuan = [...server.state.temuan.values()].find(
    ({ delegatedToRole, status }) => delegatedToRole === 'HAR_ROW' && status === 'DELEGASI',
  )!;
  await siapkanSalinan(user.id, temuan.id);
  const tambahan = how === 'terpotong' ? Array.from({ length: 205 }, (_satu, ke) => `banyak-${ke}`) : [];
  for (const id of tambahan) server.state.temuan.set(id, { ...temuan, id });
  // The box is asked for twice at once, and a late question of the test before counts too.
  const pulih = how && how !== 'terpotong' ? server.fail({ path: KOTAK, how, times: 9 }) : () => {};

  await bacaKotakTugas(user.id, user.role, username === 'eko').catch(() => {});
  expect(await yangHilang(temuan.id)).toEqual(hilang);

  pulih();
  for (const id of tambahan) server.state.temuan.delete(id);
});

test.each([
  ['the server’s 404 means that it has no task box', { error: 'Tidak ada' }, 'work-order-lama'],
  ['a gateway’s 404 is a failure, not an empty box', GERBANG, null],
])('%s', async (_, body, sumber) => {
  const user = standIn.signIn('eko');
  const pulih = standIn.server.fail({ path: KOTAK, how: { status: 404, body }, times: 9 });
  const hasil = await bacaKotakTugas(user.id, user.role, true).catch(() => null);
  expect(hasil?.sumber ?? null).toBe(sumber);
  pulih();
});

const wrapper = ({ children }: PropsWithChildren) =>
  createElement(QueryClientProvider, { client: testQueryClient }, children);

async function sampai(benar: (kotak: KotakTugasSaya) => unknown, opsi = {}): Promise<KotakTugasSaya> {
  const { result, unmount } = renderHook(() => useKotakTugasSaya(opsi), { wrapper });
  await waitFor(() => expect(benar(result.current)).toBeTruthy());
  unmount();
  return result.current;
}

test('the box is there without a signal, and after a restart also while the server fails', async () => {
  standIn.signIn('joko');
  const daring = await sampai(({ items }) => items.length > 3);
  expect(daring).toMatchObject({ aktif: true, pemantau: false, dariCache: false, terpotong: 0, isError: false });
  expect(daring.lencana).toBe(daring.items.filter(({ statusTampil }) => statusTampil === 'DITUGASKAN').length);
  const tersalin = async () => (await getDb().all('SELECT id FROM offline_downloads')).length;
  await waitFor(async () => expect(await tersalin()).toBe(daring.items.length));

  const kunci = ({ items }: KotakTugasSaya) => items.map(({ id }) => id);
  testQueryClient.clear();
  setSinyal(false);
  const sambung = standIn.server.fail({ path: KOTAK, how: 'drop-before', times: 99 });
  const luring = await sampai(({ items }) => items.length > 0);
  sambung();
  expect([luring.dariCache, kunci(luring)]).toEqual([true, kunci(daring)]);

  setSinyal(true);
  const gagal = [{ status: 500 }, { status: 200, body: { message: 'Sedang perawatan' } }] as const;
  // A weak signal may bring no answer at all, and no failure for half a minute.
  for (const how of [...gagal, 'no-answer'] as const) {
    testQueryClient.clear();
    const pulih = standIn.server.fail({ path: KOTAK, how, times: 99 });
    const kotak = await sampai(({ items, isError }) => (isError || how === 'no-answer') && items.length > 0);
    expect(kunci(kotak)).toEqual(kunci(daring));
    pulih();
  }
});

test('a box that is open while the signal returns is read then', async () => {
  standIn.signIn('joko');
  testQueryClient.clear();
  onlineManager.setOnline(false);
  const sambung = standIn.server.fail({ path: KOTAK, how: 'drop-before', times: 99 });
  const { result, unmount } = renderHook(() => useKotakTugasSaya(), { wrapper });
  await waitFor(() => expect(result.current.isError).toBe(true));
  sambung();
  act(() => onlineManager.setOnline(true));
  await waitFor(() => expect(result.current.items.length).toBeGreaterThan(3));
  unmount();
});

test('a box that lies open while its user types his password again is read then', async () => {
  standIn.signIn('joko');
  testQueryClient.clear();
  const { result, unmount } = renderHook(() => useKotakTugasSaya(), { wrapper });
  await waitFor(() => expect(result.current.items.length).toBeGreaterThan(3));
  act(() => useAuth.setState({ sesiServer: false }));
  const baca = jest.spyOn(kotakTugasApi, 'daftarSaya');
  act(() => useAuth.setState({ sesiServer: true }));
  await waitFor(() => expect(baca).toHaveBeenCalledTimes(1));
  unmount();
});

/** Signs in, and waits until the phone has copies of all tasks. Returns a finding that waits to be started. */
async function bawaTugas() {
  const { id: userId } = standIn.signIn('joko');
  testQueryClient.clear();
  const { items } = await sampai((kotak) => kotak.items.length > 3);
  const tersalin = async () => (await readCachedList(KIND_CACHE_KOTAK_TUGAS, userId)).length;
  await waitFor(async () => expect(await tersalin()).toBe(items.length));
  const tugas = items.find(({ sumber, statusTampil }) => sumber === 'TEMUAN' && statusTampil === 'DITUGASKAN')!;
  return { userId, tugas };
}

test('a task whose report was sent while no screen could read the box isn’t offered again without a signal', async () => {
  const { userId, tugas } = await bawaTugas();
  await writeCache(
    getDb(),
    userId,
    [{ kind: 'temuan', resourceId: tugas.id, data: { status: 'DELEGASI' } }],
    Date.now(),
  );

  const berhenti = jagaCatatan(
    'eksekusi_row',
    async (id) => void (await catatDilaporkan('eksekusi_row', id, testQueryClient)),
  );
  const laporanId = await createSingleParentLaporanV2(
    'eksekusi_row',
    { id: uuidv7(), draftId: null },
    { header: { ...HEADER_ROW, temuanId: tugas.id } },
  );
  await kirimSemua();
  await salinanTuntas();
  berhenti();
  setSinyal(false);
  await getDb().run('DELETE FROM mutation_queue');

  const status = async () =>
    (await sampai((kotak) => kotak.items.length > 0)).items.find(({ id }) => id === tugas.id)?.statusTampil;
  expect(await status()).toBe('MENUNGGU_PERSETUJUAN');
  testQueryClient.clear();
  expect(await status()).toBe('MENUNGGU_PERSETUJUAN');
  expect(await bacaSalinan('temuan', tugas.id)).toMatchObject({ data: { status: 'PENDING' } });

  // Nor is a correction that was sent.
  const laporan = { resource_type: 'eksekusi_row', resource_id: laporanId };
  for (const [targetStatus, seharusnya] of [
    ['REVISION', 'MENUNGGU_PERSETUJUAN'],
    ['REJECT', 'DIKEMBALIKAN'],
    ['REVISION', 'REVISI'],
  ]) {
    await queueMutation(userId, {
      ...laporan,
      type: 'eksekusi_row.workflow_transition',
      status: 'sync_scheduled',
      payload: JSON.stringify({ targetStatus }),
      updated_at: Date.now(),
    });
    await catatDilaporkan('eksekusi_row', laporanId, testQueryClient);
    expect(await status()).toBe(seharusnya);
  }

  // One that still waits is said to wait.
  await enqueueMutation(mutasiAjukan('eksekusi_row', laporanId, 'REJECT'));
  await sampai((kotak) => kotak.items.find(({ id }) => id === tugas.id)?.dilaporkan);
  setSinyal(true);
});

test('a report that is accepted just after the box was answered isn’t missing from it', async () => {
  const { userId, tugas } = await bawaTugas();
  const { temuan, laporan } = standIn.server.state;
  const semula = { ...temuan.get(tugas.id)! };
  const header = { ...HEADER_ROW, temuanId: tugas.id };
  const laporanId = await createSingleParentLaporanV2('eksekusi_row', { id: uuidv7(), draftId: null }, { header });
  const db = getDb();
  const baca = db.all.bind(db);
  let terkirim: Promise<void> | undefined;
  const mata = jest.spyOn(db, 'all').mockImplementation(async (sql, values) => {
    if (sql.includes('heard')) await (terkirim ??= kirimSemua());
    return baca(sql, values);
  });
  const { rows } = await bacaKotakTugas(userId, 'HAR_ROW', false);
  mata.mockRestore();
  temuan.set(tugas.id, semula);
  laporan['eksekusi-row'].delete(laporanId);
  expect(rows.find(({ id }) => id === tugas.id)?.statusTampil).toBe('MENUNGGU_PERSETUJUAN');
});

test('a withdrawn report reopens its task at once, with and without a signal', async () => {
  const { userId, tugas } = await bawaTugas();
  const tampil = (status: string) =>
    sampai((kotak) => kotak.items.find(({ id }) => id === tugas.id)?.statusTampil === status);
  const berhenti = jagaCatatan(
    'eksekusi_row',
    async (id) => void (await catatDilaporkan('eksekusi_row', id, testQueryClient)),
  );
  const antre = async () => (await bacaDrafDanAntre(userId)).antre.length;

  const laporanId = await createSingleParentLaporanV2(
    'eksekusi_row',
    { id: uuidv7(), draftId: null },
    { header: { ...HEADER_ROW, temuanId: tugas.id } },
  );
  // After more than three days without a signal the report's copy is gone.
  await buangSalinan('eksekusi_row', laporanId);
  expect(await antre()).toBe(1);
  await kirimSemua();
  await tampil('MENUNGGU_PERSETUJUAN');
  expect(await antre()).toBe(0);

  setSinyal(false);
  await runLaporanAction({ modul: 'eksekusi_row', laporanId, action: 'withdraw', from: 'PENDING' });
  await tampil('DIKERJAKAN');
  expect(testQueryClient.getQueryData(QK_WORK_ORDER.saya('HAR_ROW'))).toMatchObject({
    rows: expect.arrayContaining([expect.objectContaining({ id: tugas.id, statusTampil: 'MENUNGGU_PERSETUJUAN' })]),
  });

  setSinyal(true);
  await kirimSemua();
  await salinanTuntas();
  await getDb().run('DELETE FROM mutation_queue');
  await tampil('DIKERJAKAN');
  setSinyal(false);
  testQueryClient.clear();
  await tampil('DIKERJAKAN');
  setSinyal(true);
  testQueryClient.clear();
  await tampil('DIKERJAKAN');
  berhenti();
});

test('a report that a team lead has decided on no longer waits for him when the signal goes at that moment', async () => {
  const temuan = [...standIn.server.state.temuan.values()].find(
    ({ delegatedToRole, status }) => delegatedToRole === 'HAR_ROW' && status === 'DELEGASI',
  )!;
  const joko = await pelapor(standIn.server, 'joko', 'eksekusi-row');
  const { id: laporanId } = (await joko.buat({ temuanId: temuan.id })).laporan;
  await joko.pindahkan(laporanId, { action: 'submit_new', targetStatus: 'PENDING' });
  const { id: userId } = standIn.signIn('eko');
  testQueryClient.clear();
  const menunggu = ({ items }: KotakTugasSaya) =>
    items.some((item) => (item.temuanId ?? item.id) === temuan.id && item.statusTampil === 'MENUNGGU_PERSETUJUAN');
  const { items } = await sampai(menunggu, { pemantau: true });
  const tersalin = async () => (await readCachedList(KIND_CACHE_KOTAK_TUGAS, userId)).length;
  await waitFor(async () => expect(await tersalin()).toBe(items.length));

  const berhenti = jagaCatatan(
    'eksekusi_row',
    async (id) => void (await catatDilaporkan('eksekusi_row', id, testQueryClient)),
  );
  const { data } = await bacaRow(laporanId);
  const dilihat = { from: 'PENDING', versi: data!.updatedAt };
  await runLaporanAction({ modul: 'eksekusi_row', laporanId, action: 'approve', ...dilihat });
  setSinyal(false);
  await salinanTuntas();
  berhenti();
  expect((await bacaRow(laporanId)).data).toMatchObject({ status: 'CLOSED' });
  expect(menunggu(await sampai((kotak) => kotak.items.length > 0, { pemantau: true }))).toBe(false);
  testQueryClient.clear();
  expect(menunggu(await sampai((kotak) => kotak.items.length > 0, { pemantau: true }))).toBe(false);
  setSinyal(true);
});

test('a late task isn’t late any more once it was reported without a signal', async () => {
  for (const wo of standIn.server.state.workOrder.values()) wo.tenggat = '2020-01-01';
  const { id: userId } = standIn.signIn('joko');
  testQueryClient.clear();
  const { items } = await sampai((kotak) => kotak.items.length > 3);
  const telat = items.find((item) => item.sumber === 'WO' && item.statusTampil === 'DITUGASKAN')!;
  expect(telat.terlambat).toBe(true);

  setSinyal(false);
  const payload = JSON.stringify({ header: { temuanId: telat.temuanId } });
  await queueMutation(userId, {
    type: 'eksekusi_row.create',
    resource_type: 'eksekusi_row',
    resource_id: 'l',
    payload,
  });
  const kini = ({ items: semua }: KotakTugasSaya) => semua.find(({ id }) => id === telat.id);
  const kotak = await sampai((satu) => kini(satu)?.dilaporkan);
  expect(kini(kotak)).toMatchObject({ terlambat: false, statusTampil: 'DITUGASKAN' });
  expect(kotak.items.indexOf(kini(kotak)!)).toBeGreaterThan(items.indexOf(telat));
  setSinyal(true);
});

test('who refuses a work order is told so at once, and isn’t offered it again when the signal goes at that moment', async () => {
  const user = standIn.signIn('joko');
  testQueryClient.clear();
  const pengingat = QK_NOTIFIKASI.tindakan(user.id);
  testQueryClient.setQueryData(pengingat, []);
  const { items } = await sampai((kotak) => kotak.items.length > 3);
  const { id } = items.find(({ sumber, statusTampil }) => sumber === 'WO' && statusTampil === 'DITUGASKAN')!;
  const tersalin = async () => (await getDb().all('SELECT id FROM offline_downloads')).length;
  await waitFor(async () => expect(await tersalin()).toBe(items.length));

  const sambung = standIn.server.fail({ path: KOTAK, how: 'no-answer', times: 99 });
  const { result, unmount } = renderHook(() => ({ kotak: useKotakTugasSaya(), tolak: useTolakWorkOrder() }), {
    wrapper,
  });
  await act(() => result.current.tolak.mutateAsync({ id, alasan: 'regu di luar wilayah' }));
  // The lists are still being read.
  expect(testQueryClient.isFetching()).toBeGreaterThan(0);
  // The inbox counts the work that waits.
  expect(testQueryClient.getQueryState(pengingat)?.isInvalidated).toBe(true);
  const ids = ({ items: kini }: KotakTugasSaya) => kini.map((item) => item.id);
  await waitFor(() => expect(ids(result.current.kotak)).not.toContain(id));
  unmount();
  setSinyal(false);
  testQueryClient.clear();
  expect(ids(await sampai((kotak) => kotak.items.length > 0))).not.toContain(id);
  sambung();
  setSinyal(true);
});

test('a reload with the same answer doesn’t keep the tasks from being copied', async () => {
  standIn.signIn('joko');
  testQueryClient.clear();
  // On a busy phone the copies are written up to two seconds after the answer.
  const menunggu: (() => void)[] = [];
  Object.assign(globalThis, { requestIdleCallback: (kerja: () => void) => menunggu.push(kerja) });
  await bacaKotakTugas('sudah-keluar', 'HAR_ROW', false);
  expect(menunggu).toEqual([]);

  const { result, unmount } = renderHook(() => useKotakTugasSaya(), { wrapper });
  await waitFor(() => expect(result.current.items.length).toBeGreaterThan(3));
  await act(() => result.current.muatUlang());
  Object.assign(globalThis, { requestIdleCallback: undefined });
  menunggu.forEach((kerja) => kerja());
  const tersalin = async () => (await getDb().all('SELECT id FROM offline_downloads')).length;
  await waitFor(async () => expect(await tersalin()).toBe(result.current.items.length));
  unmount();
});

test('who has no task box watches one only when asked, and anybody else reads nothing', async () => {
  standIn.signIn('eko');
  expect(await sampai(() => true)).toMatchObject({ aktif: false, items: [], lencana: 0 });
  expect(standIn.asked()).toEqual([]);
  const dipantau = await sampai(({ items }) => items.length > 0, { pemantau: true });
  expect(dipantau.items.some(({ statusTampil }) => statusTampil === 'PERLU_DITUGASKAN')).toBe(true);
  standIn.signIn('lina');
  expect(await sampai(() => true, { pemantau: true })).toMatchObject({ aktif: false });
});
