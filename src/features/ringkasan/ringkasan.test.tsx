/*
 * Tests the summaries from the server's answer to the text on the screen. The API client's `get`
 * is replaced by a lookup in `server`, so a test decides by filling that table which requests
 * succeed and which fail. Most screen tests fill it, call `buka` to sign in, render and wait, and
 * then press and read. Others call the readers directly or render a single piece. The table, the
 * query client and the phone's storage are shared by the tests, which is why `beforeEach` resets
 * them.
 */
import { QueryClientProvider } from '@tanstack/react-query';
import { act, fireEvent, renderHook, screen, waitFor } from '@testing-library/react-native';
import { router } from 'expo-router';
import type { PropsWithChildren } from 'react';

import { setNetworkState } from '@/platform/network/index.node';
import { apiClient } from '@/shared/api/client';
import { HttpError, objectAnswer } from '@/shared/api/http';
import { initNetListener } from '@/shared/network/net';
import { layOutHeader } from '@/testing/layout';
import { emptyPhone } from '@/testing/phone';
import { testQueryClient } from '@/testing/query-client';
import { renderPiece } from '@/testing/render';
import { signIn } from '@/testing/sign-in';
import { survivesSpoiltAnswers } from '@/testing/spoil';

import { ringkasGangguan } from './aturan/gangguan';
import { MODUL_PEMELIHARAAN } from './aturan/modul';
import { susunPerhatian } from './aturan/perhatian';
import { RincianTemuan } from './bagian/pimpinan/RincianTemuan';
import { TabIkhtisar } from './bagian/pimpinan/TabIkhtisar';
import { TabPemeliharaan } from './bagian/TabPemeliharaan';
import { bacaSalinanRingkasan, ringkasSalinan } from './data/pimpinan';
import { useCakupanInspeksi } from './data/pribadi';
import { RingkasanScreen } from './layar/RingkasanScreen';
import {
  bacaDaftarUlp,
  bacaRingkasanModul,
  bacaRingkasanTemuan,
  bacaRingkasanTugas,
  bacaTugasMenunggu,
} from './rekaman';

const TAHUN_INI = { key: 'TAHUN_INI' } as const;
/**
 * Open are 12 + 1 + 0 = 13, of which 12 aren't given out: 92%. The texts expected below rest on
 * these numbers.
 */
const HITUNGAN = { belum: 12, ditugaskan: 1, menunggu: 0, selesai: 2 };
/**
 * 20 findings less 2 cancelled leave 18, and 2 of 18 closed are 11,1%. `kecepatan` has no `kerja`
 * and no `setuju`, which the reader must bear.
 */
const TEMUAN = {
  status: { total: 20, batal: 2, ...HITUNGAN },
  perUlp: [{ ulpKey: 'K', ulp: 'KOTA', umurRata: 4.4, ...HITUNGAN }],
  perPenyulang: [
    { ulpKey: 'K', ulp: 'KOTA', penyulang: 'MELATI', terbuka: 13, umurTengah: 91, lat: 1, lng: 2, ...HITUNGAN },
  ],
  umur: { lt7: 1, d7_30: 2, d31_90: 3, gt90: 4 },
  tren: [{ bulan: '2026-01', masuk: 3, selesai: 1 }],
  kecepatan: { tugas: { median: 3.14, n: 10 } },
  perPeran: [{ peran: 'LAINNYA', ditugaskan: 1, menunggu: 2, selesai: 3 }],
};
/**
 * One answer for two readers: `bacaRingkasanTugas` takes `ringkasan`, `bacaTugasMenunggu` takes
 * `rows`.
 */
const KOTAK = {
  ringkasan: { total: 9, terlambat: 2, statusTampil: { MENUNGGU_PERSETUJUAN: 3, DITUGASKAN: 4 } },
  rows: [{ statusSejak: '2026-01-01T00:00:00Z', diperbarui: '', ulp: 'KOTA', penyulang: 'MELATI' }],
};
const MODUL = { total: 12, byStatus: { PENDING: 3 }, byUlp: [{ key: 'K', count: 3 }] };
const WILAYAH = { wilayah: { ulp: ['K', 'B'].map((key) => ({ key, label: `ULP ${key}` })) } };

test('a mere message of the server is no module without reports', () => {
  // The message is an object, but has neither `total` nor `byStatus`. Read as zeros, it would look
  // like a period without reports.
  expect(() => bacaRingkasanModul({ message: 'Sedang perawatan' })).toThrow('tidak memberi jawaban');
});

test('no spoilt answer takes a summary down', () => {
  // What was read is rendered too, since a value that passes the reader can still break a
  // component.
  survivesSpoiltAnswers(TEMUAN, bacaRingkasanTemuan, (temuan) => {
    renderPiece(<RincianTemuan temuan={temuan} onBuka={() => {}} />).unmount();
  });
  survivesSpoiltAnswers(MODUL, bacaRingkasanModul, (data) => {
    renderPiece(
      <TabPemeliharaan modul={[{ ...MODUL_PEMELIHARAAN[0]!, data }]} periode={TAHUN_INI} ulp={[]} />,
    ).unmount();
  });
  const temuan = bacaRingkasanTemuan(TEMUAN);
  const lain = { temuan, gangguan: null, modul: [] };
  // Both readers take the same box, so it is only checked to be an object here and read inside. It
  // has no `wilayah`, so the list of units is null as well.
  survivesSpoiltAnswers(KOTAK, objectAnswer, (kotak) => {
    const [tugas, menunggu] = [bacaRingkasanTugas(kotak), bacaTugasMenunggu(kotak)];
    susunPerhatian({ ...lain, tugas, menunggu, daftarUlp: bacaDaftarUlp(kotak) }, 0);
  });
});

/** What the server says to each path. One without an entry can't be reached. */
const server: Record<string, unknown> = {};
/**
 * The paths of outages and maintenance modules are left out on purpose, so those parts fail while
 * the findings load.
 */
const jawabLeader = {
  '/api/ringkasan/temuan': TEMUAN,
  '/api/temuan/summary': WILAYAH,
  '/api/kotak-tugas': KOTAK,
};

async function buka(role: Parameters<typeof signIn>[0]): Promise<void> {
  // Before rendering, because the screen chooses by the role of the signed-in user.
  signIn(role);
  renderPiece(<RingkasanScreen />);
  layOutHeader();
  // A failed request ends the wait too, so tests can go on to look for error texts.
  await waitFor(() => expect(testQueryClient.isFetching()).toBe(0));
}

beforeEach(async () => {
  // Query keys repeat from test to test, so a stored copy or a cached answer would be shown in
  // place of the new one.
  await emptyPhone();
  testQueryClient.clear();
  initNetListener();
  // The personal queries are enabled only with a connection, and one test below switches it off.
  setNetworkState({ isConnected: true });
  // Emptied in place, since the constant is what the mock reads.
  for (const path of Object.keys(server)) delete server[path];
  // Looked up at the time of the request, so a test can add or remove an answer between two
  // presses.
  jest.spyOn(apiClient, 'get').mockImplementation((path) => {
    const data = server[path];
    const putus = new HttpError('putus', { method: 'GET', path, headers: new Headers() });
    // An empty list inside an object is still an answer, as the object itself is truthy.
    return data ? (Promise.resolve({ data }) as never) : Promise.reject(putus);
  });
});

test('leaders see what there is, and which parts are missing', async () => {
  Object.assign(server, jawabLeader);
  await buka({ role: 'TL_UP3' });
  // `ambilRingkasan` turns the failure of these parts into null instead of failing as a whole.
  expect(await screen.findByText('Sebagian data gagal dimuat: Pemeliharaan, Gangguan.')).toBeTruthy();
  // 2 of 20 − 2 = 18 are closed, and 12 + 1 + 0 = 13 are open.
  expect(screen.getByText('Temuan 11,1% terselesaikan (2 dari 18), 13 masih terbuka.')).toBeTruthy();
  // The summary begins with this year.
  expect(screen.getByText(/^Temuan dari sebelum 1 Jan \d{4} tidak dihitung/)).toBeTruthy();
  // No module has answered, so there is no sentence about maintenance and no 0.
  expect(screen.queryByText(/^Pemeliharaan .* laporan/)).toBeNull();
  // Replaced, so that the press is recorded without leaving the screen.
  const navigate = jest.spyOn(router, 'navigate').mockReturnValue();
  fireEvent.press(screen.getByRole('button', { name: /^Kritis: Melati: 92% temuan belum ditugaskan/ }));
  expect(navigate).toHaveBeenCalledWith('/temuan');
});

test('the findings on one kind of object can be asked for again', async () => {
  Object.assign(server, jawabLeader);
  await buka({ role: 'TL_UP3' });
  fireEvent.press(screen.getByRole('tab', { name: 'Temuan & WO' }));
  // The findings on all objects are loaded by now. Only the separate query of `useTemuanObjek`,
  // which starts with the next press, meets the gap.
  delete server['/api/ringkasan/temuan'];
  fireEvent.press(screen.getByText('JTM/R'));
  const cobaLagi = await screen.findByText('Coba lagi');
  expect(screen.getByText('Rincian ini butuh koneksi internet.')).toBeTruthy();
  // The answer must be back before the press, which sends the request at once.
  Object.assign(server, jawabLeader);
  fireEvent.press(cobaLagi);
  expect(await screen.findByText('Status temuan')).toBeTruthy();
});

test.each([
  ['JTM/R', '/temuan'],
  ['Gardu', '/temuan?objek=GARDU'],
])('a feeder among the findings on %s opens the list that has them', async (objek, alamat) => {
  // Both kinds of object get the same findings from the server, so the address can differ only by
  // the tab that was pressed.
  Object.assign(server, jawabLeader);
  await buka({ role: 'TL_UP3' });
  fireEvent.press(screen.getByRole('tab', { name: 'Temuan & WO' }));
  fireEvent.press(screen.getByText(objek));
  const navigate = jest.spyOn(router, 'navigate').mockReturnValue();
  fireEvent.press(await screen.findByText('Melati'));
  expect(navigate).toHaveBeenCalledWith(alamat);
});

test.each([
  ['within work in progress', { DIKERJAKAN: 9 }, false],
  ['apart', { DIKERJAKAN: 7, DIKEMBALIKAN: 2 }, true],
])(
  'a leader reads how many work orders are returned only if the server counts them: %s',
  async (_, statusTampil, ada) => {
    // The same nine tasks, counted as 9 or as 7 + 2. `semuaJumlah` keeps just the names that were
    // sent, so a count left out can be told from 0.
    Object.assign(server, jawabLeader, { '/api/kotak-tugas': { ringkasan: { total: 9, statusTampil } } });
    await buka({ role: 'TL_UP3' });
    fireEvent.press(screen.getByRole('tab', { name: 'Temuan & WO' }));
    expect(screen.getByText('Dikerjakan')).toBeTruthy();
    expect(screen.queryByText('Dikembalikan') !== null).toBe(ada);
  },
);

test('findings without their counts are a failed load, which is not kept', async () => {
  // Without `status` the reader throws, and the findings are the one request whose failure
  // `ambilRingkasan` doesn't catch.
  Object.assign(server, jawabLeader, { '/api/ringkasan/temuan': { perUlp: [] } });
  await buka({ role: 'TL_UP3' });
  expect(await screen.findByText('Ringkasan belum bisa dimuat')).toBeTruthy();
  // The server has answered, so it isn't the connection.
  expect(screen.getByText(/^Coba lagi beberapa saat lagi/)).toBeTruthy();
});

test("a leader without a connection is told that it is the connection's fault", async () => {
  // The table is empty, so each request is rejected. The phone itself still counts as connected:
  // the text follows from the failed request.
  await buka({ role: 'TL_UP3' });
  expect(await screen.findByText(/^Periksa koneksi internet/)).toBeTruthy();
});

test('a copy of an older version shows what it has, and one without the findings is none', () => {
  // The stored `/lama` must give way to the module's present address, and `x`, which matches no
  // known module, must drop out.
  const lama = {
    temuan: { status: TEMUAN.status },
    modul: [{ modul: 'row', data: MODUL, rute: '/lama' }, { modul: 'x' }],
  };
  const data = bacaSalinanRingkasan(lama);
  expect(data).toMatchObject({ tugas: null, gangguan: null, modul: [{ rute: '/eksekusi-row', data: { total: 12 } }] });
  renderPiece(<TabIkhtisar data={data} periode={TAHUN_INI} saringan={{}} />);
  expect(screen.getByText('Temuan 11,1% terselesaikan (2 dari 18), 13 masih terbuka.')).toBeTruthy();
  // The findings have no null to fall back on: without `status` the whole copy is refused.
  expect(() => bacaSalinanRingkasan({ ...lama, temuan: {} })).toThrow();
});

test('a copy keeps of an outage what the summary shows, and not its photos', () => {
  const kejadian = {
    id: 'g1',
    status: 'AKTIF',
    ulp: 'KOTA',
    penyulang: 'MELATI',
    waktuKejadian: '2026-03-01T00:00:00Z',
  };
  const gangguan = [{ ...kejadian, kategoriNama: 'Pohon', fotoEvidenUrls: ['/foto/1.jpg'] }];
  const data = bacaSalinanRingkasan({ temuan: TEMUAN, gangguan });
  // Written as text and read back, as a stored copy is. The shortened outage must still pass
  // `bacaBarisServer` and keep the category by which causes are counted.
  const salinan = JSON.stringify(ringkasSalinan(data));
  expect(salinan).not.toContain('foto');
  const lagi = bacaSalinanRingkasan(JSON.parse(salinan));
  expect(ringkasGangguan(lagi.gangguan!, 'KOTA').perSebab).toEqual([{ label: 'Pohon', n: 1 }]);
});

test('a crew can load a part again that has failed', async () => {
  // The task box answers without its figures and the other paths fail, so the tiles show a dash,
  // not 0.
  Object.assign(server, { '/api/kotak-tugas': { rows: [] } });
  await buka({ role: 'HAR_ROW', ulp: 'ULP Kota' });
  expect(screen.getByText('Kerja saya · Har ROW · ULP Kota')).toBeTruthy();
  expect(screen.getAllByText('—').length).toBeGreaterThan(2);
  fireEvent.press(screen.getByRole('tab', { name: 'Rencana tim' }));
  server['/api/rencana-kerja'] = { rencana: [] };
  fireEvent.press(screen.getByText('Coba lagi'));
  expect(await screen.findByText('Belum ada rencana kerja tim untuk 7 hari ke depan.')).toBeTruthy();
});

test('an inspector reads no coverage before segments and patrols are both there', async () => {
  const temuan = { id: 't1', idLaporan: 'T-1', status: 'OPEN', createdBy: 'u1', tanggalTemuan: '2020-01-01' };
  // One segment is known, but the patrols' answer is a mere message. Coverage needs both, so it
  // stays a dash instead of becoming 0%.
  Object.assign(server, {
    '/api/aset-jaringan/lines': { lines: [{ id: 'a' }] },
    '/api/inspeksi-rutin/cakupan': { message: 'Sedang perawatan' },
    '/api/temuan': { temuan: [temuan, { ...temuan, id: 't2', createdBy: 'u2' }] },
  });
  await buka({ id: 'u1', role: 'INSPEKSI', ulp: 'ALL' });
  expect(screen.getByRole('button', { name: 'Cakupan segmen: —' })).toBeTruthy();
  expect(screen.getByText('Bagian ini belum bisa dimuat.')).toBeTruthy();
  // Two findings arrive, but `t2` was made by `u2`, so the count for `u1` is 1.
  fireEvent.press(screen.getByRole('button', { name: 'Belum ditindaklanjuti: 1' }));
  expect(screen.getByText('Masih terbuka')).toBeTruthy();
});

test('figures of the year outlive midnight without a signal, but not the year', async () => {
  server['/api/inspeksi-rutin/cakupan'] = { segmen: [] };
  // The hook is rendered without a screen, so it needs its own provider, with the client that
  // `beforeEach` clears.
  const wrapper = ({ children }: PropsWithChildren) => (
    <QueryClientProvider client={testQueryClient}>{children}</QueryClientProvider>
  );
  const initialProps = { from: '2026-01-01', to: '2026-12-30' };
  const { result, rerender } = renderHook(useCakupanInspeksi, { wrapper, initialProps });
  await waitFor(() => expect(result.current.data).toEqual([]));
  act(() => setNetworkState({ isConnected: false }));
  // A new end date makes a new query key, which isn't fetched offline. The old key still holds the
  // start 2026-01-01, so `selamaAwalnya` lets its data stand in.
  rerender({ from: '2026-01-01', to: '2026-12-31' });
  expect(result.current.data).toEqual([]);
  // The earlier key doesn't hold the start 2027-01-01, so last year's figures aren't shown as the
  // new year's.
  rerender({ from: '2027-01-01', to: '2027-01-01' });
  expect(result.current.data).toBeUndefined();
});
