import { act, fireEvent, screen } from '@testing-library/react-native';

import { TITIK_KOSONG, titikDari, type Titik } from '@/components/form/titik/aturan';
import { receiver } from '@/platform/location/index.node';
import { photosFromDraft, photosToDraft } from '@/shared/form/draft-data';
import { createForm } from '@/shared/form/form';
import type { Opening } from '@/shared/form/opening';
import { newPhoto, type WithPhotos } from '@/shared/form/photos';
import { setGarisJtm } from '@/shared/lokasi/garis-jtm';
import { usePenampungLokasi } from '@/shared/lokasi/penampung';
import { wilayahMemory } from '@/shared/wilayah/wilayah-memory';
import { advance } from '@/testing/clock';
import { emptyPhone } from '@/testing/phone';
import { renderWithPlace } from '@/testing/place';
import { renderPiece } from '@/testing/render';
import { deliver, emptyReplica } from '@/testing/replika';
import { signIn } from '@/testing/sign-in';

import { BagianKoordinat } from './BagianKoordinat';
import { BagianWilayah } from './BagianWilayah';
import { WILAYAH_KOSONG, type Wilayah } from './wilayah';

const KOTA = { up3: 'Lawaro', ulp: 'Lawaro Kota', penyulang: 'Mawar', zona: 'Z1', segmen: 'Segmen Balai' };
const TOMPEHA = { ...KOTA, ulp: 'Tompeha', segmen: 'Segmen Dermaga' };

beforeAll(emptyPhone);
beforeEach(emptyReplica);

test.each<[string, Opening, { segmen: string; ulpTetap: boolean }]>([
  ['an edit stays in the unit', { kind: 'edit', id: 'L1', mode: 'edit' }, { segmen: 'Segmen Balai', ulpTetap: true }],
  ['a draft can still move', { kind: 'draft', draftId: 'd_1_a' }, { segmen: 'Segmen Dermaga', ulpTetap: false }],
])('after its author’s move, %s, and the segments of that are offered', async (_, opening, { segmen, ulpTetap }) => {
  signIn({ ulp: 'Tompeha' });
  await deliver('master_penyulang', [KOTA, TOMPEHA]);
  const form = createForm(opening, { ...TITIK_KOSONG, ...KOTA, segmen: 'Segmen Pasar', subUlp: '' }, 'filling');
  function Layar() {
    return <BagianWilayah form={form} lokasi={usePenampungLokasi()} memory={wilayahMemory} unitTetap />;
  }
  renderPiece(<Layar />);
  // The last areas are read from the phone once the shortcuts are drawn.
  await act(async () => {
    fireEvent.press(screen.getByRole('button', { name: /^Ubah wilayah/ }));
    await wilayahMemory.list('u1');
  });
  fireEvent.press(screen.getByText('Pilih manual'));
  expect(screen.getByRole('button', { name: /^ULP/, disabled: ulpTetap })).toBeTruthy();

  const cari = screen.getByPlaceholderText('Cari segmen, penyulang, atau zona…');
  fireEvent(cari, 'focus');
  fireEvent.changeText(cari, 'Segmen');
  expect(screen.getAllByText(/^Segmen (Balai|Dermaga)$/).map(({ props }) => props.children as string)).toEqual([
    segmen,
  ]);
});

test.each([
  ['its photo was taken at a roughly known place', 'EXIF', true],
  ['that was the phone’s own, too', 'GPS', true],
  ['the point was set on the map', 'MAP', false],
] as const)('the segment nearest to a draft’s point is called a guess where %s', async (_, sumber, diragukan) => {
  signIn('u1');
  const titik = { latitude: -4, longitude: 122.5 };
  const foto = newPhoto({ uri: 'file:///foto.jpg', width: 4, height: 3, source: 'camera', ...titik, accuracy: 300 });
  const isian: Titik & Wilayah & WithPhotos = {
    ...TITIK_KOSONG,
    ...titikDari(titik, sumber),
    ...WILAYAH_KOSONG,
    photos: { kondisi: photosFromDraft(photosToDraft([foto])) },
  };
  const form = createForm({ kind: 'new' }, isian, 'filling');
  const coords = [-0.1, 0.1].map((beda) => [titik.latitude, titik.longitude + beda] as const);
  const berhenti = setGarisJtm({ lines: [{ id: 'g1', ...KOTA, coords }], isLoading: false });
  function Layar() {
    return <BagianWilayah form={form} lokasi={usePenampungLokasi()} memory={wilayahMemory} />;
  }
  renderPiece(<Layar />);
  await act(async () => void (await wilayahMemory.list('u1')));
  screen.getByText('Segmen Balai');
  expect(screen.queryByText('Akurasi GPS ±300 m — periksa lagi segmennya.') !== null).toBe(diragukan);
  act(berhenti);
});

test('the nearest segments say that none is chosen, until a feeder is', async () => {
  signIn('u1');
  const titik: Titik = { ...TITIK_KOSONG, ...titikDari({ latitude: -4, longitude: 122.5 }, 'MAP') };
  const form = createForm({ kind: 'new' }, { ...titik, ...WILAYAH_KOSONG }, 'filling');
  const coords = [122.4, 122.6].map((longitude) => [-4, longitude] as const);
  const berhenti = setGarisJtm({ lines: [{ id: 'g1', ...KOTA, coords }], isLoading: false });
  renderWithPlace((lokasi) => <BagianWilayah form={form} lokasi={lokasi} memory={wilayahMemory} />);
  await advance(1000);
  screen.getByText('Belum ada yang dipilih.');
  act(() => form.change({ penyulang: 'Mawar' }));
  expect(screen.queryByText('Belum ada yang dipilih.')).toBeNull();
  act(berhenti);
});

test.each([
  ['the form’s', true],
  ['the phone’s', false],
])('a segment picked around %s rough place is a guess once the exact one lies elsewhere', async (_, diForm) => {
  signIn('u1');
  const form = createForm({ kind: 'new' }, { ...TITIK_KOSONG, ...WILAYAH_KOSONG }, 'filling');
  const garis = (id: string, latitude: number, segmen: string) => {
    return { id, ...KOTA, segmen, coords: [114.4, 114.6].map((longitude) => [latitude, longitude] as const) };
  };
  const lines = [garis('g1', -3.4, 'Segmen Balai'), garis('g2', -3.41, 'Segmen Pasar')];
  const berhenti = setGarisJtm({ lines, isLoading: false });
  renderWithPlace((lokasi) => (
    <>
      <BagianKoordinat form={form} lokasi={lokasi} />
      <BagianWilayah form={form} lokasi={lokasi} memory={wilayahMemory} />
    </>
  ));
  await advance(1000);
  const pindah = (latitude: number, accuracy: number) =>
    act(() => receiver.moveTo({ latitude, longitude: 114.5, accuracy, timestamp: Date.now() }));
  const pakaiGps = () => fireEvent.press(screen.getByRole('button', { name: /^GPS Saat Ini/ }));
  pindah(-3.4, 900);
  if (diForm) pakaiGps();
  await advance(1000);
  fireEvent.press(screen.getByText('Segmen Balai'));
  const tanda = () => screen.queryByText(/^Segmen ini dipilih saat posisi masih perkiraan/);
  expect(tanda()).toBeNull();
  pindah(-3.41, 8);
  if (!diForm) pakaiGps();
  await advance(1000);
  expect([form.read().latitude, tanda()]).toEqual(['-3.41', expect.anything()]);
  act(berhenti);
});
