import { fireEvent, render, screen } from '@testing-library/react-native';

import { jalurHalus, titikBerlabel } from '@/shared/dashboard/grafik-garis';
import { layOut } from '@/testing/layout';
import { emptyPhone } from '@/testing/phone';

import { GrafikBatang } from './GrafikBatang';
import { GrafikGaris } from './GrafikGaris';
import { GrafikWaktu } from './GrafikWaktu';

beforeEach(emptyPhone);

const AGUSTUS = { from: '2025-08-01', to: '2025-08-31' };
const TITIK = [
  { tanggal: '2025-08-02', nilai: 5 },
  { tanggal: '2025-08-05', nilai: 3 },
];
const di = (locationX: number) => ({ nativeEvent: { locationX }, preventDefault() {} });

test('the line is flat at a peak, and a crowded neighbour of the peak loses its label', () => {
  const titik = [24, 124, 224].map((x) => ({ x, y: x === 124 ? 18 : 108 }));
  expect(jalurHalus(titik)).toBe('M24.0 108.0 C57.3 78.0 90.7 18.0 124.0 18.0 C157.3 18.0 190.7 78.0 224.0 108.0');
  const rapat = [1, 5, 0, 2].map((nilai, index) => ({ kunci: `${index}`, nilai, x: 10 * index, y: 0 }));
  expect(titikBerlabel(rapat).map(({ nilai }) => nilai)).toEqual([5, 2]);
});

test('the line ends today; sliding over it reads values, and only a tap filters', () => {
  const onSaring = jest.fn();
  const props = { judul: 'TREN', satuan: 'kejadian', warna: '#DC2626', hariIni: '2025-08-06' };
  render(<GrafikGaris {...props} titik={TITIK} rentang={AGUSTUS} onSaring={onSaring} />);
  const plot = screen.getByLabelText('TREN. Puncak 2 Agu: 5 kejadian');
  layOut(plot, { width: 24 + 5 * 50 });

  fireEvent(plot, 'responderGrant', di(30));
  fireEvent(plot, 'responderMove', di(230));
  expect(screen.getByText('5 Agu: 3 kejadian')).toBeVisible();
  fireEvent(plot, 'responderRelease', di(230));
  expect(screen.getByText('Puncak 2 Agu: 5 kejadian')).toBeVisible();

  fireEvent(plot, 'responderGrant', di(268));
  fireEvent(plot, 'responderRelease', di(274));
  expect(onSaring.mock.calls).toEqual([['hari:2025-08-06']]);
});

test('without a filter the time chart marks a tap by itself, and remembers its mode for the next chart', async () => {
  const grafik = (
    <GrafikWaktu items={TITIK} tanggal={(t) => t.tanggal} nilai={(t) => t.nilai} satuan="pohon" rentang={AGUSTUS} />
  );
  render(grafik);
  fireEvent.press(screen.getByRole('button', { name: '5 Agu: 3' }));
  expect(screen.getByText('5 Agu: 3 pohon')).toBeVisible();
  fireEvent.press(screen.getByRole('button', { name: 'Mode kalender' }));
  expect(await screen.findByText('8 pohon · 2 hari aktif')).toBeVisible();

  render(grafik);
  layOut(await screen.findByTestId('matriks'), { width: 70 + 31 * 10 });
  fireEvent(screen.getByLabelText('Total: 8'), 'responderRelease', di(15));
  expect(screen.getByText('Total · 2 Agu: 5 pohon')).toBeVisible();
});

test.each([
  [[], '1.240 gardu · ketuk untuk saring', '2 teratas · +1 lain'],
  [['c'], 'c: 1 gardu', null],
  [['a', 'b'], '2 dipilih: 1.239 gardu', '2 teratas · +1 lain'],
])('category bars with %j selected say "%s"', (aktif, tajuk, sisa) => {
  const data = Object.entries({ a: 1234, b: 5, c: 1, d: -7 }).map(([kunci, nilai]) => ({ kunci, nilai }));
  render(<GrafikBatang judul="Gardu" satuan="gardu" data={data} batas={2} aktif={aktif} onPilih={() => {}} />);
  expect(screen.getByText(tajuk)).toBeVisible();
  expect(screen.queryAllByText(/teratas/)).toEqual(sisa ? [screen.getByText(sisa)] : []);
});
