import { barisMarker, statusGaris, statusMarker } from './isi';

const marker = { id: 'm', latitude: 0, longitude: 0 };
const garis = { id: 'g', coords: [] };

test.each([
  ['#0066CC', false, { dot: '#0066CC', teks: '#0066CC', latar: 'rgba(0,102,204,0.14)' }],
  ['#0066CC', true, { dot: '#0066CC', teks: '#66a3e0', latar: 'rgba(0,102,204,0.14)' }],
  ['#0f0', true, { dot: '#0f0', teks: '#66ff66', latar: 'rgba(0,255,0,0.14)' }],
  ['rgb(1,2,3)', true, { dot: 'rgb(1,2,3)', teks: 'rgb(1,2,3)', latar: 'rgba(107,114,128,0.14)' }],
  [undefined, false, { dot: '#0066CC', teks: '#0066CC', latar: 'rgba(0,102,204,0.14)' }],
  ['merah', false, { dot: '#6B7280', teks: '#6B7280', latar: 'rgba(107,114,128,0.14)' }],
])('the status of a marker in %s, dark theme %s', (color, gelap, warna) => {
  expect(statusMarker({ ...marker, statusLabel: 'Selesai', color }, gelap)).toEqual({ label: 'Selesai', ...warna });
});

test('a line prefers the colour of its status, and only takes hexadecimal ones', () => {
  const dot = (isi: object) => statusGaris({ ...garis, statusLabel: 'Aktif', ...isi })?.dot;
  expect(dot({ statusColor: '#123', color: '#456' })).toBe('#123');
  expect(dot({ statusColor: 'rgb(1,2,3)', color: '#456' })).toBe('#456');
  expect(dot({ color: 'rgb(1,2,3)' })).toBe('#F97316');
  expect(statusGaris(garis)).toBeNull();
  expect(statusMarker(marker, false)).toBeNull();
});

test('rows without a value are left out, and colours are lightened for the dark theme', () => {
  const info = [
    { label: 'Beban', value: '87%', color: '#DC2626' },
    { label: 'Kosong', value: '' },
    { label: 'Nol', value: 0 },
    { value: 12, color: '#DC2626FF' },
    { label: 'Asing', value: 'x', color: 'merah' },
  ];
  expect(barisMarker({ ...marker, info }, true)).toEqual([
    { label: 'Beban', value: '87%', warna: '#ea7d7d' },
    { label: '', value: 12, warna: '#DC2626FF' },
    { label: 'Asing', value: 'x', warna: null },
  ]);
});
