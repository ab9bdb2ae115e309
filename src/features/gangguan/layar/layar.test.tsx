import { act, fireEvent, screen } from '@testing-library/react-native';

import { setAppState } from '@/platform/app-state/index.node';
import { openedPickers } from '@/platform/date-picker/index.node';
import { keyValueStore } from '@/platform/key-value';
import { apiClient } from '@/shared/api/client';
import { useAuth } from '@/shared/auth/store';
import { formDraft } from '@/shared/form/draft';
import { emitFotoUploaded } from '@/shared/foto-queue/acara';
import { markSuccess } from '@/shared/foto-queue/queue/kirim';
import { cacheDetail } from '@/shared/offline/offline-cache';
import { useDialogs } from '@/shared/ui/dialog/dialog';
import { HOUR_MS } from '@/shared/util/durasi';
import { advance, advanceUntil, stopClock, untilDrawn } from '@/testing/clock';
import { antreFoto, antreTerkirim } from '@/testing/foto-rows';
import { setSinyal } from '@/testing/laporan';
import { layOutHeader } from '@/testing/layout';
import { queueMutation } from '@/testing/outbox-rows';
import { emptyPhone } from '@/testing/phone';
import { endInBackground } from '@/testing/put-away';
import { testQueryClient } from '@/testing/query-client';
import { renderPiece, renderScreen } from '@/testing/render';
import { signIn } from '@/testing/sign-in';

import { RESOURCE_GANGGUAN } from '../aturan/dasar';
import { DetailGangguanScreen } from './DetailGangguanScreen';
import { FormGangguanScreen } from './FormGangguanScreen';
import { GangguanScreen } from './GangguanScreen';

/** Before today's noon on the phone, which is the same day in WITA: the list begins with the outages of this year. */
const lalu = (jam: number) => new Date(new Date().setHours(12, 0, 0, 0) - jam * HOUR_MS).toISOString();
const KATEGORI = [
  { id: 'k1', kode: 1, nama: 'Pohon', wajibRincian: true, aktif: true },
  { id: 'k2', kode: 2, nama: 'Layang-layang', wajibRincian: false, aktif: false },
];
const baris = (id: string, isi: object = {}) => ({
  id,
  idLaporan: `GGN-${id}`,
  waktuKejadian: lalu(1),
  up3: 'Lawaro',
  ulp: 'Kota',
  penyulang: 'Anggrek',
  zona: 'Z1',
  kategoriId: 'k1',
  kategoriKode: 1,
  kategoriNama: 'Pohon',
  indikasi: ['OCR IS'],
  arusR: 12.5,
  ...isi,
});

const minta = jest.spyOn(apiClient, 'get');
let rows: object[] = [];

// Once only, since it takes the open replica's file away.
beforeAll(emptyPhone);
afterEach(() => jest.useRealTimers());
beforeEach(() => {
  setSinyal(true);
  signIn({ role: 'TL_ULP' });
  useAuth.setState({ sesiServer: true });
  minta.mockReset().mockImplementation((path) => {
    if (path === '/api/gangguan') return Promise.resolve({ data: { rows, bolehCatat: true } } as never);
    if (path.endsWith('/kategori')) return Promise.resolve({ data: { kategori: KATEGORI } } as never);
    const gangguan = rows.find((row) => path.endsWith(`/${(row as { id: string }).id}`));
    if (gangguan) return Promise.resolve({ data: { gangguan, bolehKelola: true } } as never);
    return Promise.reject(new Error('Network Error'));
  });
});

test('the list shows the outages in figures, and finds those without photos', async () => {
  rows = [
    baris('1', { fotoEvidenUrls: ['/foto/a/pohon-1.jpg'] }),
    baris('2', { waktuKejadian: lalu(2), ulp: 'ULP Utara' }),
    { id: 'tak terbaca' },
    baris('3', { status: 'DIBATALKAN' }),
  ];
  renderPiece(<GangguanScreen />);
  // Nothing has been read yet, so nothing is counted.
  expect(screen.queryByText(/^0 kejadian/)).toBeNull();
  layOutHeader();
  await untilDrawn(() => screen.queryByText('2 kejadian'));
  fireEvent.press(screen.getByRole('button', { name: /^Belum ada eviden: 1/ }));
  expect(screen.getByText('Eviden: Belum ada')).toBeTruthy();
  fireEvent.press(screen.getByRole('tab', { name: 'Eviden' }));
  await untilDrawn(() => screen.queryByText('MUTU EVIDEN'));
  fireEvent.press(screen.getByRole('button', { name: 'Menunggu eviden (tanpa foto): 1' }));
  expect(screen.getAllByText('Menunggu eviden')).toHaveLength(1);
});

test('a chosen category keeps its name on its pill when a colleague has corrected the last outage of it', async () => {
  rows = [baris('1')];
  renderPiece(<GangguanScreen />);
  layOutHeader();
  await untilDrawn(() => screen.queryByText(/1 kejadian/));
  fireEvent.press(screen.getByRole('tab', { name: 'Rekap' }));
  // The first button of that name is the pill, and the next one the outage.
  fireEvent.press(screen.getAllByRole('button', { name: 'Pohon' })[0]!);
  rows = [baris('1', { kategoriId: 'k2', kategoriKode: 2, kategoriNama: 'Layang-layang' })];
  act(() => void testQueryClient.refetchQueries());
  await untilDrawn(() => screen.queryByText('Tidak ada yang cocok'));
  expect(screen.getByRole('button', { name: 'Pohon' })).toHaveTextContent('Pohon0');
});

test('the form says what is missing, and takes the time as WITA', async () => {
  renderScreen(<FormGangguanScreen opening={{ kind: 'new' }} />);
  await advanceUntil(() => screen.queryByText('Pilih kategori'));
  fireEvent.press(screen.getByRole('button', { name: /^Jam kejadian/ }));
  act(() => openedPickers.at(-1)!.pick('00:05'));
  await advanceUntil(() => screen.queryByText('00:05 WITA'));
  fireEvent.press(screen.getByRole('checkbox', { name: 'TANPA INDIKASI' }));
  expect(screen.getByText('Ampere per fasa. Boleh kosong.')).toBeTruthy();
  fireEvent.changeText(screen.getByLabelText('Arus fasa S (Ampere)'), '-3');
  expect(screen.getByText('Fasa S harus angka ≥ 0')).toBeTruthy();
  fireEvent.press(screen.getByText('Simpan Gangguan'));
  expect(JSON.stringify(useDialogs.getState())).toContain('Belum bisa disimpan');
});

test('a form that was left untouched overnight begins at the present time', async () => {
  stopClock(new Date('2026-01-05T17:40:00+08:00'));
  renderScreen(<FormGangguanScreen opening={{ kind: 'new' }} />);
  await advanceUntil(() => screen.queryByText('17:40 WITA'));
  jest.setSystemTime(new Date('2026-01-06T07:15:00+08:00'));
  act(() => setAppState('active'));
  expect(screen.getByText('Selasa, 6 Januari 2026')).toBeTruthy();
  expect(screen.getByText('07:15 WITA')).toBeTruthy();
});

test('an outage that Android has ended half-way keeps its day and what was measured', async () => {
  stopClock(new Date('2026-01-05T17:40:00+08:00'));
  const form = renderScreen(<FormGangguanScreen opening={{ kind: 'new' }} />);
  await advanceUntil(() => screen.queryByText('17:40 WITA'));
  fireEvent.press(screen.getByRole('checkbox', { name: 'OCR IS' }));
  fireEvent.changeText(screen.getByLabelText('Arus fasa S (Ampere)'), '120');
  await endInBackground(form);

  jest.setSystemTime(new Date('2026-01-06T07:15:00+08:00'));
  useDialogs.setState({ waiting: [] });
  renderScreen(<FormGangguanScreen opening={{ kind: 'new' }} />);
  await advanceUntil(() => screen.queryByText(/^Isian dari 5 Jan 2026 · 17:40 belum selesai/));
  fireEvent.press(screen.getByRole('button', { name: 'Lanjutkan' }));
  await advanceUntil(() => screen.queryByText('Isian terakhir di layar ini belum tersimpan.'));
  expect(screen.getByText('Senin, 5 Januari 2026')).toBeTruthy();
  expect(screen.getByText('17:40 WITA')).toBeTruthy();
  expect(screen.getByRole('checkbox', { name: 'OCR IS', checked: true })).toBeTruthy();
  expect(screen.getByLabelText('Arus fasa S (Ampere)').props.value).toBe('120');
});

test('the outage of another feeder isn’t written into the last one, which is unfinished', async () => {
  stopClock();
  useDialogs.setState({ waiting: [] });
  const data = { penyulang: 'Anggrek', indikasi: ['OCR IS'] };
  const id = await formDraft.save('gangguan', 'u1', { title: '', data, savedAt: 0 });
  renderScreen(<FormGangguanScreen opening={{ kind: 'new' }} />);
  await advanceUntil(() => screen.queryByText(/^Isian gangguan penyulang Anggrek dari /));
  fireEvent.press(screen.getByRole('button', { name: 'Mulai baru' }));
  await advanceUntil(() => screen.queryByRole('checkbox', { name: 'OCR IS', checked: false }));
  await formDraft.remove('gangguan', 'u1', id);
});

test('a change of an outage that Android has ended is there again, also once the signal has gone', async () => {
  stopClock();
  rows = [baris('9')];
  const buka = async () => {
    const form = renderScreen(<FormGangguanScreen opening={{ kind: 'edit', id: '9', mode: 'edit' }} />);
    await advanceUntil(() => screen.queryByLabelText('Arus fasa S (Ampere)'));
    return form;
  };
  const pertama = await buka();
  fireEvent.changeText(screen.getByLabelText('Arus fasa S (Ampere)'), '120');
  await endInBackground(pertama);
  setSinyal(false);
  await buka();
  await advanceUntil(() => screen.queryByText(/^Isian terakhir/));
  expect(screen.getByLabelText('Arus fasa S (Ampere)').props.value).toBe('120');
});

test("the form offers the phone's categories while the server is slow to answer", async () => {
  await keyValueStore.set('dorirur.gangguan.kategori.v1', JSON.stringify(KATEGORI));
  minta.mockReturnValue(new Promise(() => {}));
  renderScreen(<FormGangguanScreen opening={{ kind: 'new' }} />);
  await advanceUntil(() => screen.queryByText('Pilih kategori'));
});

test.each<[string, (id: string) => Promise<unknown>]>([
  ['has a copy of the outage', (id) => cacheDetail(RESOURCE_GANGGUAN, id, baris(id))],
  [
    'still has it to send',
    (id) =>
      queueMutation(useAuth.getState().user!.id, {
        type: 'gangguan.catat',
        resource_type: RESOURCE_GANGGUAN,
        resource_id: id,
        payload: JSON.stringify({ gangguan: { ...baris(id), sumber: 'HP' } }),
      }),
  ],
])('a line that never answers doesn’t hold up the form of a change while the phone %s', async (nama, simpan) => {
  stopClock();
  await simpan(nama);
  minta.mockReturnValue(new Promise(() => {}));
  renderScreen(<FormGangguanScreen opening={{ kind: 'edit', id: nama, mode: 'edit' }} />);
  await advance(4000);
  expect(screen.queryAllByText('Memuat data kejadian…')).toHaveLength(1);
  for (let kali = 0; kali < 5; kali += 1) await advance(500);
  expect(screen.queryAllByText('Memuat data kejadian…')).toHaveLength(0);
  expect(screen.getByLabelText('Arus fasa R (Ampere)').props.value).toBe('12.5');
});

test('the detail of an outage of the spreadsheet offers to complete it', async () => {
  rows = [baris('9', { waktuNyala: lalu(0.5), sumber: 'SPREADSHEET' })];
  renderScreen(<DetailGangguanScreen id="9" />);
  await advanceUntil(() => screen.queryByText('12,5 A'));
  expect(screen.getByText('30 mnt')).toBeTruthy();
  expect(screen.getByText('Tambah Eviden')).toBeTruthy();
});

test('a photo that arrives while the outage is open stays on the screen', async () => {
  rows = [baris('6')];
  const foto = await antreFoto('eviden', { laporanType: RESOURCE_GANGGUAN, laporanId: '6', group: 'eviden' });
  renderScreen(<DetailGangguanScreen id="6" />);
  await advanceUntil(() => screen.queryByLabelText(/belum terunggah/));
  const serverUrl = '/foto/eviden/a.jpg';
  rows = [baris('6', { fotoEvidenUrls: [serverUrl] })];
  await markSuccess(foto, serverUrl);
  act(() => emitFotoUploaded({ laporanType: RESOURCE_GANGGUAN, laporanId: '6', group: 'eviden', serverUrl }));
  await advanceUntil(
    () => !screen.queryByLabelText(/belum terunggah/) && screen.queryByLabelText('Eviden Temuan Gangguan'),
  );
});

test('without a signal, an outage shows the photos that have arrived since it was last read, each once', async () => {
  const foto = { laporanType: RESOURCE_GANGGUAN, laporanId: '7', group: 'eviden' };
  await antreTerkirim('lama', foto);
  await cacheDetail(RESOURCE_GANGGUAN, '7', baris('7', { fotoEvidenUrls: ['/foto/lama/a.jpg'] }));
  await antreTerkirim('baru', { ...foto, index: 1 });
  await antreFoto('menunggu', { ...foto, index: 2 });
  setSinyal(false);
  renderScreen(<DetailGangguanScreen id="7" />);
  await advanceUntil(() => screen.queryByText('3 foto'));
  expect(screen.getAllByLabelText('Eviden Temuan Gangguan')).toHaveLength(2);
  expect(screen.getAllByLabelText(/belum terunggah/)).toHaveLength(1);
});

test('a refused outage says why, and opens in its form without the category that is gone', async () => {
  const gangguan = { ...baris('5', { deskripsi: 'Dahan di kawat', kategoriId: 'k2' }), sumber: 'HP' };
  await queueMutation(useAuth.getState().user!.id, {
    type: 'gangguan.catat',
    resource_type: RESOURCE_GANGGUAN,
    resource_id: '5',
    payload: JSON.stringify({ gangguan }),
    status: 'failed_permanent',
    error_category: 'business_rule',
    last_error: 'Kategori sudah tidak aktif',
  });
  renderScreen(<DetailGangguanScreen id="5" />);
  await advanceUntil(() => screen.queryByRole('button', { name: 'Perbaiki' }));
  expect(screen.getByText('Kategori sudah tidak aktif')).toBeTruthy();
  expect(screen.queryByText('Menunggu sinkronisasi…')).toBeNull();
  act(() => signIn({ role: 'MANAGER_ULP' }));
  expect(screen.queryByRole('button', { name: 'Perbaiki' })).toBeNull();
  act(() => signIn({ role: 'TL_ULP' }));
  renderScreen(<FormGangguanScreen opening={{ kind: 'edit', id: '5', mode: 'edit' }} />);
  await advanceUntil(() => screen.queryByDisplayValue('Dahan di kawat'));
  await advanceUntil(() => screen.queryByText('Pilih kategori'));
});

test('an outage of the spreadsheet without a zone can still get its segment', async () => {
  rows = [baris('8', { zona: null, sumber: 'SPREADSHEET' })];
  renderScreen(<FormGangguanScreen opening={{ kind: 'edit', id: '8', mode: 'edit' }} />);
  await advanceUntil(() => screen.queryByText(/^Data kejadian berasal dari spreadsheet/));
  expect(screen.getByRole('button', { name: /^Zona/ })).toBeDisabled();
  expect(screen.getByRole('button', { name: /^Segmen/ })).toBeEnabled();
});

test('a list that the server can’t be asked for is never called complete, nor empty', async () => {
  stopClock();
  // No copies of earlier tests are his.
  signIn({ id: 'baru', role: 'TL_ULP' }, { sesiServer: false });
  renderPiece(<GangguanScreen />);
  layOutHeader();
  await advanceUntil(() => screen.queryByText(/^Offline — menampilkan salinan/));
  await advanceUntil(() => screen.queryByText(/data akan muncul setelah koneksi kembali$/));
});

test('an empty answer of a gateway neither empties the list nor takes the right to record away', async () => {
  stopClock();
  await cacheDetail(RESOURCE_GANGGUAN, '9', baris('9', { createdBy: 'u1' }));
  minta.mockResolvedValue({ status: 200, data: null });
  renderPiece(<GangguanScreen />);
  layOutHeader();
  // Such an answer counts as none, so the server is asked once more.
  const ditanya = () => minta.mock.calls.filter(([path]) => path === '/api/gangguan').length;
  await advanceUntil(() => ditanya() === 2 && screen.queryByText(/^[1-9]\d* kejadian/));
  expect(screen.getByLabelText('Catat Gangguan')).toBeTruthy();
});
