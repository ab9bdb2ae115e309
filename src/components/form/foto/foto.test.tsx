import { act, fireEvent, screen, within } from '@testing-library/react-native';
import type { ComponentProps } from 'react';
import { ScrollView } from 'react-native';

import { InAppCameraModal } from '@/components/camera/InAppCameraModal';
import { setAppState } from '@/platform/app-state/index.node';
import { AppWindowContext } from '@/platform/app-window';
import { files } from '@/platform/files';
import { geolocation } from '@/platform/location';
import { receiver } from '@/platform/location/index.node';
import { resetPhotoLibrary, testLibrary } from '@/platform/photo-library/index.node';
import { photosFromDraft } from '@/shared/form/draft-data';
import { createForm } from '@/shared/form/form';
import {
  changePhotos,
  newPhoto,
  newPhotoAt,
  photosAt,
  storedPhoto,
  type NewPhoto,
  type WithPhotos,
} from '@/shared/form/photos';
import { useSubmit } from '@/shared/form/use-submit';
import { tandaiHasilKamera } from '@/shared/foto/album/hasil-kamera';
import { setSimpanKeGaleri } from '@/shared/foto/album/preferensi';
import { buatPembangunKolase } from '@/shared/foto/kolase/kolase';
import type { PickedPhoto } from '@/shared/foto/picked-photo';
import { stempelFoto } from '@/shared/foto/stempel/stempel';
import { fotoUntukKirim } from '@/shared/laporan/foto-form';
import { simpanAlamat } from '@/shared/lokasi/alamat-tersimpan';
import { buatPenampung } from '@/shared/lokasi/penampung';
import { ocrCoordFromPhoto } from '@/shared/ocr/dari-foto';
import { MINUTE_MS } from '@/shared/util/durasi';
import { advance, advanceUntil, stopClock } from '@/testing/clock';
import { renderPiece } from '@/testing/render';
import { until } from '@/testing/until';

import { TITIK_KOSONG, titikIkutFoto, type SumberKoordinat, type Titik } from '../titik/aturan';
import { useTitikDariFoto } from '../titik/use-titik-dari-foto';
import { FotoMultiEditor } from './FotoMultiEditor';
import { LapisanFoto } from './LapisanFoto';
import { SlotFoto } from './SlotFoto';
import { useCollageBuilder } from './use-collage-builder';

// Stamp, reading and collage take seconds on a phone. Here the test decides when each of them ends.
jest.mock('@/shared/foto/stempel/stempel', () => ({ stempelFoto: jest.fn() }));
jest.mock('@/shared/ocr/dari-foto', () => ({ ocrCoordFromPhoto: jest.fn() }));
jest.mock('@/shared/foto/kolase/kolase', () => ({ buatPembangunKolase: jest.fn() }));

function tertunda<Hasil>() {
  const jawaban: ((hasil: Hasil) => void)[] = [];
  const fungsi = jest.fn((_: unknown) => new Promise<Hasil>((selesai) => jawaban.push(selesai)));
  return { fungsi, jawab: (ke: number, hasil: Hasil) => act(() => Promise.resolve(jawaban[ke]!(hasil))) };
}

const HP = { latitude: -3.3, longitude: 114.5, accuracy: 5, timestamp: 0 };
const alamat = (nama: string) => `${files.cache}${nama}.jpg`;
const distempel = (nama: string) => ({ status: 'distempel', uri: alamat(`${nama}-stempel`) }) as const;

async function tampilkan(posisi: typeof HP | null = null) {
  stopClock(0);
  receiver.position = posisi;
  const stempel = tertunda<Awaited<ReturnType<typeof stempelFoto>>>();
  const bacaan = tertunda<unknown>();
  const kolase = tertunda<string | null>();
  jest.mocked(stempelFoto).mockImplementation(stempel.fungsi);
  jest.mocked(ocrCoordFromPhoto).mockImplementation(bacaan.fungsi as never);
  jest.mocked(buatPembangunKolase).mockReturnValue({ build: kolase.fungsi, batal: () => {} });

  const form = createForm<Titik & WithPhotos>({ kind: 'new' }, { ...TITIK_KOSONG, photos: {} }, 'filling');
  const lokasi = buatPenampung();
  const disimpan = jest.fn();
  const tombol = { kirim: () => {}, jalankanOcr: () => {} };
  function Layar({ pasang }: { pasang: (aksi: typeof tombol) => void }) {
    const fotoUtama = (isian: WithPhotos) => photosAt(isian, 'sebelum')[0];
    const { jalankanOcr } = useTitikDariFoto(form, { lokasi, fotoUtama, aturan: titikIkutFoto });
    const { untukKirim } = useCollageBuilder(form, ['sebelum', 'sesudah']);
    const { submit } = useSubmit(form, {
      check: ({ latitude, ocrStatus }: Titik & WithPhotos) => (ocrStatus && !latitude ? 'Koordinat wajib diisi' : null),
      save: async (isian) => void disimpan(fotoUtama(isian)?.uri, await untukKirim(() => {})),
      done: () => {},
    });
    pasang({ jalankanOcr, kirim: () => void submit() });
    return <LapisanFoto form={form} lokasi={lokasi} />;
  }
  const jendela = { isOpen: true };
  renderPiece(
    <AppWindowContext value={jendela}>
      <Layar pasang={(aksi) => Object.assign(tombol, aksi)} />
    </AppWindowContext>,
  );
  await advance();

  async function taruh(tempat: string, nama: string | null, beda: Partial<PickedPhoto> = {}) {
    const foto = nama ? [newPhoto({ uri: alamat(nama), width: 3, height: 4, source: 'camera', ...beda })] : [];
    act(() => form.change(changePhotos(tempat, () => foto)));
    await advance();
  }
  return { jendela, form, tombol, stempel, bacaan, kolase, disimpan, taruh };
}

afterEach(() => jest.useRealTimers());

test('a photo retaken while it is stamped gets its own stamp, and a quick save waits for that one', async () => {
  const { tombol, stempel, disimpan, taruh } = await tampilkan();
  const sisa = ['a', 'a-stempel', 'b'].map(alamat);
  await Promise.all(sisa.map((uri) => files.writeText(uri, 'foto')));
  await taruh('sebelum', 'a');
  await taruh('sebelum', 'b');
  act(tombol.kirim);
  await stempel.jawab(0, distempel('a'));
  expect(disimpan).not.toHaveBeenCalled();

  await stempel.jawab(1, distempel('b'));
  expect(disimpan.mock.calls).toEqual([[alamat('b-stempel'), null]]);
  expect(stempel.fungsi).toHaveBeenCalledTimes(2);
  screen.unmount();
  await until(async () => (await Promise.all(sisa.map((uri) => files.info(uri)))).every((info) => info === null));
});

test('a save goes on when its screen is taken away, and still waits for the stamp', async () => {
  const { tombol, stempel, disimpan, taruh } = await tampilkan();
  await taruh('sebelum', 'a');
  act(tombol.kirim);
  screen.unmount();
  await stempel.jawab(0, distempel('a'));
  expect(disimpan.mock.calls).toEqual([[alamat('a-stempel'), null]]);
});

test('a photo is still there when its screen is taken away during its stamp, for the copy of the form names it', async () => {
  const { jendela, stempel, taruh } = await tampilkan();
  const berkas = ['a', 'a-stempel'].map(alamat);
  await Promise.all(berkas.map((uri) => files.writeText(uri, 'foto')));
  await taruh('sebelum', 'a');
  jendela.isOpen = false;
  screen.unmount();
  await stempel.jawab(0, distempel('a'));
  await until(async () => (await files.info(alamat('a-stempel'))) === null);
  expect(await files.info(alamat('a'))).not.toBeNull();
});

test('a stamp has the time of the shot, waits three seconds for an address, and begins only once however the phone moves', async () => {
  jest.spyOn(geolocation, 'reverseGeocode').mockReturnValueOnce(new Promise(() => {}));
  const { form, stempel, taruh } = await tampilkan(HP);
  await taruh('sebelum', 'a', { stampedAt: -MINUTE_MS });
  expect(form.read()).toMatchObject({ latitude: '-3.3', koordinatSource: 'GPS' });
  expect(stempel.fungsi).not.toHaveBeenCalled();
  await advance(3000);
  act(() => receiver.moveTo({ ...HP, latitude: -3.4 }));
  await advance(4000);
  expect(stempel.fungsi.mock.calls).toMatchObject([[{ latitude: -3.3, address: null, timestamp: -MINUTE_MS }]]);
});

test('neither a photo without a place, whose phone slept before it was finished, nor its report gets that of the return', async () => {
  const { form, stempel, taruh } = await tampilkan(HP);
  const timestamp = -2 * MINUTE_MS;
  await taruh('sebelum', 'a', { stampedAt: timestamp });
  expect(stempel.fungsi.mock.calls).toMatchObject([[{ latitude: undefined, timestamp }]]);
  expect(form.read().latitude).toBe('');
});

test('on a weak signal a stamp names what the phone knows of a place nearby', async () => {
  await simpanAlamat(HP.latitude + 0.001, HP.longitude, 'Jl. Mawar');
  jest.spyOn(geolocation, 'reverseGeocode').mockReturnValueOnce(new Promise(() => {}));
  const { stempel, taruh } = await tampilkan(HP);
  await taruh('sebelum', 'a');
  await advance(3000);
  expect(stempel.fungsi.mock.calls).toMatchObject([[{ address: 'Jl. Mawar' }]]);
});

test('neither a photo nor the report gets the place where the phone was put away', async () => {
  const { form, stempel, taruh } = await tampilkan(HP);
  act(() => setAppState('background'));
  await advance(60_000);
  receiver.position = null;
  act(() => setAppState('active'));
  await taruh('sebelum', 'a');
  expect(stempel.fungsi.mock.calls).toMatchObject([[{ latitude: undefined, address: null }]]);
  expect(form.read().latitude).toBe('');
});

test('a photo that is removed before its stamp has begun leaves no file', async () => {
  jest.spyOn(geolocation, 'reverseGeocode').mockReturnValueOnce(new Promise(() => {}));
  const { stempel, taruh } = await tampilkan(HP);
  await files.writeText(alamat('a'), 'foto');
  await taruh('sebelum', 'a');
  await taruh('sebelum', null);
  screen.unmount();
  await until(async () => (await files.info(alamat('a'))) === null);
  expect(stempel.fungsi).not.toHaveBeenCalled();
});

test('a photo whose stamp failed is sent as it is, without a collage', async () => {
  const { form, tombol, stempel, disimpan, taruh } = await tampilkan();
  await taruh('sebelum', 'a');
  await taruh('sesudah', 'b', { source: 'gallery' });
  await stempel.jawab(0, { status: 'gagal', uri: alamat('a') });
  expect(newPhotoAt(form.read(), 'sebelum')).toMatchObject({ stage: 'unstamped', label: 'sebelum' });
  act(tombol.kirim);
  await advance();
  expect(disimpan.mock.calls).toEqual([[alamat('a'), null]]);
});

test('a collage is built ahead, and never sent for photos that were replaced since', async () => {
  const { tombol, kolase, disimpan, taruh } = await tampilkan();
  const galeri = { source: 'gallery', ...HP } as const;
  await taruh('sebelum', 'a', galeri);
  await taruh('sesudah', 'b', galeri);
  await Promise.all(['ab', 'ac'].map((nama) => files.writeText(alamat(nama), 'collage')));
  await kolase.jawab(0, alamat('ab'));
  await taruh('sesudah', 'c', galeri);
  act(tombol.kirim);
  await advance();
  await kolase.jawab(1, alamat('ac'));
  await advanceUntil(() => disimpan.mock.calls.length > 0);
  expect(kolase.fungsi.mock.calls).toMatchObject([[{ sesudahUri: alamat('b') }], [{ sesudahUri: alamat('c') }]]);
  expect(disimpan.mock.calls).toEqual([[alamat('a'), alamat('ac')]]);
});

describe('the point', () => {
  const TERBACA = { latitude: -8.65, longitude: 115.2, score: 90 };

  const TETAP = { state: 'failed', message: 'Koordinat tidak terbaca dari stempel — koordinat tidak diubah.' };

  test.each<[SumberKoordinat, string, object | null, object]>([
    ['MANUAL', 'is read', TERBACA, { latitude: '-8.65', koordinatSource: 'OCR', ocrStatus: { state: 'success' } }],
    ['MANUAL', 'is unreadable', null, { latitude: '1', koordinatSource: 'MANUAL', ocrStatus: TETAP }],
    ['MAP', 'is unreadable', null, { latitude: '1', koordinatSource: 'MAP', ocrStatus: TETAP }],
    ['GPS', 'is unreadable', null, { latitude: '', koordinatSource: 'MANUAL', ocrStatus: { state: 'failed' } }],
  ])('from %s, when the stamp of a gallery photo %s', async (koordinatSource, _, hasil, titik) => {
    const { form, bacaan, taruh } = await tampilkan();
    act(() => form.change({ latitude: '1', longitude: '2', koordinatSource }));
    await taruh('sebelum', 'a', { source: 'gallery' });
    await bacaan.jawab(0, hasil);
    expect(form.read()).toMatchObject(titik);
  });

  test('is read from the picture as it was picked, whose file goes with the form', async () => {
    const { bacaan, taruh } = await tampilkan();
    const utuh = { uri: alamat('utuh'), width: 9, height: 16 };
    await files.writeText(utuh.uri, 'foto');
    await taruh('sebelum', 'a', { source: 'gallery', utuh });
    expect(bacaan.fungsi.mock.calls).toEqual([[utuh.uri, undefined]]);
    await taruh('sebelum', null);
    screen.unmount();
    await until(async () => (await files.info(utuh.uri)) === null);
  });

  test.each(['retaken', 'typed'])('is not overwritten by a reading that ends after it was %s', async (cara) => {
    const { form, bacaan, taruh } = await tampilkan();
    await taruh('sebelum', 'a', { source: 'gallery' });
    if (cara === 'typed') act(() => form.change({ latitude: '-3.3' }));
    else await taruh('sebelum', 'b', { source: 'gallery', ...HP });
    await bacaan.jawab(0, TERBACA);
    expect(form.read().latitude).toBe('-3.3');
    expect(form.read().ocrStatus?.state).not.toBe('running');
  });

  test('is still read after a press on the send button that its check has refused', async () => {
    const { form, tombol, bacaan, taruh } = await tampilkan();
    await taruh('sebelum', 'a', { source: 'gallery' });
    act(tombol.kirim);
    expect(form.getState().error).toBe('Koordinat wajib diisi');
    await bacaan.jawab(0, TERBACA);
    expect(form.read().latitude).toBe('-8.65');
  });

  test('that came from a photo goes with it, but is not moved by a restored one', async () => {
    const { form, taruh } = await tampilkan(HP);
    const exif = { source: 'gallery', latitude: -8, longitude: 115 } as const;
    await taruh('sebelum', 'a', exif);
    expect(form.read()).toMatchObject({ latitude: '-8', koordinatSource: 'EXIF' });
    await taruh('sebelum', null);
    expect(form.read()).toMatchObject({ latitude: '-3.3', koordinatSource: 'GPS', ocrStatus: null });
    act(() => form.fill(changePhotos('sebelum', () => [newPhoto({ uri: 'x', width: 3, height: 4, ...exif })])));
    expect(form.read().latitude).toBe('-3.3');
  });

  test('stays when an older photo without a place of its own becomes the first, wherever the phone is by then', async () => {
    const { form, taruh } = await tampilkan(HP);
    await taruh('sebelum', 'a', HP);
    const kedua = newPhoto({ uri: alamat('b'), width: 3, height: 4, source: 'camera' });
    act(() => form.change(changePhotos('sebelum', (lama) => [...lama, kedua])));
    act(() => receiver.moveTo({ ...HP, latitude: -3.7 }));
    act(() => form.change(changePhotos('sebelum', () => [kedua])));
    expect(form.read()).toMatchObject({ latitude: '-3.3', koordinatSource: 'GPS' });
  });

  test('is read on request from the stamped photo, once, and stays when that fails', async () => {
    const { form, tombol, stempel, bacaan, taruh } = await tampilkan();
    await taruh('sebelum', 'a', HP);
    act(tombol.jalankanOcr);
    act(tombol.jalankanOcr);
    await stempel.jawab(0, distempel('a'));
    await bacaan.jawab(0, null);
    expect(bacaan.fungsi.mock.calls).toEqual([[alamat('a-stempel'), undefined]]);
    expect(form.read()).toMatchObject({ latitude: '-3.3', ocrStatus: { state: 'failed' } });
  });

  test('is read on request from a copy of a stored photo, which is then deleted, and counts as a change', async () => {
    const { form, tombol, bacaan } = await tampilkan();
    await files.writeText(alamat('lama'), 'foto');
    act(() => form.fill(changePhotos('sebelum', () => [storedPhoto(alamat('lama'), 0)])));
    act(tombol.jalankanOcr);
    await advanceUntil(() => bacaan.fungsi.mock.calls.length > 0);
    await bacaan.jawab(0, TERBACA);
    await advanceUntil(() => form.read().latitude === '-8.65');
    expect(form.getState().changes).toBe(1);
    expect(await files.info(bacaan.fungsi.mock.calls[0]![0] as string)).toBeNull();
    expect(await files.info(alamat('lama'))).not.toBeNull();
  });
});

test('new photos take the lowest places that no stored or queued photo holds', () => {
  const baru = (uri: string) => newPhoto({ uri, width: 3, height: 4, source: 'gallery' });
  const daftar = [
    baru('a'),
    storedPhoto('lama', 0),
    baru('b'),
    storedPhoto('lama', 3),
    storedPhoto('antre', 2),
    baru('c'),
  ];
  const hasil = fotoUntukKirim(daftar, { group: 'sebelum', label: 'Foto' });
  expect(hasil.map(({ uri, index, label }) => `${label}: ${uri}${index}`)).toEqual([
    'Foto 1: a1',
    'Foto 2: b4',
    'Foto 3: c5',
  ]);
});

test('a camera photo that gets no stamp reaches the album at once, and one from the gallery never', async () => {
  const { form } = await tampilkan();
  resetPhotoLibrary();
  await setSimpanKeGaleri(true);
  const tambah = (nama: string, source: PickedPhoto['source']) =>
    act(() => {
      const foto = newPhoto({ uri: alamat(nama), width: 3, height: 4, source }, { stamp: false });
      form.change(changePhotos('eviden', (lama) => [...lama, foto]));
    });
  await Promise.all(['galeri', 'kamera'].map((nama) => files.writeText(alamat(nama), nama)));
  tandaiHasilKamera(alamat('kamera'));
  tambah('galeri', 'gallery');
  tambah('kamera', 'camera');
  await until(() => testLibrary.photos.length > 0);
  expect(testLibrary.photos.map(({ bytes }) => Buffer.from(bytes).toString())).toEqual(['kamera']);
});

test('a photo that must stay has no delete button, and a list that is only read has no camera either', async () => {
  stopClock(0);
  const photos = {
    eviden: [storedPhoto('a', 0), { ...storedPhoto('b', 1), badge: 'ANTRE' }],
    kosong: [],
  };
  const form = createForm<WithPhotos>({ kind: 'new' }, { photos }, 'filling');
  const tombol = () => screen.getAllByRole('button').map(({ props }) => String(props.accessibilityLabel));
  renderPiece(<FotoMultiEditor form={form} tempat="eviden" label="Eviden" bisaDihapus={({ uri }) => uri === 'a'} />);
  await advance();
  expect(tombol()).toEqual(['Lihat Eviden 1', 'Hapus Eviden 1', 'Lihat Eviden 2', 'Tambah Eviden']);
  expect(screen.getByText('ANTRE')).toBeTruthy();

  screen.rerender(
    <>
      <FotoMultiEditor form={form} tempat="eviden" label="Eviden" hanyaBaca />
      <FotoMultiEditor form={form} tempat="kosong" label="Kosong" hanyaBaca />
      <SlotFoto form={form} tempat="kosong" label="Kondisi" tersimpan="c" hanyaBaca />
    </>,
  );
  await advance();
  expect(tombol()).toEqual(['Lihat Eviden 1', 'Lihat Eviden 2', 'Lihat Kondisi']);
});

test.each([
  ['that a new photo fills goes on to the place for the next one', false, 1],
  ['that only shows its photos begins with the first', true, 0],
])('a strip %s', async (_, hanyaBaca, kali) => {
  stopClock(0);
  const form = createForm<WithPhotos>({ kind: 'new' }, { photos: { eviden: [storedPhoto('a', 0)] } }, 'filling');
  renderPiece(<FotoMultiEditor form={form} tempat="eviden" label="Eviden" hanyaBaca={hanyaBaca} />);
  await advance();
  const deret = screen.UNSAFE_getByType(ScrollView);
  const keUjung = jest.spyOn(deret.instance as ScrollView, 'scrollToEnd').mockClear();
  fireEvent(deret, 'contentSizeChange', 408, 128);
  expect(keUjung).toHaveBeenCalledTimes(kali);
});

test('the second half of a double tap, which would delete the next photo too, asks first', async () => {
  stopClock(0);
  const eviden = ['a', 'b', 'c', 'd'].map((uri) => newPhoto({ uri, width: 3, height: 4, source: 'gallery' }));
  const form = createForm<WithPhotos>({ kind: 'new' }, { photos: { eviden } }, 'filling');
  renderPiece(<FotoMultiEditor form={form} tempat="eviden" label="Eviden" />);
  const sisa = () => photosAt(form.read(), 'eviden').map(({ uri }) => uri);
  const hapus = async (name: string) => {
    fireEvent.press(screen.getByRole('button', { name }));
    await advance();
  };
  await hapus('Hapus Eviden 2');
  await hapus('Hapus Eviden 2');
  expect([sisa(), screen.queryByText('Hapus Eviden 2 juga?') !== null]).toEqual([['a', 'c', 'd'], true]);
  await hapus('Hapus');
  expect(sisa()).toEqual(['a', 'd']);

  await advance(1000);
  await hapus('Hapus Eviden 1');
  expect(sisa()).toEqual(['d']);
});

const potret = (beda: Partial<PickedPhoto>) =>
  newPhoto({ uri: 'a', width: 3, height: 4, source: 'camera', ...beda }, { stamp: false });

test.each<[cerita: string, ambil: () => NewPhoto, ditanya: boolean]>([
  [
    'from before the work isn’t lost to a stray tap, nor to the one from after it',
    () => potret({ stampedAt: 1 }),
    true,
  ],
  ['of a draft isn’t either', () => photosFromDraft({ uri: 'a' })[0]!, true],
  ['that was just taken goes at once', () => potret({}), false],
  ['that the gallery still has does too', () => potret({ stampedAt: 1, source: 'gallery' }), false],
])('a photo %s', async (_, ambil, ditanya) => {
  stopClock(5 * MINUTE_MS);
  const form = createForm<WithPhotos>({ kind: 'new' }, { photos: { sebelum: [ambil()] } }, 'filling');
  renderPiece(<SlotFoto form={form} tempat="sebelum" label="Foto Sebelum" />);
  await advance();
  const kamera = () => screen.UNSAFE_getByType(InAppCameraModal).props as ComponentProps<typeof InAppCameraModal>;
  const potretLagi = () => kamera().onCapture(potret({ uri: 'b' }));
  const hapus = () => fireEvent.press(screen.getByRole('button', { name: 'Hapus Foto Sebelum' }));
  const sisa = [];
  for (const [aksi, lakukan] of [['Ganti', potretLagi] as const, ['Hapus', hapus] as const]) {
    act(() => void lakukan());
    await advance();
    expect(screen.queryByText(`${aksi} Foto Sebelum?`) !== null).toBe(ditanya);
    if (ditanya) fireEvent.press(screen.getByText('Batal'));
    await advance();
    sisa.push(newPhotoAt(form.read(), 'sebelum')?.uri);
  }
  expect(sisa).toEqual(ditanya ? ['a', 'a'] : ['b', undefined]);
});

test('a running stamp shows on its photo, so that its end moves nothing under the finger', async () => {
  stopClock(0);
  const diambil = newPhoto({ uri: 'a', width: 3, height: 4, source: 'camera' });
  const form = createForm<WithPhotos>({ kind: 'new' }, { photos: { sesudah: [diambil] } }, 'filling');
  renderPiece(<SlotFoto form={form} tempat="sesudah" label="Foto Sesudah" />);
  await advance();
  const foto = screen.getByRole('button', { name: 'Lihat Foto Sesudah' });
  expect(within(foto).getByText('Menstempel foto…')).toBeTruthy();
});

test.each([
  ['can do without it loses it once its author has confirmed that', { kondisi: [storedPhoto('lama', 0)] }, true],
  ['can only replace it shows no X', {}, false],
])('a slot with a stored photo that %s', async (_, photos, bisa) => {
  stopClock(0);
  const form = createForm<WithPhotos>({ kind: 'edit', id: 't1', mode: 'edit' }, { photos }, 'filling');
  renderPiece(<SlotFoto form={form} tempat="kondisi" label="Kondisi" tersimpan="lama" />);
  await advance();
  const hapus = screen.queryByRole('button', { name: 'Hapus Kondisi' });
  expect([screen.queryByRole('button', { name: 'Ganti Kondisi' }), hapus].map(Boolean)).toEqual([true, bisa]);
  if (!hapus) return;

  fireEvent.press(hapus);
  await advance();
  expect(photosAt(form.read(), 'kondisi')).toHaveLength(1);
  fireEvent.press(screen.getByRole('button', { name: 'Hapus' }));
  await advance();
  expect(photosAt(form.read(), 'kondisi')).toEqual([]);
});
