import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { act, render, screen, waitFor } from '@testing-library/react-native';

import { env } from '@/config/env';
import type { ImageProps } from '@/platform/image/types';
import { session } from '@/shared/auth/session';
import { slotKey } from '@/shared/foto-queue/kunci-slot';
import { buildFotoRowUrl } from '@/shared/foto/alamat';
import { FotoMetaProvider } from '@/shared/foto/FotoMetaProvider';
import { useOfflineFotoIndex } from '@/shared/foto/offline-index-store';
import { useKameraAktif } from '@/shared/lokasi/kamera-aktif';
import { SECURE_KEYS, secureStore } from '@/shared/secure/storage';
import { signIn } from '@/testing/sign-in';

import { CachedImage } from './CachedImage';

jest.mock('@/config/env', () => ({ env: { apiUrl: 'https://api.test', cdnUrl: 'https://cdn.test' } }));

const gambar = (label = 'foto') =>
  screen.getByLabelText(label).props as ImageProps & { source: { uri: string | null } };

beforeEach(() => secureStore.set(SECURE_KEYS.authToken, 'rahasia'));
afterEach(() => jest.restoreAllMocks());

test('photos of the server are asked of the photo host, not before the token is read, and with one read for all', async () => {
  const baca = jest.spyOn(session, 'getToken');
  const foto = (nama: string) => (
    <CachedImage key={nama} accessibilityLabel={nama} uri={`${env.apiUrl}/foto/${nama}.jpg?v=1`} />
  );
  render(<>{['a', 'b'].map(foto)}</>);
  expect(gambar('a').source.uri).toBeNull();

  await waitFor(() => expect(gambar('b').source.uri).toBe('https://cdn.test/foto/b.jpg?v=1'));
  expect(gambar('a').headers).toEqual({ Authorization: 'Bearer rahasia' });
  expect(baca).toHaveBeenCalledTimes(1);
});

test('a photo on a screen that stays open is asked for with the token of the present session', async () => {
  const header = () => gambar().headers?.Authorization;
  signIn('u1');
  render(<CachedImage accessibilityLabel="foto" uri={`${env.apiUrl}/foto/a.jpg`} />);
  await waitFor(() => expect(header()).toBe('Bearer rahasia'));

  // The server has refused the token.
  await secureStore.remove(SECURE_KEYS.authToken);
  act(() => signIn('u1', { sesiServer: false }));
  await act(async () => {});
  expect(header()).toBe('Bearer rahasia');

  for (const [siapa, token] of [
    ['u1', 'kedua'],
    ['u2', 'ketiga'],
  ] as const) {
    await secureStore.set(SECURE_KEYS.authToken, token);
    act(() => signIn(siapa));
    expect(gambar().source.uri).toBeNull();
    await waitFor(() => expect(header()).toBe(`Bearer ${token}`));
  }
});

test('another host gets no headers, not even those of the caller', async () => {
  render(
    <CachedImage
      accessibilityLabel="foto"
      uri="https://lain.test/foto/a.jpg"
      headers={{ Authorization: 'Bearer x' }}
    />,
  );
  await act(async () => {});
  expect(gambar()).toMatchObject({ source: { uri: 'https://lain.test/foto/a.jpg' }, headers: undefined });
});

test('a queued photo shows from the phone for as long as the offline index has it', async () => {
  const uri = buildFotoRowUrl('l1', 'sebelum');
  const kunci = slotKey({ resource: 'laporan_eksekusi_row', laporanId: 'l1', group: 'sebelum', index: 0, subPath: '' });
  useOfflineFotoIndex.setState({ entries: new Map([[kunci, 'file:///antrean/a.jpg']]) });
  render(<CachedImage accessibilityLabel="foto" uri={uri} />);
  expect(gambar()).toMatchObject({ source: { uri: 'file:///antrean/a.jpg' }, headers: undefined });

  act(() => useOfflineFotoIndex.setState({ entries: new Map() }));
  await waitFor(() => expect(gambar().source.uri).toBe(uri));
});

test('a screen asks once for the placeholders of its photos, and finds them under any width', async () => {
  const minta = jest.spyOn(global, 'fetch').mockResolvedValue(new Response('{"s/b": {"blurhash": "LEHV6n"}}'));
  const proxyUrl = buildFotoRowUrl('l1', 'sesudah', { width: 600 });
  const records = [{ storageUrl: 's/b', proxyUrl }, { storageUrl: 's/a' }, { storageUrl: 's/b' }, { storageUrl: '' }];
  const client = new QueryClient();
  const { unmount } = render(
    <QueryClientProvider client={client}>
      <FotoMetaProvider records={records} authToken="rahasia">
        <CachedImage accessibilityLabel="foto" uri={buildFotoRowUrl('l1', 'sesudah', { width: 200 })} />
      </FotoMetaProvider>
    </QueryClientProvider>,
  );

  await waitFor(() => expect(gambar().blurhash).toBe('LEHV6n'));
  const headers = { 'content-type': 'application/json', authorization: 'Bearer rahasia' };
  expect(minta.mock.calls).toEqual([
    ['https://api.test/api/foto-meta/batch', { method: 'POST', headers, body: '{"urls":["s/a","s/b"]}' }],
  ]);
  unmount();
  client.clear();
});

test('while the camera is open, a photo that still loads makes way, and one that is there stays', async () => {
  const [lama, baru] = ['https://lain.test/lama.jpg', 'https://lain.test/baru.jpg'];
  const tampil = () => [lama, baru].map((uri) => gambar(uri).source.uri);
  render(
    <>
      {[lama, baru].map((uri) => (
        <CachedImage key={uri} accessibilityLabel={uri} uri={uri} />
      ))}
    </>,
  );
  await act(async () => {});
  act(() => gambar(lama).onLoad!({ source: { width: 4, height: 3 } }));

  act(useKameraAktif.getState().buka);
  expect(tampil()).toEqual([lama, null]);
  act(useKameraAktif.getState().tutup);
  expect(tampil()).toEqual([lama, baru]);
});
