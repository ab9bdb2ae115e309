import { FOTO_GROUPS, LAPORAN_TYPES } from './jenis';
import { isLocalUri, validateFotoEnqueue, validateKoordinat, ValidationError, type FotoEnqueueInput } from './validasi';

const benar = { laporanType: 'temuan', laporanId: 't1', group: 'kondisi', index: 0, sourceUri: 'file:///a.jpg' };

function galatDari(periksa: () => void): Partial<ValidationError> | null {
  try {
    periksa();
    return null;
  } catch (failure) {
    return failure as ValidationError;
  }
}

test('the lists are complete and in their order', () => {
  expect(LAPORAN_TYPES).toHaveLength(12);
  expect(new Set(FOTO_GROUPS).size).toBe(48);
  expect([0, 6, 12, 13, 23, 24, 33, 38, 47].map((nomor) => FOTO_GROUPS[nomor])).toEqual([
    'sebelum',
    'r',
    'r_sebelum',
    'r_sesudah',
    'fn_sesudah',
    'eviden_gardu',
    'komponen:GARDU',
    'termal:GARDU',
    'pd:PHBTR',
  ]);
});

test.each([
  {},
  { index: 50, sourceUri: '/data/a.jpg', latitude: -90, longitude: 180, fileSize: 52_428_800 },
  { group: 'komponen:TRAFO', latitude: null, longitude: undefined, subPath: null, fotoHash: 'abc' },
])('a photo may be queued with %j', (lain) => {
  expect(galatDari(() => validateFotoEnqueue({ ...benar, ...lain } as FotoEnqueueInput))).toBeNull();
});

test.each<[object, string, string | RegExp]>([
  [{ laporanType: 'temuan_v2' }, 'laporanType', /./],
  [{ laporanId: '' }, 'laporanId', 'laporanId tidak boleh kosong'],
  [{ group: 'komponen:trafo' }, 'group', /./],
  [{ group: 'komponen:' }, 'group', /./],
  [{ index: 51 }, 'index', /./],
  [{ index: 1.5 }, 'index', /./],
  [{ sourceUri: '' }, 'sourceUri', 'sourceUri tidak boleh kosong'],
  [{ sourceUri: 'content://a' }, 'sourceUri', 'Path foto harus file:// atau absolute path'],
  [{ latitude: 90.1 }, 'latitude', /./],
  [{ longitude: NaN }, 'longitude', /./],
  [{ fileSize: 52_428_801 }, 'fileSize', 'File maksimal 50MB'],
  [{ laporanId: '', index: -1 }, 'laporanId', 'laporanId tidak boleh kosong'],
])('%j is refused', (lain, field, detail) => {
  const galat = galatDari(() => validateFotoEnqueue({ ...benar, ...lain } as FotoEnqueueInput));
  expect(galat).toBeInstanceOf(ValidationError);
  expect(galat).toMatchObject({ name: 'ValidationError', field, message: `${field}: ${galat?.detail}` });
  expect(galat?.detail).toMatch(detail);
});

test.each([
  [-0.5, 117.1, null],
  [0, 117.1, 'latitude: Latitude 0 tidak valid (belum ambil GPS?)'],
  [-0.5, 0, 'longitude: Longitude 0 tidak valid (belum ambil GPS?)'],
  [-91, 117.1, 'latitude: Latitude harus -90 s/d 90'],
  [-0.5, 181, 'longitude: Longitude harus -180 s/d 180'],
])('the position %d, %d: %s', (latitude, longitude, message) => {
  expect(galatDari(() => validateKoordinat(latitude, longitude))?.message ?? null).toBe(message);
});

test.each([
  ['file:///a.jpg', true],
  ['/a.jpg', true],
  ['content://a', true],
  ['ph://a', true],
  ['assets-library://a', true],
  ['https://server/foto/a.jpg', false],
  ['', false],
  [null, false],
])('%j lies on the phone: %s', (uri, local) => expect(isLocalUri(uri)).toBe(local));
