import { QueryClientProvider } from '@tanstack/react-query';
import { act, renderHook, waitFor } from '@testing-library/react-native';
import { createElement, type PropsWithChildren } from 'react';

import type { Periode } from '@/components/daftar/use-periode';
import { useDaftarLaporan } from '@/components/laporan/daftar/use-daftar-laporan';
import { RESOURCE_GANGGUAN, TIPE_MUTASI_GANGGUAN } from '@/features/gangguan/aturan/dasar';
import { useDaftarGangguan } from '@/features/gangguan/data/daftar';
import { useDaftarLaporanGardu } from '@/features/inspeksi-gardu/data/daftar';
import { RESOURCE_LAPORAN_GARDU, TIPE_MUTASI_LAPORAN_GARDU } from '@/features/inspeksi-gardu/rekaman';
import { useDaftarTemuan } from '@/features/temuan/use-daftar';
import { apiClient } from '@/shared/api/client';
import { getDb } from '@/shared/db/sqlite';
import { editLaporan } from '@/shared/laporan/edit';
import { enqueueMutation } from '@/shared/mutation-queue/queue/enqueue';
import { cacheDetail } from '@/shared/offline/offline-cache';
import { advance, stopClock } from '@/testing/clock';
import { rowApi, setSinyal } from '@/testing/laporan';
import { emptyPhone } from '@/testing/phone';
import { testQueryClient } from '@/testing/query-client';
import { signIn } from '@/testing/sign-in';

Object.assign(globalThis, { IS_REACT_NATIVE_TEST_ENVIRONMENT: true });
const wrapper = ({ children }: PropsWithChildren) =>
  createElement(QueryClientProvider, { client: testQueryClient }, children);

const JANUARI = { from: '2026-01-01', to: '2026-01-31' };
const FEBRUARI = { from: '2026-02-01', to: '2026-02-28' };
const [LAMA, BARU] = ['2026-01-31', '2026-02-01'];
const jam = (hari: string) => `${hari}T03:00:00.000Z`;

const KASUS = [
  {
    nama: 'a report',
    kind: 'eksekusi_row',
    rekaman: (hari: string) => ({
      idLaporan: 'ROW-1',
      tanggal: hari,
      status: 'DRAFT',
      createdAt: jam(LAMA),
      updatedAt: jam(LAMA),
    }),
    jawaban: (rows: object[]) => ({ total: rows.length, count: rows.length, limit: 9, offset: 0, laporan: rows }),
    pindah: () => editLaporan({ modul: 'eksekusi_row', laporanId: 'a', changes: { tanggal: BARU }, noWait: true }),
    usePakai: (rentang: typeof JANUARI) => useDaftarLaporan('eksekusi_row', rowApi, { rentang } as Periode).rows,
  },
  {
    nama: 'an outage',
    kind: RESOURCE_GANGGUAN,
    rekaman: (hari: string) => ({ waktuKejadian: jam(hari), status: 'AKTIF' }),
    jawaban: (rows: object[]) => ({ rows }),
    pindah: () =>
      enqueueMutation({
        type: TIPE_MUTASI_GANGGUAN.ubah,
        resourceType: RESOURCE_GANGGUAN,
        resourceId: 'a',
        payload: { gangguanId: 'a', perubahan: { waktuKejadian: jam(BARU) } },
      }),
    usePakai: (rentang: typeof JANUARI) => useDaftarGangguan(rentang).rows,
  },
  {
    nama: 'an inspection',
    kind: RESOURCE_LAPORAN_GARDU,
    rekaman: (hari: string) => ({
      tanggalInspeksi: hari,
      tier: 1,
      idLaporan: 'INS-1',
      status: 'SELESAI',
    }),
    jawaban: (rows: object[]) => ({ rows, total: rows.length }),
    pindah: () =>
      enqueueMutation({
        type: TIPE_MUTASI_LAPORAN_GARDU.koreksi,
        resourceType: RESOURCE_LAPORAN_GARDU,
        resourceId: 'a',
        payload: { id: 'a', tanggalInspeksi: BARU },
      }),
    usePakai: (rentang: typeof JANUARI) => useDaftarLaporanGardu(1, rentang).rows,
  },
];

beforeEach(async () => {
  await emptyPhone();
  testQueryClient.clear();
  signIn('u1');
});
afterEach(() => jest.restoreAllMocks());

test.each(KASUS)('$nama whose date moves to another month is in exactly one month, all the time', async (kasus) => {
  const { kind, rekaman, jawaban, pindah, usePakai } = kasus;
  let hariServer = LAMA;
  jest.spyOn(apiClient, 'get').mockImplementation((_path, opsi) => {
    const { from, dari } = (opsi?.params ?? {}) as { from?: string; dari?: string };
    const cocok = (from ?? dari)?.slice(0, 7) === hariServer.slice(0, 7);
    return Promise.resolve({ status: 200, data: jawaban(cocok ? [{ id: 'a', ...rekaman(hariServer) }] : []) });
  });
  async function tampil(seharusnya: boolean[]): Promise<void> {
    const isi = [JANUARI, FEBRUARI].map((rentang) => renderHook(() => usePakai(rentang), { wrapper }));
    await act(() => new Promise((resolve) => setTimeout(resolve, 150)));
    await waitFor(() => expect(isi.map(({ result }) => result.current.length === 1)).toEqual(seharusnya));
    isi.forEach(({ unmount }) => unmount());
  }

  await tampil([true, false]);
  await cacheDetail(kind, 'a', { id: 'a', ...rekaman(LAMA) });
  setSinyal(false);
  await pindah();
  await tampil([false, true]);
  testQueryClient.clear();
  await tampil([false, true]);
  setSinyal(true);
  await tampil([false, true]);

  hariServer = BARU;
  await getDb().run("UPDATE mutation_queue SET status = 'sync_scheduled', updated_at = ?", [Date.now()]);
  testQueryClient.clear();
  await tampil([false, true]);
});

const TEMUAN = {
  nama: 'a finding',
  kind: 'temuan',
  rekaman: (hari: string) => ({ objek: 'JARINGAN', status: 'OPEN', tanggalTemuan: hari }),
  jawaban: (rows: object[]) => ({ total: rows.length, count: rows.length, limit: 9, offset: 0, temuan: rows }),
  usePakai: (rentang: typeof JANUARI) => useDaftarTemuan(false, rentang).rows,
};

test.each([...KASUS, TEMUAN])(
  'of the unit that the user had before, only his own work is listed, with and without a signal: $nama',
  async ({ kind, rekaman, jawaban, usePakai }) => {
    signIn({ role: 'TL_ULP', ulp: 'ULP Barat' });
    const kini = { ...rekaman(LAMA), id: 'kini', ulp: 'Barat', createdBy: 'u2' };
    const dulu = { ...rekaman(LAMA), id: 'dulu', ulp: 'Kota', createdBy: 'u2' };
    const sendiri = { ...rekaman(LAMA), id: 'sendiri', ulp: 'Kota', createdBy: 'u1' };
    jest.spyOn(apiClient, 'get').mockResolvedValue({ status: 200, data: jawaban([kini, sendiri]) });
    for (const satu of [kini, dulu, sendiri]) await cacheDetail(kind, satu.id, satu);
    for (const adaSinyal of [true, false]) {
      testQueryClient.clear();
      setSinyal(adaSinyal);
      const { result, unmount } = renderHook(() => usePakai(JANUARI), { wrapper });
      await waitFor(() => expect(result.current).not.toEqual([]));
      expect(result.current.map(({ id }) => id).sort()).toEqual(['kini', 'sendiri']);
      unmount();
    }
    testQueryClient.clear();
  },
);

test.each([...KASUS, TEMUAN])(
  'on a line that never answers, the copies of a period show after some seconds: $nama',
  async ({ kind, rekaman, usePakai }) => {
    jest.spyOn(apiClient, 'get').mockReturnValue(new Promise(() => {}));
    await cacheDetail(kind, 'lama', { id: 'lama', ...rekaman(LAMA) });
    await cacheDetail(kind, 'baru', { id: 'baru', ...rekaman(BARU) });
    stopClock();
    const { result, rerender, unmount } = renderHook((rentang: typeof JANUARI) => usePakai(rentang), {
      wrapper,
      initialProps: JANUARI,
    });
    const setelah = async (ms: number) => {
      await advance(ms);
      await advance(100);
      return result.current.map(({ id }) => id);
    };
    expect([await setelah(3500), await setelah(1000)]).toEqual([[], ['lama']]);
    // The other period may well be answered.
    rerender(FEBRUARI);
    expect([await setelah(3500), await setelah(1000)]).toEqual([[], ['baru']]);
    unmount();
    jest.useRealTimers();
  },
);
