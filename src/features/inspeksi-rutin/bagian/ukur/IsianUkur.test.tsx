import { act, fireEvent, screen } from '@testing-library/react-native';

import type { InAppCameraModal } from '@/components/camera/InAppCameraModal';
import { createForm } from '@/shared/form/form';
import { photosAt, type WithPhotos } from '@/shared/form/photos';
import { useField } from '@/shared/form/use-form';
import { stopClock } from '@/testing/clock';
import { renderPiece } from '@/testing/render';

import type { UkurIsian } from '../../aturan/nilai-ukur';
import { AMBANG_BAWAAN, type PengukuranTier2 } from '../../aturan/ukur';
import { fotoUkurTersimpan, ukurIsianDari } from '../../form/ukur';
import { IsianUkur, type IsianUkurProps } from './IsianUkur';

type Kamera = Parameters<typeof InAppCameraModal>[0];
let kamera: Kamera;
jest.mock('@/components/camera/InAppCameraModal', () => ({
  InAppCameraModal(props: Kamera) {
    kamera = props;
    return null;
  },
}));

const TEMPAT = { THERMOVISION: 'termal', PD: 'pd' };
const TERSIMPAN: PengukuranTier2[] = [
  {
    alat: 'THERMOVISION',
    suhuTitikC: 65,
    titikUkur: 'FCO',
    tingkat: 'NORMAL',
    tingkatOtomatis: 'NORMAL',
    tingkatManual: null,
    alasanKoreksi: null,
    fotoUrls: ['https://server/a.jpg', 'https://server/b.jpg'],
  },
];

const fotoTergambar = () => act(() => new Promise(setImmediate));

async function tampilkan(beda: Partial<IsianUkurProps> = {}) {
  const awal = { photos: fotoUkurTersimpan(TERSIMPAN, TEMPAT), ukur: ukurIsianDari(TERSIMPAN) };
  const form = createForm<WithPhotos & { ukur: UkurIsian }>({ kind: 'new' }, awal, 'filling');
  function Layar() {
    const [ukur] = useField(form, 'ukur');
    return (
      <IsianUkur
        form={form}
        tempat={TEMPAT}
        nilai={ukur}
        onUbah={(ubah) => form.change((isian) => ({ ukur: ubah(isian.ukur) }))}
        alatTersedia={['PD', 'THERMOVISION', 'X']}
        ambang={AMBANG_BAWAAN}
        tersimpan={TERSIMPAN}
        {...beda}
      />
    );
  }
  renderPiece(<Layar />);
  await fotoTergambar();
  return form;
}

afterEach(() => jest.useRealTimers());

test('a stored level holds until its value changes, and a corrected one needs its reason', async () => {
  await tampilkan();
  expect(screen.getByText('Tingkat tersimpan (ambang saat itu) · hasil Baik')).toBeTruthy();
  fireEvent.changeText(screen.getByLabelText('Suhu titik'), '66');
  expect(screen.getByText('Jadi temuan')).toBeTruthy();

  fireEvent.press(screen.getByLabelText('Koreksi tingkat Thermovision'));
  fireEvent.press(screen.getByText('Ikut hitungan (Waspada)'));
  fireEvent.press(screen.getAllByText('Kritis').at(-1)!);
  expect(screen.getByText('Dikoreksi dari Waspada · jadi temuan')).toBeTruthy();
  expect(screen.getByLabelText(/^Tingkat Kritis \(dikoreksi\) · Waspada ≥ 60 °C/)).toBeTruthy();
  expect(screen.getByPlaceholderText('Mis. klem berubah warna')).toBeTruthy();
});

test('an instrument gets its photos after the camera has closed, once each and at most five', async () => {
  const form = await tampilkan({ bolehHapusFotoLama: false, catatanFotoLama: 'Dipertahankan' });
  expect(screen.getByText('Dipertahankan')).toBeTruthy();
  expect(screen.queryByLabelText('Hapus foto')).toBeNull();
  fireEvent.press(screen.getByLabelText('Tambah foto (kamera atau galeri)'));
  expect(kamera).toMatchObject({ visible: true, multipleGalleryLimit: 3 });

  act(() => kamera.onClose());
  const foto = (uri: string) => ({ uri, width: 3, height: 4, source: 'camera' as const });
  act(() => ['c', 'c', 'd', 'e', 'f'].forEach((uri) => kamera.onCapture(foto(uri))));
  await fotoTergambar();
  expect(photosAt(form.read(), 'termal')).toMatchObject([
    ...[{ stage: 'stored' }, { stage: 'stored' }],
    ...['c', 'd', 'e'].map((uri) => ({ uri, stage: 'ready' })),
  ]);
  expect(screen.queryByLabelText('Tambah foto (kamera atau galeri)')).toBeNull();
  expect(screen.getAllByLabelText('Hapus foto')).toHaveLength(3);
});

test("a double tap on a photo's X takes out one photo", async () => {
  const form = await tampilkan();
  stopClock();
  for (const _ of [1, 2]) fireEvent.press(screen.getAllByLabelText('Hapus foto')[0]!);
  expect(photosAt(form.read(), 'termal')).toHaveLength(1);
});
