import { fireEvent, screen } from '@testing-library/react-native';
import { act } from 'react';

import { asetJtmCache } from '@/features/aset-jtm/data/berkas';
import { receiver } from '@/platform/location/index.node';
import { getDb } from '@/shared/db/sqlite';
import { formDraft } from '@/shared/form/draft';
import { getMutations } from '@/shared/mutation-queue/queue/baca';
import { removeMutations } from '@/shared/mutation-queue/queue/rekaman';
import { advance, advanceUntil, stopClock } from '@/testing/clock';
import { hasilBaru, sesiBaru, testItem } from '@/testing/inspeksi-rutin';
import { testLine } from '@/testing/jtm';
import { setSinyal } from '@/testing/laporan';
import { layOutHeader } from '@/testing/layout';
import { emptyPhone } from '@/testing/phone';
import { endInBackground } from '@/testing/put-away';
import { testQueryClient } from '@/testing/query-client';
import { renderScreen } from '@/testing/render';
import { signIn } from '@/testing/sign-in';

import { tanyaServer } from '../data/antrean';
import { useSesiInspeksi } from '../data/sesi';
import { tiangCache } from '../data/tiang';
import { bacaParamHasil } from '../form/sasaran';
import { gabungDariServer } from '../kirim/gabung';
import { tambahHasil } from '../kirim/hasil';
import { batalSesi, lanjutkanSesi } from '../kirim/kelola';
import { koreksiHasil } from '../kirim/koreksi';
import { mulaiSesi, selesaiSesi } from '../kirim/sesi';
import { bacaDetail } from '../rekaman-server';
import { SesiAktifScreen } from './SesiAktifScreen';
import { TambahHasilScreen } from './TambahHasilScreen';

const JALUR = testLine('MAWAR|Z1|Seksi 1', {
  penyulang: 'Mawar',
  penyulangKey: 'MAWAR',
  zona: 'Z1',
  segmen: 'Seksi 1',
  coords: [[-0.5, 117.15]],
});
const tiang = (nomor: string, latitude: number) => ({
  tiangId: `t${nomor}`,
  kodeTiang: `T-${nomor}`,
  nomorTiang: nomor,
  latitude,
  longitude: 117.15,
});

/** Signs in with the network on the phone. The lines are written once an hour, so a test that needs them has its own user. */
async function masuk(userId: string): Promise<void> {
  signIn(userId);
  await asetJtmCache.tulis(userId, [JALUR]);
  await tiangCache.simpan(userId, JALUR.id, [tiang('1', -0.5), tiang('2', -0.501)]);
}

beforeEach(async () => {
  jest.useRealTimers();
  await emptyPhone();
  testQueryClient.clear();
  setSinyal(false);
  await masuk('u1');
});
afterEach(() => {
  jest.useRealTimers();
  signIn(null);
});

const buka = (params: Record<string, string>) =>
  renderScreen(<TambahHasilScreen param={bacaParamHasil(params)} />, {
    url: '/inspeksi-rutin/hasil',
    routes: { 'inspeksi-rutin/[id]': () => null },
  });

test('without a signal, a note is corrected from the phone’s copy, and the stored pole stays chosen', async () => {
  const { id } = await mulaiSesi(sesiBaru());
  await tambahHasil({ ...(await hasilBaru('h1')), sesiId: id, tiangId: 't2', kodeTiang: 'T-2' });
  const { getPathname } = buka({ koreksi: 'h1', sesi: id });
  await advanceUntil(() => screen.queryByRole('radio', { name: 'Tiang 2, 111 meter', checked: true }));
  expect(screen.queryByText(/^Belum bisa disimpan/)).toBeNull();
  fireEvent.changeText(screen.getByLabelText('Catatan'), 'Dekat jembatan');
  fireEvent.press(screen.getByRole('button', { name: 'Simpan koreksi' }));
  await advanceUntil(() => getPathname() === `/inspeksi-rutin/${id}`);
  const [, , koreksi] = await getMutations();
  expect(JSON.parse(koreksi!.payload)).toMatchObject({ hasilId: 'h1', catatan: 'Dekat jembatan', tiangId: 't2' });
});

test('a refused finding is corrected with its evidence, and goes again as it is now', async () => {
  await masuk('u2');
  const { id } = await mulaiSesi(sesiBaru({ userId: 'u2' }));
  const temuan = { kondisi: 'TEMUAN', items: [{ ...testItem('Tiang'), jumlah: 1 }], eviden: 2, tiangId: 't2' } as const;
  await tambahHasil(await hasilBaru('h1', { sesiId: id, ...temuan }));
  await getDb().run(
    "UPDATE mutation_queue SET status = 'failed_permanent', error_category = 'validation' WHERE resource_id = 'h1'",
  );
  const { getPathname } = buka({ koreksi: 'h1', sesi: id });
  await advanceUntil(() => screen.queryByRole('radio', { name: 'Tiang 2, 111 meter', checked: true }));
  fireEvent.press(screen.getAllByRole('button', { name: 'Lepas foto eviden tersimpan' })[0]!);
  fireEvent.changeText(screen.getByLabelText('Uraian temuan'), 'Tiang miring');
  fireEvent.press(screen.getByRole('button', { name: /^Simpan koreksi/ }));
  await advanceUntil(() => getPathname() === `/inspeksi-rutin/${id}`);
  const [, hasil, ...lain] = await getMutations();
  expect([hasil!.status, lain]).toEqual(['pending', []]);
  expect(JSON.parse(hasil!.payload)).toMatchObject({
    hasil: { catatan: 'Tiang miring', tiangId: 't2' },
    fotoRefs: [{ group: 'foto' }, { group: 'eviden', index: 0 }],
  });
});

test('a session that ends under the open form takes neither the form nor its input away', async () => {
  const { id } = await mulaiSesi(sesiBaru());
  buka({ tier: '1' });
  await advanceUntil(() => screen.queryByText('Belum bisa disimpan: Foto wajib'));
  fireEvent.changeText(screen.getByLabelText('Catatan'), 'Aman');
  await act(() => selesaiSesi(id, null));
  await advance(100);
  expect(screen.getByLabelText('Catatan').props.value).toBe('Aman');
});

test('a result that Android has ended half-way is there again for its session, where the phone is now', async () => {
  await masuk('u3');
  stopClock();
  receiver.position = { latitude: -0.5, longitude: 117.15, accuracy: 5, timestamp: Date.now() };
  await mulaiSesi(sesiBaru({ userId: 'u3' }));
  const pertama = buka({ tier: '1' });
  await advanceUntil(() => screen.queryByRole('radio', { name: /^Tiang 1, /, checked: true }));
  fireEvent.press(screen.getByRole('radio', { name: /^Tiang 2, / }));
  fireEvent.changeText(screen.getByLabelText('Catatan'), 'Aman');
  await endInBackground(pertama);

  receiver.position = { latitude: -0.501, longitude: 117.15, accuracy: 7, timestamp: Date.now() };
  buka({ tier: '1' });
  await advanceUntil(() => screen.queryByRole('radio', { name: /^Tiang 2, /, checked: true }));
  await advanceUntil(() => screen.queryByText('Dari GPS perangkat · akurasi ±7 m'));
  expect(screen.getByLabelText('Catatan').props.value).toBe('Aman');
});

/** Lets the phone hear from the server that somebody else has ended the patrol. */
async function akhiriPemimpin(id: string): Promise<void> {
  await getDb().run("UPDATE mutation_queue SET status = 'sync_scheduled'");
  const inspeksi = { id, status: 'SELESAI', tanggalInspeksi: '2026-12-25' };
  await gabungDariServer(await tanyaServer(() => Promise.resolve(bacaDetail({ inspeksi, hasil: [] }))));
}

/** Ends the patrol in its sheet, after that has told of the unfinished result or while it still looks for one. */
async function akhiriSendiri({ diberiTahu = true } = {}): Promise<void> {
  const sesi = renderScreen(<SesiAktifScreen />, { url: '/sesi', routes: { 'inspeksi-rutin/index': () => null } });
  layOutHeader();
  const tombol = () => screen.queryAllByRole('button', { name: 'Selesai sesi' }).at(-1);
  await advanceUntil(tombol);
  if (!diberiTahu) jest.spyOn(formDraft, 'list').mockReturnValueOnce(new Promise(() => {}));
  fireEvent.press(tombol()!);
  await advanceUntil(() => screen.queryByText(diberiTahu ? /^Isian hasil terakhir belum/ : 'Selesaikan sesi?'));
  fireEvent.press(tombol()!);
  await advanceUntil(() => sesi.getPathname() === '/inspeksi-rutin');
  sesi.unmount();
}

const { getState } = useSesiInspeksi;

async function akhiriLaluLanjutkan(): Promise<void> {
  await akhiriSendiri();
  await lanjutkanSesi({ userId: 'u1', lokal: getState().riwayat[0]!, server: null });
}

test.each([
  ['has run out since Friday', 'Aman', () => jest.setSystemTime(new Date('2026-12-28T08:00:00+08:00'))],
  ['was ended by a leader', 'Aman', akhiriPemimpin],
  ['was cancelled', '', (id: string) => batalSesi(id, 'Salah jalur')],
  ['was ended by its officer, who was told of it', '', () => akhiriSendiri()],
  ['was ended by its officer before she was told of it', 'Aman', () => akhiriSendiri({ diberiTahu: false })],
  ['was ended by its officer and then goes on', 'Aman', akhiriLaluLanjutkan],
  [
    'was ended by its officer twice, who was told of it each time',
    '',
    () => akhiriLaluLanjutkan().then(() => akhiriSendiri()),
  ],
])('after a patrol with an unfinished result that %s, the next form begins with %j', async (_, catatan, akhiri) => {
  stopClock(new Date('2026-12-25T16:00:00+08:00'));
  const { id } = await mulaiSesi(sesiBaru());
  const pertama = buka({ tier: '1' });
  await advanceUntil(() => screen.queryByLabelText('Catatan'));
  fireEvent.changeText(screen.getByLabelText('Catatan'), 'Aman');
  await endInBackground(pertama);

  await akhiri(id);
  if (getState().aktifTier[1]?.id !== id) await mulaiSesi(sesiBaru());
  buka({ tier: '1' });
  await advanceUntil(() => screen.queryByLabelText('Catatan'));
  await advance(100);
  expect(screen.getByLabelText('Catatan').props.value).toBe(catatan);
});

test('who hasn’t let the app know the position reads why the point is missing', async () => {
  receiver.answer = 'denied';
  await mulaiSesi(sesiBaru());
  buka({ tier: '1' });
  await advanceUntil(() => screen.queryByText(/^GPS gagal: Akses lokasi ditolak/));
  receiver.answer = 'granted';
  receiver.position = { latitude: -0.5, longitude: 117.15, accuracy: 5, timestamp: Date.now() };
  fireEvent.press(screen.getByRole('button', { name: /GPS Saat Ini/ }));
  await advanceUntil(() => screen.queryByText('Dari GPS perangkat · akurasi ±5 m'));
  expect(screen.queryByText(/^GPS gagal/)).toBeNull();
});

test('a page that waits for a correction to be sent looks again once it has gone', async () => {
  await koreksiHasil({
    sesiId: 'lain',
    hasilId: 'h9',
    segmen: { zona: null, segmen: 'Seksi 1' },
    catatan: null,
    alasan: 'Salah catat',
    fotoBaru: null,
    evidenBaruUris: [],
  });
  buka({ koreksi: 'h9', sesi: 'lain' });
  await advanceUntil(() => screen.queryByText('Perubahan menunggu terkirim.'));
  await act(async () => removeMutations(getDb(), [(await getMutations())[0]!.id]));
  await advanceUntil(() => screen.queryByText('Hasil tidak ditemukan di HP ini — buka lagi saat online.'));
});
