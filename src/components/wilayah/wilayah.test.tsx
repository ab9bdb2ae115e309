import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { StyleSheet, Text, View, type ViewStyle } from 'react-native';

import { receiver } from '@/platform/location/index.node';
import type { WilayahEntry } from '@/shared/wilayah/wilayah-memory';

import { DaftarPintasan } from './DaftarPintasan';
import { PemilihWilayah } from './PemilihWilayah';
import { RecentWilayahPicker } from './RecentWilayahPicker';
import type { SaranSegmen } from './saran-segmen';
import { SaranSegmenTerdekat } from './SaranSegmenTerdekat';
import { WilayahSummaryCard } from './WilayahSummaryCard';

const wilayah = (segmen: string) => ({ up3: 'UP3 Utara', ulp: 'ULP Kota', penyulang: 'KOTA-01', zona: 'Z1', segmen });

test.each([
  ['a zone named like the segment', { ...wilayah('Z1') }, 'UP3 Utara → ULP Kota → KOTA-01'],
  ['a sub-unit named like its unit', { ulp: 'Kota', subUlp: ' kota', segmen: 'S' }, 'Kota'],
  ['no more than a distance', { jarakMeter: 1500 }, '1.5 km'],
])('the card of an area leaves out repeats: %s', (_, props, expected) => {
  render(<WilayahSummaryCard {...props} />);
  expect(screen.queryByLabelText(expected) ?? screen.getByText(expected)).toBeTruthy();
});

test('a locked area says why, and can not be changed', () => {
  render(<WilayahSummaryCard {...wilayah('S-14')} onEdit={jest.fn()} terkunci="Dari temuan" />);
  expect(screen.getByLabelText('Wilayah terkunci: Dari temuan')).toBeTruthy();
  expect(screen.queryByRole('button')).toBeNull();
});

/** What lies still for a moment can be tapped. */
const diam = () => act(() => jest.advanceTimersByTime(400));
beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

test('an area without a segment is not offered again, and the others keep their places', () => {
  const recent: WilayahEntry[] = ['A', ' ', 'C'].map((segmen) => ({ ...wilayah(segmen), savedAt: 1 }));
  const [onPick, onReset] = [jest.fn(), jest.fn()];
  const { rerender } = render(
    <RecentWilayahPicker recent={recent} onPick={onPick} onReset={onReset} activeIndex={2} />,
  );
  expect(screen.getByText('2/3')).toBeTruthy();
  const [a, c] = screen.getAllByRole('radio');
  expect(a).not.toBeChecked();
  expect(c).toBeChecked();
  diam();
  fireEvent.press(c!);
  expect(onPick).toHaveBeenCalledWith(recent[2], 2);
  fireEvent.press(screen.getByText('Reset'));
  expect(onReset).toHaveBeenCalledTimes(1);

  rerender(<RecentWilayahPicker recent={recent} onPick={onPick} onReset={onReset} activeIndex={null} />);
  expect(screen.queryByText('Reset')).toBeNull();
});

const saran = (...jarak: number[]): SaranSegmen[] =>
  jarak.map((jarakMeter, i) => {
    const isian = wilayah(`S-${i + 1}`);
    return { line: { ...isian, id: String(i), coords: [] }, jarakMeter, isian };
  });
const tampilkanSaran = (props: Partial<Parameters<typeof SaranSegmenTerdekat>[0]>) =>
  render(
    <SaranSegmenTerdekat
      saran={[]}
      mencariLokasi={false}
      akurasiMeter={null}
      segmenAktif={null}
      onPick={jest.fn()}
      {...props}
    />,
  );

test.each([
  [40, 30, false],
  [80, 60, true],
  [80, 120, false],
])('GPS accurate to %d m, the nearest segment at %d m: a warning %j', (akurasiMeter, jarak, ada) => {
  tampilkanSaran({ saran: saran(jarak), akurasiMeter });
  const teks = `Akurasi GPS ±${akurasiMeter} m — periksa lagi segmennya.`;
  expect(screen.queryByText(teks) !== null).toBe(ada);
});

test('who allows only a rough position reads which permission is missing', () => {
  receiver.isApproximate = true;
  tampilkanSaran({ saran: saran(30), akurasiMeter: 2000 });
  receiver.isApproximate = false;
  expect(screen.getByText(/^Akurasi GPS ±2000 m .* nyalakan “Gunakan lokasi akurat” untuk Dorirur/)).toBeTruthy();
});

/** Of each list, from where on something lies over its rows and takes their taps. */
const terselubung = () =>
  screen.UNSAFE_getAllByType(DaftarPintasan).map((daftar) => {
    const letak = daftar
      .findAllByType(View)
      .map(({ props }) => StyleSheet.flatten(props.style as ViewStyle | undefined));
    return letak.find((gaya) => gaya?.position === 'absolute')?.top ?? null;
  });
test('one tap on a suggestion fills in the whole area, but not on one that came under the finger a moment ago', () => {
  const onPick = jest.fn();
  const [satu, dua, tiga, empat] = saran(5, 6, 7, 8);
  const daftar = (urut: SaranSegmen[]) => (
    <>
      <SaranSegmenTerdekat saran={urut} mencariLokasi akurasiMeter={null} segmenAktif=" s-2" onPick={onPick} />
      <RecentWilayahPicker recent={[{ ...wilayah('LAMA'), savedAt: 1 }]} activeIndex={null} onPick={onPick} />
    </>
  );
  const { rerender } = render(daftar([]));
  diam();
  rerender(daftar([satu!, dua!, tiga!]));
  expect(screen.getByText('dari lokasi Anda')).toBeTruthy();
  expect(screen.getByLabelText('S-2, 6 meter dari lokasi Anda')).toBeChecked();
  expect(terselubung()).toEqual(['0%', '0%']);
  diam();
  expect(terselubung()).toEqual([null, null]);
  fireEvent.press(screen.getByText('S-2'));
  expect(onPick).toHaveBeenCalledWith(wilayah('S-2'));

  rerender(daftar([dua!, satu!, tiga!]));
  expect(terselubung()).toEqual(['0%', null]);
  diam();
  rerender(daftar([dua!, satu!, tiga!, empat!]));
  expect(terselubung()).toEqual([null, null]);

  diam();
  rerender(daftar([dua!, satu!, empat!, tiga!]));
  expect(terselubung()).toEqual(['50%', null]);
});

test('while the phone looks for its position, the list says so; without one it is not there', () => {
  tampilkanSaran({ mencariLokasi: true });
  expect(screen.getByText('Mencari lokasi perangkat…')).toBeTruthy();
  tampilkanSaran({});
  expect(screen.toJSON()).toBeNull();
  tampilkanSaran({ saran: saran(1, 2, 3, 4) });
  expect(screen.getByText('4 segmen · geser untuk lainnya')).toBeTruthy();
});

const SEMUA = ['kartu', 'pintasan', 'Pilih manual', 'Ubah wilayah', 'Batal', 'tingkat'];
test.each([
  ['complete', { lengkap: true }, ['kartu']],
  ['being changed', { lengkap: true, mengubah: true }, ['pintasan', 'Pilih manual', 'Batal']],
  [
    'being changed without shortcuts',
    { lengkap: true, mengubah: true, pintasan: null },
    ['Ubah wilayah', 'Batal', 'tingkat'],
  ],
  ['begun by hand', { sebagian: true }, ['pintasan', 'tingkat']],
  ['empty', {}, ['pintasan', 'Pilih manual']],
  ['empty without shortcuts', { pintasan: null }, ['tingkat']],
])('an area that is %s shows %j', (_, props, expected) => {
  const pemilih = (lain = {}) => (
    <PemilihWilayah
      lengkap={false}
      mengubah={false}
      sebagian={false}
      onBatalUbah={jest.fn()}
      ringkasan={<Text>kartu</Text>}
      pintasan={<Text>pintasan</Text>}
      {...props}
      {...lain}
    >
      <Text>tingkat</Text>
    </PemilihWilayah>
  );
  const terlihat = () => SEMUA.filter((teks) => screen.queryByText(teks));
  const { rerender } = render(pemilih());
  expect(terlihat()).toEqual(expected);

  if (!expected.includes('Pilih manual')) return;
  fireEvent.press(screen.getByText('Pilih manual'));
  expect(terlihat()).toEqual([...expected, 'tingkat']);
  rerender(pemilih({ lengkap: true, mengubah: false }));
  rerender(pemilih());
  expect(terlihat()).toEqual(expected);
});
