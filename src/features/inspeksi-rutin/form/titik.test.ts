/*
 * Replays short lists of events through the reducer that holds a result's point, then compares the
 * source and latitude that are left. The events carry different latitudes, so the expected text
 * also shows which of them won. The last test turns stored points into form points and back.
 */
import { TANPA_TITIK, titikDariSusulan, titikSesudah, titikSusulan, type AcaraTitik } from './titik';

const DI = (latitude: number) => ({ latitude, longitude: 114 });
const posisi = (latitude: number) => ({ jenis: 'posisi', posisi: { ...DI(latitude), accuracy: 8 } }) as const;
/**
 * Without a latitude the spread adds nothing, so the photo has no coordinates at all. Zero would
 * count as missing too.
 */
const foto = (source: 'camera' | 'gallery', latitude?: number) => ({ source, ...(latitude && DI(latitude)) });
const kamera = (latitude?: number) => ({ jenis: 'kamera', foto: foto('camera', latitude) }) as const;
const galeri = (latitude?: number) => ({ jenis: 'galeri', foto: foto('gallery', latitude) }) as const;
const peta = { jenis: 'peta', titik: DI(7) } as const;
/**
 * Shares its `nomor` with `terbaca`: a reading's result is taken only while that number is the one
 * being awaited.
 */
const baca = { jenis: 'baca', nomor: 1, message: 'Membaca' } as const;
const terbaca = { jenis: 'terbaca', nomor: 1, titik: DI(9), message: 'Terbaca' } as const;
const gps = { jenis: 'gps', posisi: null } as const;

// For example, in the "once" row `gps` keeps FOTO 3 but starts the wait, `posisi(1)` gives GPS 1
// and ends it, `kamera(4)` gives FOTO 4, and `posisi(2)` then changes nothing.
test.each<[string, AcaraTitik[], string]>([
  ['the point follows the phone', [posisi(1), posisi(2)], 'GPS 2'],
  ['a photo’s place holds against a later position', [posisi(1), kamera(3), posisi(2)], 'FOTO 3'],
  ['a photo without a place leaves the point to the phone', [posisi(1), kamera(), posisi(2)], 'GPS 2'],
  ['a phone that is lost leaves no old place behind', [posisi(1), { jenis: 'posisi', posisi: null }], 'kosong'],
  ['nor does a photo that is retaken without a place', [kamera(3), kamera()], 'kosong'],
  ['a new photo’s place replaces that of the map', [peta, kamera(3)], 'FOTO 3'],
  ['"GPS Saat Ini" takes the next position, once', [kamera(3), gps, posisi(1), kamera(4), posisi(2)], 'FOTO 4'],
  ['a place chosen after "GPS Saat Ini" isn’t replaced by its fix', [gps, peta, posisi(1)], 'PETA 7'],
  ['a reading counts after a mere new position', [posisi(1), baca, posisi(2), terbaca], 'OCR 9'],
  ['a reading that is late changes nothing', [baca, peta, terbaca], 'PETA 7'],
  ['nor does one of a photo that was released', [galeri(), baca, { jenis: 'lepas' }, terbaca], 'kosong'],
  ['nor one that a save has overtaken', [posisi(1), baca, { jenis: 'simpan' }, terbaca], 'GPS 1'],
  ['a save ends the wait for the phone too', [kamera(3), gps, { jenis: 'simpan' }, posisi(1)], 'FOTO 3'],
  ['of two readings the later one counts', [baca, { ...baca, nomor: 2 }, terbaca], 'kosong'],
  ['a past patrol’s photo gives its place, and takes it along', [galeri(3), galeri()], 'kosong'],
  ['a pin on the map outlives its photos', [peta, galeri(3), baca, { ...terbaca, hargaiPeta: true }], 'PETA 7'],
])('%s', (_, acara, hasil) => {
  // All rows can start from the same constant because the reducer returns new objects instead of
  // changing the old state.
  const { lokasi } = acara.reduce(titikSesudah, TANPA_TITIK);
  expect(lokasi ? `${lokasi.sumber} ${lokasi.latitude}` : 'kosong').toBe(hasil);
});

test('a late entry’s point comes back as it was stored, and is never the phone’s', () => {
  for (const sumber of ['EXIF', 'OCR', 'PETA'] as const) {
    // Only an OCR point keeps its `keyakinan` on the way back.
    const titik = { ...DI(3), sumber, ...(sumber === 'OCR' && { keyakinan: 'LOW' as const }) };
    expect(titikSusulan(titikDariSusulan(titik))).toEqual(titik);
  }
  expect(titikDariSusulan({ ...DI(3), sumber: 'TIANG' })).toBeNull();
  expect(titikSusulan(titikSesudah(TANPA_TITIK, posisi(1)).lokasi)).toBeNull();
});
