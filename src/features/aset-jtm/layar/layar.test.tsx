import { act, fireEvent, screen } from '@testing-library/react-native';

import { testMap } from '@/platform/map/index.node';
import type { CameraState } from '@/platform/map/types';
import { setNetworkState } from '@/platform/network/index.node';
import { HttpError } from '@/shared/api/http';
import { tundaPassword, useTundaPassword } from '@/shared/auth/tanya-password';
import type { LatLng } from '@/shared/geo/koordinat';
import { advance } from '@/testing/clock';
import { testLine, testSegmen, testTiang } from '@/testing/jtm';
import { emptyPhone } from '@/testing/phone';
import { testQueryClient } from '@/testing/query-client';
import { renderPiece, renderScreen } from '@/testing/render';
import { signIn } from '@/testing/sign-in';
import { until } from '@/testing/until';

import { asetJtmApi } from '../api';
import type { JtmLine } from '../rekaman';
import type { JtmSegmenDetail } from '../rekaman-segmen';
import { AsetJtmScreen } from './AsetJtmScreen';
import { DetailSegmenJtmScreen } from './DetailSegmenJtmScreen';
import { EditorLineJtmScreen } from './EditorLineJtmScreen';

const tampak = (teks: string | RegExp) => screen.findByText(teks);

async function tekan(name: string | RegExp, role = 'button'): Promise<void> {
  const [tombol] = await screen.findAllByRole(role, { name });
  await act(() => Promise.resolve(fireEvent.press(tombol!)));
}

const lines = jest.spyOn(asetJtmApi, 'lines');

beforeEach(async () => {
  await emptyPhone();
  setNetworkState({ isConnected: true, isInternetReachable: true, type: 'wifi' });
  signIn({ role: 'TL_ULP' });
});

test('the list says why its first read failed, and its filter holds for the lines of a later sync', async () => {
  const mati = { statusOperasi: 'TIDAK OPERASI' };
  const semua = [testLine('Pasar', { statusOperasi: 'OPERASI' }), testLine('Pantai', mati)];
  lines.mockRejectedValueOnce(new Error('Server sibuk')).mockResolvedValueOnce(semua);
  renderPiece(<AsetJtmScreen />);
  fireEvent(screen.getByTestId('header-kaca'), 'layout', { nativeEvent: { layout: { height: 120 } } });
  await tampak('Server sibuk');
  expect(screen.queryByText(/^Belum ada segmen JTM/)).toBeNull();

  await tekan('Coba lagi');
  await tekan('Rekap Data', 'tab');
  await tampak('Pasar');
  await tekan(/^TIDAK OPERASI/);
  lines.mockResolvedValueOnce([...semua, testLine('Bukit', mati)]);
  await tekan('Sync');
  await tampak('Bukit');
  expect([screen.queryByText('Pasar'), screen.queryByText('Server sibuk')]).toEqual([null, null]);
});

test.each([
  ['whose session has ended', () => signIn({ role: 'TL_ULP' }, { sesiServer: false })],
  ['whose network leads nowhere', () => setNetworkState({ isInternetReachable: false })],
])('nobody %s reads that the area has no lines', async (_, putus) => {
  putus();
  renderPiece(<AsetJtmScreen />);
  fireEvent(screen.getByTestId('header-kaca'), 'layout', { nativeEvent: { layout: { height: 120 } } });
  await tampak('Data belum tersedia');
});

test('who is told to sync, and lacks only his password, is asked for it', async () => {
  signIn({ role: 'TL_ULP' }, { sesiServer: false });
  tundaPassword(true);
  const ditolak = { status: 401, data: { error: 'Sesi sudah berakhir' } };
  lines.mockRejectedValueOnce(new HttpError('', { method: 'GET', path: '/', headers: new Headers() }, ditolak));
  renderPiece(<AsetJtmScreen />);
  await tekan('Sync');
  await until(() => !useTundaPassword.getState().ditunda);
});

test('the card of what lacks a position counts as many segments as its tap lists, also under a filter', async () => {
  const kurang = { tanpaKoordinat: 3 };
  lines.mockResolvedValueOnce([
    testLine('Pasar', { ...kurang, statusOperasi: 'OPERASI' }),
    testLine('Pantai', { ...kurang, statusOperasi: 'TIDAK OPERASI' }),
  ]);
  renderPiece(<AsetJtmScreen />);
  fireEvent(screen.getByTestId('header-kaca'), 'layout', { nativeEvent: { layout: { height: 120 } } });
  await tekan(/^Tidak operasi/i);
  await tampak(/^Status: /);
  await tekan(/^Segmen tanpa koordinat: 2/);
  await tampak(/^2 segmen · .* ditampilkan$/);
});

test('a map that was enlarged from the summary stays open when the full record arrives', async () => {
  const tiang = [testTiang(1), testTiang(2)];
  const record = testSegmen({ tiang });
  lines.mockResolvedValue([testLine(record.id, { coords: tiang.map((satu) => [satu.latitude!, satu.longitude!]) })]);
  let jawab: (record: JtmSegmenDetail) => void = () => {};
  jest.spyOn(asetJtmApi, 'segmen').mockReturnValue(new Promise((resolve) => (jawab = resolve)));

  renderScreen(<DetailSegmenJtmScreen id={record.id} />);
  await tampak('Memuat rincian tiang…');
  await tekan('Perbesar peta');
  jawab(record);
  await screen.findByText('2/2 titik tergambar', { includeHiddenElements: true });
  expect(screen.getByRole('button', { name: 'Tutup peta' })).toBeOnTheScreen();
});

test('a segment that was read before the signal went says from when it is', async () => {
  const record = testSegmen({ tiang: [testTiang(1), testTiang(2)] });
  lines.mockResolvedValue([]);
  jest.spyOn(asetJtmApi, 'segmen').mockResolvedValue(record);
  renderScreen(<DetailSegmenJtmScreen id={record.id} />);
  await tampak('Tiang (2)');
  act(() => setNetworkState({ isConnected: false, isInternetReachable: false, type: 'none' }));
  await advance(2000);
  expect(screen.getByText(/^Data per .* WITA, belum bisa diperbarui\.$/)).toBeTruthy();
});

async function taruhTiang(): Promise<void> {
  fireEvent.press(screen.getByRole('button', { name: 'Tiang baru' }));
  await testMap.tap([122.8, -1]);
}

test.each<[string, lakukan: () => unknown, pusat: number[]]>([
  ['goes there', () => {}, [122.75]],
  [
    'goes there after a change of its size',
    () => testMap.endMove(testMap.drawn().initialView as CameraState),
    [122.75],
  ],
  ['stays where the user has moved it', () => testMap.endMove({ center: [122.8, -1], zoom: 5 }), []],
  ['stays while the user moves it', () => testMap.drawn().onMoveStart?.(), []],
  ['stays while he places a pole', taruhTiang, []],
])(
  'the editor of a new line doesn’t wait for the list of lines; when that comes, its map %s',
  async (_, lakukan, pusat) => {
    let jawab: (lines: JtmLine[]) => void = () => {};
    lines.mockReturnValue(new Promise((resolve) => (jawab = resolve)));
    testQueryClient.clear();
    renderScreen(<EditorLineJtmScreen id="" />);
    await tampak('Jalur masih kosong');
    fireEvent(screen.getByTestId('peta-editor'), 'layout', { nativeEvent: { layout: { width: 360, height: 500 } } });
    act(() => testMap.drawn().onStyleLoaded?.());
    await act(async () => void (await lakukan()));
    const coords: LatLng[] = [
      [-0.9, 122.7],
      [-0.9, 122.8],
    ];
    await act(() => Promise.resolve(jawab([testLine('Pasar', { coords })])));
    await advance(100);
    expect(testMap.moves.map(({ center }) => center?.[0])).toEqual(
      pusat.map((bujur) => expect.closeTo(bujur, 3) as number),
    );
  },
);
