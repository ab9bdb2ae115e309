import { teksOffline, teksPeranUnit } from './identitas';
import { gerakKamera, type PeristiwaKamera } from './kamera';

const titik = (id: string, latitude: number, longitude: number) => ({ id, latitude, longitude });
const MARKERS = [titik('WO:1', -8, 115), titik('WO:2', -8.5, 115.5)];
const GARIS = { id: 'segmen:1', coords: [1, 2, 3, 4].map((lat) => [lat, 100] as const) };
const saring = (segmen: string | null): PeristiwaKamera => ({
  jenis: 'saring',
  nilai: { daftar: [{ penyulang: 'Anggrek', zona: segmen && 'Zona 1', segmen }] },
});

test.each<[string, PeristiwaKamera, object | null]>([
  ['begins at the user', { jenis: 'awal', posisi: { lat: 1, lng: 2 } }, { lat: 1, lng: 2, zoom: 13, instant: true }],
  ['or else at the first work', { jenis: 'awal', posisi: null }, { lat: -8, lng: 115, zoom: 13, instant: true }],
  ['follows a highlighted marker', { jenis: 'sorot', kunci: 'WO:2' }, { lat: -8.5, lng: 115.5 }],
  ['or the middle of a line', { jenis: 'sorot', kunci: 'segmen:1' }, { lat: 3, lng: 100 }],
  ['stays for what is not on the map', { jenis: 'sorot', kunci: 'draf:1' }, null],
  ['stays when a filter was cleared', { jenis: 'saring', nilai: { daftar: [] } }, null],
  ['highlights the one line of a filtered segment', saring('Segmen 1'), { sorot: 'segmen:1' }],
  ['leaves work that a search found to the highlight', { jenis: 'cari', marker: MARKERS[0]! }, null],
  [
    'flies to an asset that a search found',
    { jenis: 'cari', marker: titik('aset:gardu:1', 5, 6) },
    { lat: 5, lng: 6, zoom: 17 },
  ],
])('the map %s', (_, peristiwa, gerak) => {
  expect(gerakKamera(peristiwa, { markers: MARKERS, lines: [GARIS] })).toEqual(gerak);
});

test('a filtered feeder shows all that is left of the work, and nothing moves where nothing is left', () => {
  expect(gerakKamera(saring(null), { markers: MARKERS, lines: [] })).toMatchObject({ lat: -8.25, lng: 115.25 });
  expect(gerakKamera(saring(null), { markers: [], lines: [] })).toBeNull();
});

test.each([
  [{ ulp: 'ULP  satu dua', up3: 'x' }, 'Har ROW · ULP Satu Dua'],
  [{ ulp: 'ALL', up3: 'up3 satu' }, 'Har ROW · UP3 Satu'],
  [{ ulp: null, up3: ' ' }, 'Har ROW'],
])('the unit of %j', (unit, teks) => {
  expect(teksPeranUnit({ ...unit, role: 'HAR_ROW', name: '' })).toBe(teks);
});

test('the card tells of the offline readiness only while something is missing', () => {
  expect((['sebagian', 'siap', undefined] as const).map(teksOffline)).toEqual(['Sebagian belum terunduh', null, null]);
});
