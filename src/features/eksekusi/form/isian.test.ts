import { kunciDariTemuan, tempatDariTemuan } from '@/features/temuan/untuk-laporan';
import { newPhoto } from '@/shared/form/photos';

import { VARIAN_P0, VARIAN_ROW } from '../varian';
import { isianBaru, isianDariTemuan, periksaBaru, periksaEdit, pohonTemuan, type IsianEksekusi } from './isian';
import { asalKoordinat } from './telemetri';

const foto = [newPhoto({ uri: 'file:///a.jpg', width: 3, height: 4, source: 'gallery' })];
const WILAYAH = { up3: 'Lawaro', ulp: 'Kota', penyulang: 'Mawar', zona: 'Z1', segmen: 'S12' };
const LENGKAP: IsianEksekusi = {
  ...isianBaru('2026-01-05'),
  ...WILAYAH,
  latitude: '-3.316',
  longitude: '114.59',
  jenisPohon: 'Jati',
  kondisi: ['Dalam Kota'],
  photos: { sebelum: foto, sesudah: foto },
};

test.each([
  [VARIAN_ROW, {}, null],
  [VARIAN_P0, { subUlp: ' ' }, 'Sub-ULP wajib'],
  [VARIAN_ROW, { zona: '', jumlah: 0 }, 'Zona wajib'],
  [VARIAN_ROW, { latitude: '', photos: {} }, 'Latitude wajib diisi'],
  [VARIAN_ROW, { longitude: '181' }, 'Longitude maksimal 180'],
  [VARIAN_ROW, { photos: { sebelum: foto } }, 'Foto sesudah wajib diisi'],
])('a new report is checked rule by rule (case %#)', (varian, beda, pesan) => {
  expect(periksaBaru(varian, { ...LENGKAP, ...beda })).toBe(pesan);
});

const TANPA_TITIK = { latitude: '', longitude: '' };

test.each<[Partial<IsianEksekusi>, Partial<IsianEksekusi>, string | null]>([
  [{}, { jumlah: 3 }, null],
  [{}, { latitude: '114.59' }, 'Latitude maksimal 90'],
  [{}, { segmen: '' }, 'Segmen wajib'],
  [{}, TANPA_TITIK, 'Latitude wajib diisi'],
  [{}, { latitude: '', longitude: '122.7' }, 'Latitude wajib diisi'],
  [TANPA_TITIK, { jumlah: 3 }, null],
  [TANPA_TITIK, { longitude: '122.7' }, 'Latitude wajib diisi'],
])('an old report without conditions, and with %j, edited with %j says %s', (awal, beda, pesan) => {
  const lama = { ...LENGKAP, kondisi: [], ...awal };
  expect(periksaEdit({ ...lama, ...beda }, lama)).toBe(pesan);
});

test.each([
  [{ ...WILAYAH, latitude: -3.3, longitude: 114.5 }, '-3.3', { wilayah: true, titik: true }],
  [{ ...WILAYAH, segmen: null, latitude: -3.3 }, '', { wilayah: false, titik: false }],
  [{ ...WILAYAH, latitude: 0, longitude: 0 }, '', { wilayah: true, titik: false }],
])('a finding fills and locks only what it has (case %#)', (isi, latitude, terkunci) => {
  const temuan = { id: 't1', ...isi };
  const kosong = isianBaru('2026-01-05', 't1');
  const isian = { ...kosong, ...tempatDariTemuan(temuan, kosong) };
  expect(isian).toMatchObject({ zona: 'Z1', latitude });
  expect(kunciDariTemuan(temuan, isian)).toEqual(terkunci);
});

test('a finding gives the species only if it names one, and not what is wrong with the tree', () => {
  const pohon = (jenis: string) => pohonTemuan({ id: 't1', items: [{ jenis }] }, ['Bambu', 'Jati']);
  expect([pohon('Bambu'), pohon('Pohon kurang dari 1 m dari konduktor')]).toEqual(['Bambu', null]);
});

test.each([
  [[8, 2], 1, 10],
  [[null], 1, 1],
  [[8], 3, 3],
])('a finding with %j trees changes the number of a new report from %i to %i', (pohon, sebelum, jumlah) => {
  const items = [...pohon.map((satu) => ({ kategori: 'Vegetasi', jumlah: satu })), { kategori: 'Isolator', jumlah: 3 }];
  const isian = { ...isianBaru('2026-01-05', 't1'), jumlah: sebelum };
  expect({ ...isian, ...isianDariTemuan({ id: 't1', items }, isian) }).toMatchObject({ jumlah });
});

const dibaca = { koordinatSource: 'OCR', ocrTerakhir: { latitude: -3.316, longitude: 114.59, score: 80 } } as const;

test.each<[Partial<IsianEksekusi>, object]>([
  [dibaca, { event: 'ocr_success_accepted', ocrScore: 80, distanceOcrToFinalMeters: 0 }],
  [
    { ...dibaca, latitude: '-3.316045' },
    { event: 'ocr_success_override', distanceOcrToFinalMeters: 5 },
  ],
  [{ ...dibaca, koordinatSource: 'MAP' }, { event: 'manual_pin' }],
  [{ ocrStatus: { state: 'failed', message: '' } }, { event: 'ocr_failed_manual' }],
  [{}, { event: 'manual_typed' }],
])('the log tells where the point came from (case %#)', (beda, catatan) => {
  expect(asalKoordinat({ ...LENGKAP, ...beda })).toMatchObject(catatan);
});
