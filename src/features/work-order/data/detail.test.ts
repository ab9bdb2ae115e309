import { QueryClientProvider } from '@tanstack/react-query';
import { act, renderHook, waitFor } from '@testing-library/react-native';
import { createElement, type PropsWithChildren } from 'react';

import { getDb } from '@/shared/db/sqlite';
import { runLaporanAction } from '@/shared/laporan/aksi';
import { bacaSalinan, buangSalinan, cacheDetail } from '@/shared/offline/offline-cache';
import { writeCache } from '@/shared/offline/write-cache';
import { setSinyal } from '@/testing/laporan';
import { queueMutation } from '@/testing/outbox-rows';
import { emptyPhone } from '@/testing/phone';
import { testQueryClient } from '@/testing/query-client';
import { withStandIn } from '@/testing/stand-in';

import { aksiLanjutanWo } from '../aturan';
import { teksTanpaLaporan } from '../tanpa-laporan';
import { useWorkOrderDetail } from './detail';
import { catatDilaporkan } from './dilaporkan';
import { KIND_CACHE_WO } from './kunci';

Object.assign(globalThis, { IS_REACT_NATIVE_TEST_ENVIRONMENT: true });
const standIn = withStandIn({ data: 'demo', shared: true, jumlahLaporan: 10, jumlahGardu: 60 });

// The phone is emptied first, because a copy left by an earlier test could answer an offline read.
// A test that turns the signal off relies on this to have it back for the next.
beforeEach(async () => {
  await emptyPhone();
  standIn.signIn('indra');
  setSinyal(true);
});

const wrapper = ({ children }: PropsWithChildren) =>
  createElement(QueryClientProvider, { client: testQueryClient }, children);

/** Opens a screen that uses the hook, and closes it once the hook answers this. */
async function sampai(hook: () => object, seharusnya: object): Promise<void> {
  // Each call mounts the hook anew, so a later step reads again under the signal and the copies of
  // that moment. Only the fields named in `seharusnya` are compared.
  const { result, unmount } = renderHook(hook, { wrapper });
  await waitFor(() => expect(result.current).toMatchObject(seharusnya));
  unmount();
}

/**
 * It polls, because the hook doesn't wait for its copies to be removed before it answers. A single
 * read could come too early.
 */
const adaSalinan = (kind: string, id: string, ada: boolean) =>
  waitFor(async () => expect((await bacaSalinan(kind, id)) !== null).toBe(ada));

test('a work order is read from the server, then from the phone, and leaves the phone once the server has dropped it', async () => {
  const { id, kode } = [...standIn.server.state.workOrder.values()][0]!;
  const useDetail = () => useWorkOrderDetail(id);
  await sampai(useDetail, { sumber: 'server', data: { kode } });
  await adaSalinan(KIND_CACHE_WO, id, true);

  setSinyal(false);
  await sampai(useDetail, { sumber: 'cache', data: { kode } });
  // With the detail copy gone, only a row from a list can still answer, hence the source
  // 'cache-daftar' in the next step.
  await buangSalinan(KIND_CACHE_WO, id);
  await sampai(useDetail, { sumber: 'cache-daftar', data: { kode } });

  setSinyal(true);
  standIn.server.state.workOrder.delete(id);
  await sampai(useDetail, { sumber: 'tidak-ada', data: null, tidakTersediaLagi: true });
  await adaSalinan(`${KIND_CACHE_WO}#list`, id, false);
  // Going offline once more shows that nothing on the phone brings the dropped work order back,
  // neither a detail copy nor a list row.
  setSinyal(false);
  await sampai(useDetail, { offlineTanpaSalinan: true });
});

test('without a signal a work order has the status that its task box has told since its copy was made', async () => {
  const { id: userId } = standIn.signIn('indra');
  const detail = {
    id: 'a',
    kode: 'WO-1',
    status: 'DELEGASI',
    catatan: 'cek PHB',
    updatedAt: '2026-01-02T08:00:00+08:00',
  };
  // The two times are in different zones: 08:00+08:00 is 00:00Z, so the task box at 00:30Z is 30
  // minutes newer, although its text sorts earlier. Compared as text, the copy would keep
  // DELEGASI.
  const tugas = { sumber: 'WO', id: 'a', statusAsli: 'PENDING', diperbarui: '2026-01-02T00:30:00Z' };
  const salinan = [
    { kind: KIND_CACHE_WO, resourceId: 'a', data: detail },
    { kind: 'kotak_tugas#list', resourceId: 'WO:a', data: tugas },
  ];
  await writeCache(getDb(), userId, salinan, Date.now());
  setSinyal(false);
  // The status comes from the task box and the note from the detail copy, since a newer list row
  // replaces only the status fields and the time.
  await sampai(() => useWorkOrderDetail('a'), { sumber: 'cache', data: { status: 'PENDING', catatan: 'cek PHB' } });
});

test('who withdraws a report without a signal can go on with it from its work order', async () => {
  const { id: userId } = standIn.signIn('indra');
  const laporan = [{ id: 'l1', idLaporan: 'LP-1', status: 'PENDING' }];
  const wo = { id: 'b', kode: 'WO-2', modul: 'pemeliharaan_gardu', asetGarduId: 'g', status: 'PENDING', laporan };
  const salinan = [
    { kind: KIND_CACHE_WO, resourceId: 'b', data: wo },
    { kind: 'pemeliharaan_gardu', resourceId: 'l1', data: { laporan: { id: 'l1', workOrderId: 'b' } } },
  ];
  await writeCache(getDb(), userId, salinan, Date.now());
  setSinyal(false);
  // The copy of the work order still lists the report as PENDING. The hook has to lay the
  // withdrawal over it, or the follow-up would not offer to continue 'l1'.
  await runLaporanAction({ modul: 'pemeliharaan_gardu', laporanId: 'l1', action: 'withdraw', from: 'PENDING' });
  const useLanjutan = () => {
    const { data } = useWorkOrderDetail('b');
    return { lanjutan: data && aksiLanjutanWo(data, 'HAR_KONSTRUKSI') };
  };
  await sampai(useLanjutan, { lanjutan: { jenis: 'lanjutkan', laporanId: 'l1' } });
});

test.each([
  ['DELEGASI', 'pemeliharaan_gardu', 'Laporan sudah masuk. Rinciannya tampil setelah data diperbarui.'],
  ['CANCELLED', 'pemeliharaan_gardu', 'Laporan sudah masuk. Rinciannya tampil setelah data diperbarui.'],
  ['CANCELLED', 'eksekusi_row', /dibatalkan.* ada di halaman temuannya/],
] as const)(
  'a %s work order of %s doesn’t say without a signal that a report is missing that has arrived',
  async (status, modul, teks) => {
    const { id: userId } = standIn.signIn('indra');
    const wo = { id: 'c', kode: 'WO-3', modul, temuanId: 't', status, laporan: [] };
    // All times hang on this one: the copy is written at `diterima - 2`, the later download began
    // at `diterima - 1`, and the report arrived at `diterima`. That download therefore can't know
    // of the report, and its empty list must not count as proof that none exists.
    const diterima = Date.now();
    await writeCache(getDb(), userId, [{ kind: KIND_CACHE_WO, resourceId: 'c', data: wo }], diterima - 2);
    const payload = JSON.stringify({ parent: { workOrderId: 'c' } });
    const laporan = { type: `${modul}.create`, resource_type: modul, resource_id: 'l2', payload };
    await queueMutation(userId, { ...laporan, status: 'sync_scheduled', updated_at: diterima });
    await catatDilaporkan(modul, 'l2', testQueryClient);
    // The download of the work order had begun before that.
    await cacheDetail(KIND_CACHE_WO, 'c', wo, { dibaca: diterima - 1 });
    // Without the queue row, what is known of the report can come only from what `catatDilaporkan`
    // has noted.
    await getDb().run('DELETE FROM mutation_queue');
    setSinyal(false);
    const useTeks = () => {
      const { data } = useWorkOrderDetail('c');
      return { teks: data && teksTanpaLaporan(data, 'tidak-ada') };
    };
    await sampai(useTeks, { teks: expect.stringMatching(teks) });
  },
);

test.each([
  ['a gateway’s 404', { status: 404, body: '<title>Not found</title>' }],
  ['an empty answer', { status: 200, body: {} }],
  ['a login page', 'html'],
] as const)('%s takes no work order from an officer in the field', async (_, how) => {
  const { id, kode } = [...standIn.server.state.workOrder.values()][1]!;
  // A good read comes first, so that there is a copy which the bad answer could wrongly remove.
  await sampai(() => useWorkOrderDetail(id), { sumber: 'server' });
  await adaSalinan(KIND_CACHE_WO, id, true);
  // The failure is set for 99 requests, so that a repeated request doesn't get a good answer
  // during the test.
  const pulih = standIn.server.fail({ path: `/api/work-order/${id}`, how, times: 99 });
  const { result, unmount } = renderHook(() => useWorkOrderDetail(id), { wrapper });
  await act(() => result.current.refresh());
  expect(result.current).toMatchObject({ sumber: 'cache', data: { kode }, tidakTersediaLagi: false });
  unmount();
  await adaSalinan(KIND_CACHE_WO, id, true);
  pulih();
});
