import { act, fireEvent, screen } from '@testing-library/react-native';

import { env } from '@/config/env';
import { files } from '@/platform/files/index.node';
import { setLogSink, type LogEntry } from '@/shared/monitoring/log';
import { offlineFotoPath } from '@/shared/offline/foto-offline';
import { renderPiece } from '@/testing/render';

import type { MapMarker } from '../jenis';
import { PopupGaris } from './PopupGaris';
import { PopupMarker } from './PopupMarker';

const kabar = {
  onMarkerPress: jest.fn(),
  onMarkerAction: jest.fn(),
  onMarkerPhotoTap: jest.fn(),
  onLinePress: jest.fn(),
  onTutup: jest.fn(),
  onUkur: jest.fn(),
  ruang: () => 300,
};
afterEach(() => jest.clearAllMocks());

const HEADERS = { Authorization: 'Bearer rahasia' };
const marker = (isi: Partial<MapMarker>) => (
  <PopupMarker marker={{ id: 'm1', latitude: 0, longitude: 0, ...isi }} photoAuthHeaders={HEADERS} {...kabar} />
);

const utama = { label: 'Mulai', kind: 'mulai' };
const tambahan = { label: 'Rute', kind: 'rute' };

test.each<[Partial<MapMarker>, string[]]>([
  [{}, ['Buka detail →']],
  [{ extraAction: tambahan }, ['Rute', 'Buka detail →']],
  [{ secondaryAction: utama }, ['▶ Mulai', 'Detail →']],
  [{ secondaryAction: utama, extraAction: tambahan }, ['▶ Mulai', 'Rute', 'Buka detail →']],
  [{ hideDetail: true }, []],
  [{ hideDetail: true, extraAction: tambahan }, ['Rute']],
  [{ hideDetail: true, secondaryAction: utama }, ['▶ Mulai']],
  [{ secondaryAction: { label: 'Mulai', kind: '' } }, ['Buka detail →']],
])('%j offers %j', (isi, tombol) => {
  renderPiece(marker(isi));
  expect(screen.queryAllByText(/→|▶|Rute/).map((teks) => String([teks.props.children].flat().join('')))).toEqual(
    tombol,
  );
});

test('each action tells the map whose it is', () => {
  renderPiece(marker({ secondaryAction: utama, extraAction: tambahan }));
  fireEvent.press(screen.getByText('▶ Mulai'));
  fireEvent.press(screen.getByText('Rute'));
  fireEvent.press(screen.getByRole('link'));
  fireEvent.press(screen.getByLabelText('Tutup'));
  expect(kabar.onMarkerAction.mock.calls).toEqual([
    ['m1', 'mulai'],
    ['m1', 'rute'],
  ]);
  expect(kabar.onMarkerPress.mock.calls).toEqual([['m1']]);
  expect(kabar.onTutup).toHaveBeenCalledTimes(1);

  renderPiece(<PopupGaris garis={{ id: 'g1', coords: [] }} {...kabar} />);
  fireEvent.press(screen.getByText('Buka detail →'));
  expect(kabar.onLinePress.mock.calls).toEqual([['g1']]);
});

describe('photos', () => {
  const FOTO = `${env.cdnUrl}/foto/a.jpg?w=640`;
  const tunggu = () => screen.findByLabelText('Buka foto');
  const gambar = () => screen.UNSAFE_queryByProps({ contentFit: 'contain' })?.props;
  const muat = (width: number, height: number) =>
    fireEvent(screen.UNSAFE_getByProps({ contentFit: 'contain' }), 'load', { source: { width, height } });
  const strip = () => screen.getByLabelText('Buka foto');

  test('come from the server with the session, and show once they have loaded', async () => {
    renderPiece(marker({ photoUrl: FOTO, photoBadge: 'Sebelum' }));
    expect(gambar()).toBeUndefined();
    await tunggu();
    expect(gambar()).toMatchObject({ uri: FOTO, headers: HEADERS });
    expect(strip()).toHaveStyle({ height: 1 });
    expect(screen.queryByText('Sebelum')).toBeNull();

    muat(640, 320);
    expect(strip()).toHaveStyle({ height: 115 });
    expect(screen.getByText('Sebelum')).toBeTruthy();
    fireEvent.press(strip());
    expect(kabar.onMarkerPhotoTap.mock.calls).toEqual([['m1']]);
    muat(300, 900);
    expect(strip()).toHaveStyle({ height: 160 });
  });

  test('are lower where the map has no room for the whole card, and leave before they are too low to be seen', async () => {
    renderPiece(marker({ photoUrl: FOTO }));
    await tunggu();
    muat(300, 900);
    const ukur = (height: number) =>
      fireEvent(screen.getByLabelText('Tutup'), 'layout', { nativeEvent: { layout: { height } } });
    ukur(340);
    expect(strip()).toHaveStyle({ height: 120 });
    ukur(300.3);
    expect(strip()).toHaveStyle({ height: 120 });
    for (const tinggi of [500, 200]) {
      ukur(tinggi);
      expect(screen.queryByLabelText('Buka foto')).toBeNull();
    }
  });

  test('go when they can not be loaded, until there is another', async () => {
    const { rerender } = renderPiece(marker({ photoUrl: FOTO }));
    await tunggu();
    fireEvent(screen.UNSAFE_getByProps({ contentFit: 'contain' }), 'error');
    expect(screen.queryByLabelText('Buka foto')).toBeNull();
    rerender(marker({ photoUrl: `${env.cdnUrl}/foto/b.jpg` }));
    expect(await tunggu()).toBeTruthy();
  });

  test.each(['?w=640', '?w=640&v=2', '?v=2&w=640'])('saved in full size serve for "%s", too', async (lebar) => {
    const penuh = `${env.cdnUrl}/foto/simpan.jpg${lebar.includes('v=2') ? '?v=2' : ''}`;
    const salinan = offlineFotoPath(penuh);
    await files.writeText(salinan, 'jpeg');
    renderPiece(marker({ photoUrl: `${env.cdnUrl}/foto/simpan.jpg${lebar}` }));
    await tunggu();
    expect(gambar()).toMatchObject({ uri: salinan });
    expect(gambar()).not.toHaveProperty('headers');
  });

  test.each([
    ['https://lain.id/foto/a.jpg', 'lain.id'],
    ['a.jpg', '(bukan url)'],
  ])('are never asked for at a foreign host: %s', async (photoUrl, host) => {
    const catatan: LogEntry[] = [];
    const kembalikan = setLogSink((entri) => catatan.push(entri));
    renderPiece(marker({ photoUrl }));
    await act(async () => {});
    kembalikan();
    expect(gambar()).toBeUndefined();
    expect(catatan).toEqual([
      { level: 'warn', message: '[OSMMap] foto ke host tak dikenal ditolak', context: { host } },
    ]);
  });
});

test('values stand in one column, beside the widest label', () => {
  renderPiece(marker({ info: [{ label: 'Penyulang', value: 'A' }, { value: 7 }, { label: 'Kosong', value: '' }] }));
  expect(screen.queryByText('Kosong')).toBeNull();
  expect(screen.getByText('7')).toBeTruthy();
  const label = screen.getByText('Penyulang');
  fireEvent(label, 'layout', { nativeEvent: { layout: { width: 50.2 } } });
  fireEvent(screen.getByText(''), 'layout', { nativeEvent: { layout: { width: 12 } } });
  expect(screen.getByText('')).toHaveStyle({ minWidth: 51 });
});
