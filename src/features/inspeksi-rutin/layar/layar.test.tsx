import { act, fireEvent, screen } from '@testing-library/react-native';
import { StyleSheet, Text, type TextStyle } from 'react-native';

import { setNetworkState } from '@/platform/network/index.node';
import { HttpError } from '@/shared/api/http';
import { markPermanentDrop } from '@/shared/foto-queue/queue/kirim';
import { kontras } from '@/shared/ui/kontras';
import { PALET_GELAP } from '@/shared/ui/palet';
import { stopClock } from '@/testing/clock';
import { antreFoto } from '@/testing/foto-rows';
import { hasilBaru, sesiBaru, testHasil, testSesi } from '@/testing/inspeksi-rutin';
import { emptyPhone } from '@/testing/phone';
import { renderPiece, renderScreen } from '@/testing/render';
import { signIn } from '@/testing/sign-in';

import { inspeksiRutinApi } from '../api';
import { ringkasLokal } from '../aturan/riwayat';
import { BarisSesi } from '../bagian/beranda/BarisSesi';
import { LembarDetailHasil } from '../bagian/hasil/LembarDetailHasil';
import { useSesiInspeksi } from '../data/sesi';
import { tambahHasil } from '../kirim/hasil';
import { batalSesi } from '../kirim/kelola';
import { mulaiSesi } from '../kirim/sesi';
import { bacaDetail } from '../rekaman-server';
import { DetailSesiScreen } from './DetailSesiScreen';

const tampak = (teks: string | RegExp) => screen.findByText(teks);

async function tekan(name: string | RegExp, role = 'button'): Promise<void> {
  const tombol = (await screen.findAllByRole(role, { name })).at(-1);
  await act(() => Promise.resolve(fireEvent.press(tombol!)));
}

const detail = jest.spyOn(inspeksiRutinApi, 'detail');

beforeEach(async () => {
  jest.useRealTimers();
  await emptyPhone();
  setNetworkState({ isConnected: true, isInternetReachable: true, type: 'wifi' });
  signIn('u1');
});

function galat(status: number, data: unknown = null): HttpError {
  const headers = new Headers();
  return new HttpError(`HTTP ${status}`, { method: 'GET', path: '/', headers }, { status, data });
}

test.each([
  ['a', galat(404), /^Sesi tidak ditemukan — mungkin/, 0],
  ['b', galat(403), 'Akun ini tidak berhak membuka sesi ini.', 1],
  ['c', galat(500), 'Detail sesi gagal dimuat (kode 500). Coba lagi sebentar.', 1],
  ['d', new Error('<html>'), 'Detail sesi gagal dimuat — periksa sinyal, lalu coba lagi.', 1],
  ['', galat(500), 'Sesi tidak ditemukan.', 1],
])('"%s", which can’t be shown, says why', async (id, failure, pesan, ulang) => {
  detail.mockReset().mockRejectedValue(failure);
  renderScreen(<DetailSesiScreen id={id} />);
  await tampak(pesan);
  expect(screen.queryAllByRole('button', { name: 'Coba lagi' })).toHaveLength(ulang);
  expect(detail.mock.calls.length > 0).toBe(id !== '');
});

test('a patrol of another day runs on only after a question', async () => {
  const inspeksi = { id: 's1', tier: 1, status: 'SELESAI', createdBy: 'u2', tanggalInspeksi: '2026-12-27' };
  signIn('u2');
  stopClock(new Date('2026-12-31T09:00:00+08:00'));
  detail.mockReset().mockResolvedValue(bacaDetail({ inspeksi: { ...inspeksi, selesaiAt: '2026-12-27T02:00:00Z' } }));
  renderScreen(<DetailSesiScreen id="s1" />, {
    url: '/detail',
    routes: { 'inspeksi-rutin/sesi': () => <Text>Berjalan</Text> },
  });
  await tekan('Lanjutkan sesi');
  await tampak(
    'Ini patroli Minggu, 27 Desember 2026. Hasil baru tetap tercatat di tanggal itu, dan jam selesainya berganti.',
  );
  expect(useSesiInspeksi.getState().aktifTier[1]).toBeNull();
  await tekan('Lanjutkan');
  await tampak('Berjalan');
});

test('a patrol that was recorded later shows when, and no hours of work', async () => {
  const mulaiAt = '2026-12-25T00:17:00Z';
  const inspeksi = { id: 's2', sumber: 'WEB', status: 'SELESAI', tanggalInspeksi: '2026-12-24', mulaiAt };
  detail.mockReset().mockResolvedValue(bacaDetail({ inspeksi: { ...inspeksi, selesaiAt: mulaiAt } }));
  renderScreen(<DetailSesiScreen id="s2" />);
  await tampak('Susulan · dicatat 25 Des 2026 08:17');
});

test('a result that has arrived says which of its photos have failed', async () => {
  const tempat = { laporanType: 'inspeksi_rutin_hasil', laporanId: 'h1', group: 'foto' };
  await markPermanentDrop(await antreFoto('ditolak', tempat), 'HTTP 413');
  renderPiece(<LembarDetailHasil hasil={testHasil('h1')} status={null} onClose={() => {}} />);
  await screen.findByRole('button', { name: '1 foto gagal, kirim ulang' });
});

test('a cancelled patrol that the server won’t delete keeps its sheet, and once deleted leaves the phone too', async () => {
  const { id, tanggalInspeksi } = await mulaiSesi(sesiBaru());
  await tambahHasil({ ...(await hasilBaru('h1')), sesiId: id });
  await batalSesi(id, 'Salah ULP');
  const inspeksi = { id, idLaporan: 'IR-1', status: 'DIBATALKAN', createdBy: 'u1', tanggalInspeksi };
  detail.mockReset().mockResolvedValue(bacaDetail({ inspeksi }));
  const hapus = jest.spyOn(inspeksiRutinApi, 'hapusPermanen');
  hapus.mockRejectedValueOnce(galat(422, { message: 'Temuan T-1 masih terbuka' })).mockResolvedValueOnce();

  renderScreen(<DetailSesiScreen id={id} />, {
    url: '/sesi',
    routes: { 'inspeksi-rutin/index': () => <Text>Beranda</Text> },
  });
  await tekan(/^Kelola sesi/);
  await tekan(/Hapus permanen/);
  await tampak('Hapus permanen IR-1?');
  await tekan(/^Saya mengerti/, 'checkbox');
  await tekan('Hapus permanen');
  await tampak('Temuan T-1 masih terbuka');
  await tekan('OK');
  await tekan('Hapus permanen');
  await tampak('Beranda');
  expect(useSesiInspeksi.getState().riwayat).toEqual([]);
});

test.each([
  [null, undefined, 'Menunggu sinkronisasi…'],
  ['IR-1', undefined, 'IR-1'],
  ['IR-1', 'menunggu', 'Menunggu sinkronisasi…'],
  [null, 'ditolak', 'Ditolak server'],
] as const)(
  'a patrol with the number %s, on its way to the server: %s, reads "%s" on the dark theme',
  (idLaporan, kirim, teks) => {
    renderPiece(<BarisSesi r={ringkasLokal(testSesi('s', { idLaporan }))} kirim={kirim} onPress={() => {}} />);
    const { color } = StyleSheet.flatten<TextStyle>(screen.getByText(teks).props.style as TextStyle);
    expect(kontras(String(color), PALET_GELAP.permukaan)).toBeGreaterThan(4.5);
  },
);
