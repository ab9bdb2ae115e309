import { act, renderHook } from '@testing-library/react-native';

import { files } from '@/platform/files';
import { createForm } from '@/shared/form/form';
import { buatPenampung } from '@/shared/lokasi/penampung';
import { testHasil, testSesi } from '@/testing/inspeksi-rutin';
import { createTestJpeg } from '@/testing/jpeg';
import { emptyPhone } from '@/testing/phone';
import { signIn } from '@/testing/sign-in';
import { until } from '@/testing/until';

import { detailDariHp } from '../rekaman-server';
import { drafHasil, EDIT_HASIL } from './draf';
import { isianAwal } from './isian';
import { sasaranBaru, sasaranKoreksi, type Sasaran } from './sasaran';
import { useTitikHasil } from './use-titik';

beforeEach(async () => {
  await emptyPhone();
  signIn('u1');
});
afterEach(() => signIn(null));

const SESI = testSesi('s');
const baru = () => sasaranBaru(SESI, '1') as Sasaran;
function koreksi(fotoUrl: string | null = '/foto/h.jpg') {
  const lokal = { ...SESI, hasil: [testHasil('h', { latitude: -5, longitude: 114, fotoUrl })] };
  return sasaranKoreksi(
    {
      sesi: detailDariHp(lokal),
      segar: false,
      lokal,
      online: false,
      hariIni: '2025-04-10',
      user: { id: 'u1', role: 'INSPEKSI' },
    },
    { hasil: 'h', denganAlasan: false, antrean: { menunggu: false, ditolak: false, koreksiDitolak: false, foto: [] } },
  ) as Sasaran;
}

const TENANG = { isLoading: false, isRequested: false, error: null };
const di = (latitude: number) => ({ latitude, longitude: 114, accuracy: 8, timestamp: 0 });

/** The form of a result, and what happens to its point. Places are told by their latitude. */
function buka(sasaran: Sasaran) {
  const form = createForm({ kind: 'new' }, isianAwal(sasaran), 'filling');
  const lokasi = buatPenampung();
  const { result } = renderHook(() => useTitikHasil(form, lokasi));
  const aksi = result.current;
  const potret = async (source: 'camera' | 'gallery', latitude?: number) => {
    const uri = `${files.cache}${source}.jpg`;
    await files.writeBytes(uri, createTestJpeg({ width: 60, height: 80 }));
    const tempat = latitude === undefined ? {} : { latitude: -latitude, longitude: 114 };
    aksi.pakaiFoto({ uri, width: 60, height: 80, source, ...tempat });
    await until(() => form.read().titik.membaca === null);
  };
  return {
    form,
    hp: (latitude: number) => lokasi.set({ ...TENANG, location: di(-latitude) }),
    hpHilang: () => lokasi.set({ ...TENANG, location: null }),
    peta: () => aksi.pilihDiPeta(-7, 114),
    galeri: () => potret('gallery'),
    kamera: (latitude?: number) => potret('camera', latitude),
    /** Taps "GPS Saat Ini". The phone answers with these places, the last of which is the accurate one. */
    gps(...jawaban: number[]) {
      aksi.pakaiGps();
      lokasi.set({ ...TENANG, location: lokasi.get().location, isRequested: true });
      jawaban.forEach((latitude, ke) =>
        lokasi.set({ ...TENANG, location: di(-latitude), isRequested: ke < jawaban.length - 1 }),
      );
    },
    gpsGagal() {
      aksi.pakaiGps();
      lokasi.set({ ...TENANG, location: null, error: 'Gagal ambil lokasi' });
    },
    /** The app ends, and the form is opened again later. */
    bukaLagi() {
      const isian = form.read();
      const simpanan =
        sasaran.jenis === 'koreksi' ? EDIT_HASIL.kept!(isian) : drafHasil(isianAwal(sasaran)).toDraft(isian);
      form.fill(JSON.parse(JSON.stringify(simpanan)) as object);
    },
  };
}

type Langkah = (form: ReturnType<typeof buka>) => unknown;

/** Of a photo from the gallery that doesn’t tell where it was taken. 1 and 2 are the office and the way home, 3 is a pole. */
test.each<[string, () => Sasaran, Langkah[], string]>([
  ['it takes the phone’s position away', baru, [(f) => f.hp(1), (f) => f.galeri()], 'kosong'],
  ['it takes the place of the photo before away', baru, [(f) => f.kamera(3), (f) => f.galeri()], 'kosong'],
  ['its point doesn’t follow the phone', baru, [(f) => f.galeri(), (f) => f.hp(1)], 'kosong'],
  ['nor when the form is opened again', baru, [(f) => f.galeri(), (f) => f.bukaLagi(), (f) => f.hp(1)], 'kosong'],
  ['it leaves a pin on the map', baru, [(f) => f.hp(1), (f) => f.peta(), (f) => f.galeri(), (f) => f.hp(2)], 'PETA 7'],
  ['it leaves the stored point of a correction', koreksi, [(f) => f.hp(1), (f) => f.galeri()], 'TERSIMPAN 5'],
  ['"GPS Saat Ini" counts, until the accurate answer', baru, [(f) => f.galeri(), (f) => f.gps(1, 3)], 'GPS 3'],
  [
    'that answer stays, wherever the phone goes',
    baru,
    [(f) => f.galeri(), (f) => f.gps(3), (f) => f.hp(2), (f) => f.hpHilang()],
    'GPS 3',
  ],
  [
    'also when the form is opened again',
    baru,
    [(f) => f.galeri(), (f) => f.gps(3), (f) => f.bukaLagi(), (f) => f.hp(2)],
    'GPS 3',
  ],
  [
    'and in a correction that was left while the phone still searched',
    koreksi,
    [(f) => f.hp(3), (f) => f.galeri(), (f) => f.gps(), (f) => f.bukaLagi(), (f) => f.hp(2)],
    'GPS 3',
  ],
  ['also of a correction with its stored photo', koreksi, [(f) => f.gps(3), (f) => f.hp(2)], 'GPS 3'],
  ['or without any', () => koreksi(null), [(f) => f.gps(3), (f) => f.bukaLagi(), (f) => f.hp(2)], 'GPS 3'],
  [
    'what the phone finds after it has failed to doesn’t count',
    baru,
    [(f) => f.galeri(), (f) => f.gpsGagal(), (f) => f.hpHilang(), (f) => f.hp(2)],
    'kosong',
  ],
  ['a photo from the camera brings its own place', baru, [(f) => f.galeri(), (f) => f.kamera(3)], 'FOTO 3'],
  ['or that of the phone', baru, [(f) => f.galeri(), (f) => f.kamera(), (f) => f.hp(3)], 'GPS 3'],
])('%s', async (_, sasaran, langkah, harapan) => {
  const layar = buka(sasaran());
  for (const satu of langkah) await act(async () => void (await satu(layar)));
  const isian = layar.form.read();
  const { lokasi } = isian.titik;
  expect(lokasi ? `${lokasi.sumber} ${-lokasi.latitude}` : 'kosong').toBe(harapan);
});
