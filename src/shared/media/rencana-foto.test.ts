import {
  batasUkuran,
  klasifikasiOrientasi,
  ORIENTASI_LANSKAP_KANAN as KANAN,
  ORIENTASI_LANSKAP_KIRI as KIRI,
  ORIENTASI_POTRET as POTRET,
  pilihUkuranTangkapan,
  PIKSEL_TANGKAPAN_RINGAN,
  rencanaNormalisasi,
  sudutTegak,
  type CaraPegang,
  type Orientasi,
} from './rencana-foto';

/** Sizes as in "4000x3000"; of the crop, where it begins follows after "+". */
function rencana(ukuran: string, pegang: CaraPegang = {}) {
  const [lebar = 0, tinggi = 0] = ukuran.split('x').map(Number);
  const hasil = rencanaNormalisasi({ lebar, tinggi, ...pegang });
  const potong = hasil.potong && `${hasil.potong.width}x${hasil.potong.height}`;
  const awal = hasil.potong && `+${hasil.potong.originX}+${hasil.potong.originY}`;
  return {
    potong: potong && `${potong}${awal}`,
    langkah: hasil.ubahUkuran.map(({ width, height }) => `${width}x${height}`).join(' '),
    putar: hasil.putar,
    akhir: `${hasil.lebar}x${hasil.tinggi}`,
  };
}

test.each([
  ['4000x2250', '3000x2250+500+0', '1600x1200', '1600x1200'],
  ['2250x4001', '2250x3000+0+500', '1200x1600', '1200x1600'],
  ['8000x6000', null, '4000x3000 2000x1500 1600x1200', '1600x1200'],
  ['2000x2000', '1500x2000+250+0', '1200x1600', '1200x1600'],
  ['1920x1080', '1440x1080+240+0', '', '1440x1080'],
  ['1700x1276', null, '1600x1200', '1600x1200'],
  ['1600x1200', null, '', '1600x1200'],
  ['800x600', null, '', '800x600'],
])('a photo of %s is cropped to %s and resized to %s', (ukuran, potong, langkah, akhir) => {
  expect(rencana(ukuran)).toEqual({ potong, langkah, putar: 0, akhir });
});

test.each<[string, CaraPegang, number, string]>([
  ['4000x3000', { orientasi: POTRET, sudut: 5 }, 90, '1200x1600'],
  ['4000x3000', { orientasi: POTRET, sudut: null }, 90, '1200x1600'],
  ['4000x3000', { orientasi: POTRET, sudut: -19 }, 90, '1200x1600'],
  ['4000x3000', { orientasi: POTRET, sudut: -20 }, -90, '1200x1600'],
  ['4000x3000', { orientasi: POTRET, sudut: -160 }, -90, '1200x1600'],
  ['4000x3000', { orientasi: POTRET, sudut: -161 }, 90, '1200x1600'],
  ['4000x3000', { orientasi: POTRET, sudut: 40, kamera: 'front' }, -90, '1200x1600'],
  ['4000x3000', { orientasi: KIRI }, 0, '1600x1200'],
  ['3000x4000', { orientasi: POTRET, sudut: 90 }, 0, '1200x1600'],
  ['3000x4000', { orientasi: KIRI }, -90, '1600x1200'],
  ['3000x4000', { orientasi: KIRI, kamera: 'front' }, 90, '1600x1200'],
  ['3000x4000', { orientasi: KANAN }, 90, '1600x1200'],
  ['600x800', { orientasi: KANAN }, 90, '800x600'],
])('a capture of %s with %j is turned by %d', (ukuran, pegang, putar, akhir) => {
  expect(rencana(ukuran, pegang)).toMatchObject({ putar, akhir });
});

test.each([
  [4000, 2250, { width: 1600, height: 900 }],
  [1200, 1700, { width: 1129, height: 1600 }],
  [1600, 1200, null],
  [0, 5000, null],
])('a picture of %d × %d is scaled to %j', (lebar, tinggi, batas) => {
  expect(batasUkuran(lebar, tinggi)).toEqual(batas);
});

const UKURAN_KAMERA = ['4000x3000', ' 2592x1944 ', '1944x2592', '1920x1080', '2048x1536', '0x0', 'besar', '800x600 px'];

test.each([
  [UKURAN_KAMERA, undefined, '2592x1944'],
  [UKURAN_KAMERA, PIKSEL_TANGKAPAN_RINGAN, '2048x1536'],
  [['1920x1080', '1280x720'], undefined, null],
])('of %j, within %d pixels, the camera takes %s', (daftar, maks, terpilih) => {
  expect(pilihUkuranTangkapan(daftar, maks)).toBe(terpilih);
});

/** Gravity in a phone that is turned by so many degrees and leans back a little. */
function gravitasi(sudut: number): [number, number, number] {
  const radian = (sudut * Math.PI) / 180;
  return [-9 * Math.sin(radian), -9 * Math.cos(radian), -3];
}

test.each([0, 40, -90, 179])('a phone turned by %d degrees is measured so', (sudut) => {
  expect(sudutTegak(...gravitasi(sudut))).toBeCloseTo(sudut);
});

test.each<[string, Orientasi, number[], Orientasi[]]>([
  ['to the left and back', POTRET, [50, 60, 40, 30], [POTRET, KIRI, KIRI, POTRET]],
  ['to the right and over', POTRET, [-60, -130, -150, -120], [KANAN, KANAN, POTRET, KANAN]],
  ['from one side to the other', KIRI, [-90], [KANAN]],
])('a phone that is turned %s changes its orientation late', (_name, awal, sudut, expected) => {
  let orientasi = awal;
  expect(sudut.map((satu) => (orientasi = klasifikasiOrientasi(...gravitasi(satu), orientasi)))).toEqual(expected);
});

test.each([
  [0, 0, 0],
  [4, 0, -9],
])('a phone that lies flat (%d, %d, %d) keeps what it had', (...flat) => {
  expect(sudutTegak(...flat)).toBeNull();
  expect(klasifikasiOrientasi(...flat, KANAN)).toBe(KANAN);
});

test('both run in the callback of the sensor, where only numbers and each other exist', () => {
  const known = [sudutTegak, klasifikasiOrientasi] as unknown as { __closure: Record<string, unknown> }[];
  const reached = known.flatMap(({ __closure }) => Object.values(__closure));
  expect(reached.filter((value) => typeof value !== 'number')).toEqual([sudutTegak]);
});
