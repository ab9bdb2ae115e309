import { act, renderHook } from '@testing-library/react-native';

import { keyValueStore } from '@/platform/key-value';
import { apiClient } from '@/shared/api/client';
import { HttpError } from '@/shared/api/http';
import { formDraft } from '@/shared/form/draft';
import { emitRecordChanged } from '@/shared/mutation-queue/acara';
import { advance, advanceUntil, stopClock } from '@/testing/clock';
import { setSinyal } from '@/testing/laporan';
import { queueMutation } from '@/testing/outbox-rows';
import { emptyPhone } from '@/testing/phone';
import { testQueryClient } from '@/testing/query-client';
import { Providers as wrapper } from '@/testing/render';
import { signIn } from '@/testing/sign-in';
import { survivesSpoiltAnswers } from '@/testing/spoil';

import { useGarduJatuhTempo, useGarduPerluUkur } from './gardu';
import { lepasTemuanOpen } from './lepas-temuan-open';
import { normalisasiGarduPerluUkur, normalisasiRekap } from './rekaman';
import { normalisasiTemuanOpen } from './rekaman-temuan-open';
import { useRekapHariIni } from './rekap';
import { bacaTemuanPerluTindakan } from './temuan';
import { useTemuanOpenFokus } from './temuan-open';

const sinyal = (ada: boolean) => act(() => setSinyal(ada));
const get = jest.spyOn(apiClient, 'get');
const jawab = (data: unknown) => get.mockResolvedValue({ status: 200, data });
const gagal = (status: number, data: unknown) =>
  get.mockRejectedValue(new HttpError('gagal', { method: 'GET', path: '/', headers: new Headers() }, { status, data }));

beforeEach(async () => {
  stopClock(Date.parse('2026-01-05T02:00:00Z'));
  await emptyPhone();
  get.mockReset();
  signIn({ id: 'u1', role: 'INSPEKSI' });
});
afterEach(() => signIn(null));

const GARDU = { id: 'g1', kodeGardu: 'LWK0001', inspeksiTerakhir: '2025-08-01', latitude: '-3.9', longitude: 122.5 };

test('a start without a signal shows the last answer, which the next one replaces and a missing path leaves alone', async () => {
  jawab({ ambangBulan: 4, gardu: [GARDU, { id: 'tanpa kode' }] });
  const kode = (hasil: ReturnType<typeof useGarduJatuhTempo>) => hasil.data?.gardu.map(({ kodeGardu }) => kodeGardu);
  const pertama = renderHook(() => useGarduJatuhTempo(), { wrapper });
  await advanceUntil(() => pertama.result.current.terjawab);
  expect(pertama.result.current.data).toMatchObject({
    ambangBulan: 4,
    gardu: [{ kodeGardu: 'LWK0001', latitude: -3.9 }],
  });
  pertama.unmount();

  sinyal(false);
  testQueryClient.clear();
  const { result } = renderHook(() => useGarduJatuhTempo(), { wrapper });
  await advanceUntil(() => result.current.terjawab);
  expect(kode(result.current)).toEqual(['LWK0001']);

  // The copy counts as old, so the server is asked as soon as it can be.
  jawab({ gardu: [{ ...GARDU, kodeGardu: 'LWK0002' }] });
  sinyal(true);
  await advanceUntil(() => kode(result.current)?.[0] === 'LWK0002');

  jawab({ message: 'Sedang perawatan' });
  await result.current.muatUlang();
  await advance(10);
  expect(kode(result.current)).toEqual(['LWK0002']);

  gagal(404, { error: 'tidak ada' });
  await result.current.muatUlang();
  await advanceUntil(() => result.current.data === null);
  expect(await keyValueStore.get('dorirur.fokus.gardu-jatuh-tempo.u1')).toContain('LWK0002');
});

test('without a signal nobody is sent to the substations of a unit that they have left', async () => {
  jawab({ gardu: [GARDU] });
  const buka = () => renderHook(() => useGarduJatuhTempo(), { wrapper });
  const pertama = buka();
  await advanceUntil(() => pertama.result.current.terjawab);
  pertama.unmount();
  sinyal(false);
  testQueryClient.clear();

  signIn({ id: 'u1', role: 'INSPEKSI', ulp: 'Pantai' });
  const pindah = buka();
  await advance(100);
  expect(pindah.result.current.data).toBeUndefined();
  pindah.unmount();

  signIn({ id: 'u1', role: 'INSPEKSI' });
  const kembali = buka();
  await advanceUntil(() => kembali.result.current.terjawab);
  expect(kembali.result.current.data?.gardu).toHaveLength(1);
});

test.each([null, { message: 'Sedang perawatan' }])(
  'the answer %j leaves the open findings on the phone alone',
  async (jawaban) => {
    signIn({ id: 'u1', role: 'HAR_ROW' });
    const kunci = 'dorirur.fokus.temuan-open.u1';
    const rows = [{ id: 't1', klasifikasi: 'VEGETASI', createdAt: '2026-01-01' }];
    await keyValueStore.set(kunci, JSON.stringify({ at: Date.now(), rows }));
    jawab(jawaban);
    sinyal(true);
    const { result } = renderHook(useTemuanOpenFokus, { wrapper });
    await advanceUntil(() => get.mock.calls.length > 0);
    await advance(100);
    expect(result.current.data).toMatchObject([{ id: 't1' }]);
    expect(await keyValueStore.get(kunci)).toContain('t1');
  },
);

test('open findings of more than three days ago are not shown, and a role that mends nothing asks for none', async () => {
  const rows = [{ id: 't1', klasifikasi: ' vegetasi ', createdAt: '2026-01-01' }];
  const simpan = (at: number) =>
    keyValueStore.set('dorirur.fokus.temuan-open.u1', JSON.stringify({ at: Date.now() - at, rows }));
  signIn({ id: 'u1', role: 'HAR_ROW' });
  sinyal(false);
  await simpan(259_200_001);
  const basi = renderHook(useTemuanOpenFokus, { wrapper });
  await advance(100);
  expect(basi.result.current.terjawab).toBe(false);
  basi.unmount();
  await simpan(259_200_000);
  const { result } = renderHook(useTemuanOpenFokus, { wrapper });
  await advanceUntil(() => result.current.terjawab);
  expect(result.current.data).toMatchObject([{ id: 't1', klasifikasi: 'VEGETASI' }]);

  act(() => signIn({ id: 'u1', role: 'KOORDINATOR' }));
  sinyal(true);
  await advance(100);
  expect(result.current).toMatchObject({ data: [], terjawab: true });
  expect(get).not.toHaveBeenCalled();
});

test('an open finding that was reported on isn’t offered again without a signal, and the list gets no younger', async () => {
  signIn({ id: 'u1', role: 'HAR_ROW' });
  sinyal(false);
  const rows = ['t1', 't2'].map((id) => ({ id, klasifikasi: 'VEGETASI', createdAt: '2026-01-01' }));
  const kunci = 'dorirur.fokus.temuan-open.u1';
  const at = Date.now() - 1000;
  await keyValueStore.set(kunci, JSON.stringify({ at, rows }));
  const { result } = renderHook(useTemuanOpenFokus, { wrapper });
  await advanceUntil(() => result.current.data.length === 2);

  await act(() => lepasTemuanOpen('t1', testQueryClient));
  await advanceUntil(() => result.current.data.length === 1);
  expect(result.current.data).toMatchObject([{ id: 't2' }]);
  expect(JSON.parse((await keyValueStore.get(kunci))!)).toEqual({ at, rows: [rows[1]] });
});

test('the recap tells why it has nothing, and keeps what it has without a signal', async () => {
  sinyal(false);
  const { result } = renderHook(() => useRekapHariIni('2026-01-05'), { wrapper });
  expect(result.current.keadaan).toBe('offline');

  gagal(500, null);
  sinyal(true);
  await advanceUntil(() => result.current.keadaan === 'galat');
  for (const keliru of [() => gagal(404, '<html>'), () => jawab({ message: 'Sedang perawatan' })]) {
    keliru();
    await result.current.muatUlang();
    await advance(10);
    expect(result.current.keadaan).toBe('galat');
  }

  jawab({ items: [{ modul: 'temuan', id: 't1', foto: { grup: 'lain' } }, { modul: 'temuan' }] });
  await result.current.muatUlang();
  await advanceUntil(() => result.current.keadaan === 'siap');
  sinyal(false);
  await advance(10);
  expect(result.current).toMatchObject({ keadaan: 'siap', data: [{ label: 'temuan', foto: null }] });
});

test('after a delivery the substations to measure are read once more when the server has worked out the loads', async () => {
  jawab({ gardu: [] });
  const { result } = renderHook(() => useGarduPerluUkur(true), { wrapper });
  await advanceUntil(() => result.current.terjawab);
  const terkirim = () => emitRecordChanged({ resourceType: 'eksekusi_row', resourceId: 'l1', where: 'server' });
  terkirim();
  await advance(20_000);
  terkirim();
  await advance(34_000);
  expect(get).toHaveBeenCalledTimes(1);
  await advance(1000);
  expect(get).toHaveBeenCalledTimes(2);
});

test('the user’s unsent findings are the drafts and the creates that the server has not taken', async () => {
  const data = { latitude: '-3.9', longitude: '', gardu: { kode: 'LWK0001' } };
  await formDraft.save('temuan', 'u1', { title: '', data });
  const snapshot = (isi: object) => JSON.stringify(isi);
  const buat = (resource_id: string, status: string, lain: object = {}) =>
    queueMutation('u1', { resource_id, status, type: 'temuan.create', ...lain });
  await buat('a', 'pending', {
    optimistic_snapshot: snapshot({
      klasifikasi: 'NON_VEGETASI',
      penyulang: 'Anggrek',
      latitude: -3.9,
      longitude: 122,
    }),
  });
  await buat('b', 'suspect', { optimistic_snapshot: '{rusak' });
  await buat('c', 'sync_scheduled');
  await queueMutation('u1', { resource_id: 'd', type: 'temuan.edit', status: 'pending' });
  await buat('e', 'failed_permanent', { optimistic_snapshot: snapshot({ kodeGardu: 'LWK0002' }) });
  expect(await bacaTemuanPerluTindakan('u1')).toMatchObject([
    { judul: 'Tanpa judul', keadaan: 'draf', lat: -3.9, lng: null, kodeGardu: 'LWK0001' },
    { id: 'a', judul: 'non vegetasi · Anggrek', keadaan: 'antre', penyulang: 'Anggrek', lng: 122 },
    { id: 'b', judul: 'Temuan baru', keadaan: 'gagal', lat: null },
    { judul: 'Gardu LWK0002', keadaan: 'gagal' },
  ]);
});

test('answers of any shape are read, and their figures are put right', () => {
  const abaikan = () => {};
  const foto = { grup: 'sesudah', diperbarui: 'v1' };
  survivesSpoiltAnswers(
    { tim: { label: 'A' }, items: [{ modul: 'temuan', id: 'x', foto }] },
    normalisasiRekap,
    abaikan,
  );
  survivesSpoiltAnswers(
    { temuan: [{ id: 'x', klasifikasi: 'VEGETASI', createdAt: 'a', items: [{ jumlah: 1 }] }] },
    normalisasiTemuanOpen,
    abaikan,
  );
  const ukur = (bebanPersen: unknown, ambangBulan: unknown = 0) =>
    normalisasiGarduPerluUkur({
      ambangBulan,
      gardu: [{ id: 'g', kodeGardu: 'G', bebanPersen, siangTerakhir: '2025-03-07T10:00:00Z', malamTerakhir: 'Maret' }],
    })!;
  expect([79.5, '81', 0, -5].map((beban) => ukur(beban).gardu[0]!.bebanPersen)).toEqual([80, 81, 0, null]);
  expect([0, -1, ' ', undefined, '4'].map((ambang) => ukur(1, ambang).ambangBulan)).toEqual([6, 6, 6, 6, 4]);
  expect(ukur(1).gardu[0]).toMatchObject({ siangTerakhir: '2025-03-07', malamTerakhir: null });
});
