import { act, renderHook, waitFor } from '@testing-library/react-native';

import { cekPembaruanSekarang } from '@/features/app-update/versi';
import { pengajuanApi } from '@/features/aset-gardu-request/api';
import { asetJtmApi, asetJtmTulisApi } from '@/features/aset-jtm/api';
import { asetTiangApi } from '@/features/aset-tiang/api';
import { bukuPenyulangApi } from '@/features/buku-penyulang/api';
import { gangguanApi } from '@/features/gangguan/api';
import { useDaftarGangguan } from '@/features/gangguan/data/daftar';
import { fetchHealthIndexGardu, garduApi } from '@/features/gardu/api';
import { useDaftarLaporanGardu } from '@/features/inspeksi-gardu/data/daftar';
import { inspeksiRutinApi, rincianPenyulangApi } from '@/features/inspeksi-rutin/api';
import { useCakupanInspeksi } from '@/features/inspeksi-rutin/data/cakupan';
import { notifikasiApi } from '@/features/notifikasi/api';
import { asetPeralatanApi } from '@/features/peralatan/api';
import { peringkatApi } from '@/features/peringkat/api';
import { profileApi } from '@/features/profile/api';
import { temuanApi } from '@/features/temuan/api';
import { useTemuanList } from '@/features/temuan/data';
import { workOrderApi } from '@/features/work-order/api';
import { apiClient } from '@/shared/api/client';
import { UNKNOWN_ANSWER } from '@/shared/api/http';
import { ambilBahanBagikan } from '@/shared/laporan/bagikan/bahan';
import { masterApi } from '@/shared/master/api';
import { readCachedList } from '@/shared/offline/list-cache';
import { cacheDetail } from '@/shared/offline/offline-cache';
import { rowApi } from '@/testing/laporan';
import { emptyPhone } from '@/testing/phone';
import { testQueryClient } from '@/testing/query-client';
import { Providers } from '@/testing/render';
import { signIn } from '@/testing/sign-in';

const HARI = '2026-03-05';
const PERIODE = { from: '2026-03-01', to: '2026-03-31' };
const TEMUAN = { id: 'a', objek: 'GARDU', tanggalTemuan: HARI };
const GANGGUAN = { id: 'a', status: 'AKTIF', waktuKejadian: `${HARI}T02:00:00Z` };
const INSPEKSI = { id: 'a', tier: 1, tanggalInspeksi: HARI };

const get = jest.spyOn(apiClient, 'get');
const answer = (data: unknown) => get.mockResolvedValue({ status: 200, data });

beforeEach(async () => {
  await emptyPhone();
  signIn('u1');
});

const LISTS = [
  ['temuan', 'temuan', TEMUAN, () => useTemuanList({ limit: 100, ...PERIODE })],
  ['gangguan_penyulang', 'rows', GANGGUAN, () => useDaftarGangguan(PERIODE)],
  ['inspeksi_gardu', 'rows', INSPEKSI, () => useDaftarLaporanGardu(1, PERIODE)],
] as const;

test.each(LISTS)('only a whole list of %s takes copies off the phone', async (kind, name, row, useList) => {
  const isKept = async () => (await readCachedList(kind, 'u1')).some(({ resource_id }) => resource_id === 'a');
  await cacheDetail(kind, 'a', row, { dibaca: Date.now() - 1000 });
  answer({ error: 'Sedang perawatan' });
  const { unmount } = renderHook<unknown, unknown>(useList, { wrapper: Providers });
  for (const list of [
    { 0: row },
    [
      { ...row, id: 'b' },
      { ...row, id: null },
    ],
  ]) {
    answer({ [name]: list });
    await act(() => testQueryClient.refetchQueries());
    expect([list, await isKept()]).toEqual([list, true]);
  }
  answer({ [name]: [] });
  await act(() => testQueryClient.refetchQueries());
  await waitFor(async () => expect(await isKept()).toBe(false));
  unmount();
});

test('a list of reports that has fewer than the server counts takes none off the phone', async () => {
  const isKept = async () => (await readCachedList('eksekusi_row', 'u1')).length > 0;
  await cacheDetail('eksekusi_row', 'a', { id: 'a', tanggal: HARI }, { dibaca: Date.now() - 1000 });
  const empty = { count: 0, limit: 100, offset: 0, laporan: [] };
  answer({ ...empty, total: 1 });
  const { unmount } = renderHook(() => rowApi.useList({ limit: 100, ...PERIODE }), { wrapper: Providers });
  await act(() => testQueryClient.refetchQueries());
  expect(await isKept()).toBe(true);
  answer({ ...empty, total: 0 });
  await act(() => testQueryClient.refetchQueries());
  await waitFor(async () => expect(await isKept()).toBe(false));
  unmount();
});

const PERIODE_BUKU = { dari: HARI, sampai: HARI };
const HALAMAN = { limit: 200, offset: 0 };

const READS: Readonly<Record<string, () => Promise<unknown>>> = {
  ranks: () => peringkatApi.papan({ modul: 'eksekusi_row' }),
  points: () => peringkatApi.laporan({ modul: 'eksekusi_row', userId: 'u1' }),
  feeders: () => bukuPenyulangApi.daftar(PERIODE_BUKU),
  'patrols of a feeder': () => rincianPenyulangApi.rincian({ ...PERIODE_BUKU, penyulang: 'BARU' }),
  'sessions of a feeder': () => rincianPenyulangApi.riwayat({ ...PERIODE_BUKU, penyulang: 'BARU' }),
  poles: () => asetTiangApi.daftar({}, HALAMAN),
  'counts of poles': () => asetTiangApi.ringkasan({}),
  'points of poles': () => asetTiangApi.titik({}),
  'a pole': () => asetTiangApi.detail('t1'),
  equipment: () => asetPeralatanApi.daftar({}, HALAMAN),
  'counts of equipment': () => asetPeralatanApi.ringkasan({}),
  'a piece of equipment': () => asetPeralatanApi.detail('p1'),
  requests: () => pengajuanApi.list('create', {}),
  'a line': () => asetJtmApi.segmen({ penyulangKey: 'BARU', zona: '1', segmen: 'A' }),
  'changes of a line': () => asetJtmApi.riwayat('l1'),
  'poles of a map': () => asetJtmTulisApi.tiangBingkai({ selatan: 0, barat: 0, utara: 1, timur: 1 }),
  'units to write in': () => asetJtmTulisApi.wilayahTulis(),
  'changes of a substation': () => garduApi.getHistory('g1'),
  'a health index': () => fetchHealthIndexGardu('g1'),
  'service crews': () => workOrderApi.opsiSubUlp('KOTA'),
  'categories of outages': () => gangguanApi.kategori(),
  'reports of a finding': () => temuanApi.getLaporanChain('a'),
  'running patrols': () => inspeksiRutinApi.aktifPerTier(),
  'the newest version': () => cekPembaruanSekarang(),
  'what is shared of a report': () => ambilBahanBagikan('temuan', 'a'),
  'the WhatsApp number': () => profileApi.wa.status(),
  'unread notices': () => notifikasiApi.jumlah(),
  'work behind the bell': () => notifikasiApi.tindakan(),
  options: () => masterApi.listDropdown('cuaca'),
  'kinds of findings': () => masterApi.listTemuan(),
  formulas: () => masterApi.listFormulaGardu(),
};

test('a mere message of the server, as during maintenance, is no answer', async () => {
  answer({ message: 'Sedang perawatan' });
  const failure = (read: () => Promise<unknown>) => read().then(() => 'read', String);
  const failures = await Promise.all(Object.entries(READS).map(async ([name, read]) => [name, await failure(read)]));
  expect(failures.filter(([, why]) => !why!.includes(UNKNOWN_ANSWER))).toEqual([]);
});

test('an answer that leaves its lists out says that there is nothing', async () => {
  answer({});
  const { daftarSaya } = inspeksiRutinApi;
  expect(await Promise.all([daftarSaya(), asetJtmApi.riwayat('l1'), notifikasiApi.jumlah()])).toEqual([[], [], 0]);
  expect(await temuanApi.getLaporanChain('a')).toEqual({ row: [], p0: [], jtmr: [] });
});

test('a mere message of the server makes no segment due that was patrolled', async () => {
  answer({ segmen: [{ saluranId: 's1', terakhir: { tanggalInspeksi: HARI } }] });
  const { result, unmount } = renderHook(() => useCakupanInspeksi(1).data, { wrapper: Providers });
  await waitFor(() => expect(result.current).toHaveLength(1));
  answer({ message: 'Sedang perawatan' });
  await act(() => testQueryClient.refetchQueries());
  expect(result.current).toHaveLength(1);
  unmount();
});
