import { act, fireEvent, screen } from '@testing-library/react-native';
import { useState } from 'react';

import { stopClock } from '@/testing/clock';
import { renderPiece } from '@/testing/render';
import { deliver, emptyReplica } from '@/testing/replika';

import {
  chipSaranTemuan,
  klasifikasiDariItems,
  priorityLabel,
  priorityRank,
  tambahJenis,
  type TemuanItemIsian,
} from '../item';
import { TemuanItemsSection } from './TemuanItemsSection';

const MASTER = [
  { kategori: 'Trafo', jenis: 'Bocor', prioritas: 'P1 - Tinggi', objek: 'GARDU' },
  { kategori: 'Kabel', jenis: 'Putus', prioritas: 'P2', objek: 'GARDU' },
  { kategori: 'Kabel', jenis: 'putus ', prioritas: 'P3', objek: 'JARINGAN' },
  { kategori: 'Vegetasi', jenis: 'Ranting', prioritas: 'P1', objek: 'JARINGAN' },
];

const diubah = jest.fn();
const klasifikasi = jest.fn();
const dilengkapi = jest.fn();

function Isian({ awal }: { awal: readonly TemuanItemIsian[] }) {
  const [items, setItems] = useState(awal);
  const catat = (kabar: jest.Mock) => (baru: readonly TemuanItemIsian[]) => {
    kabar(baru);
    setItems(baru);
  };
  return (
    <TemuanItemsSection
      items={items}
      onChange={catat(diubah)}
      onLengkap={catat(dilengkapi)}
      klasifikasi={klasifikasiDariItems(items)}
      onKlasifikasiChange={klasifikasi}
      saran={[
        { kategori: 'trafo', jenis: 'BOCOR', n: 4 },
        { kategori: 'Hilang', jenis: 'Dari master', n: 9 },
      ]}
    />
  );
}

const baris = (isi: Partial<TemuanItemIsian>): TemuanItemIsian => ({
  key: 'a',
  masterTemuanId: null,
  kategori: 'Trafo',
  jenis: 'Bocor',
  prioritas: '',
  jumlah: '2.5',
  ...isi,
});

beforeEach(async () => {
  await emptyReplica();
  jest.clearAllMocks();
});

afterEach(() => jest.useRealTimers());

test('master data that comes late completes a row without counting as input', async () => {
  renderPiece(<Isian awal={[baris({})]} />);
  await deliver('master_temuan', MASTER);
  await act(() => Promise.resolve());
  expect(dilengkapi).toHaveBeenCalledTimes(1);
  expect(dilengkapi).toHaveBeenCalledWith([baris({ masterTemuanId: '1', prioritas: 'P1 - Tinggi' })]);
  expect(diubah).not.toHaveBeenCalled();
});

test('a quantity takes digits and whole steps, and the last row takes the classification along', async () => {
  await deliver('master_temuan', MASTER);
  renderPiece(<Isian awal={[baris({ masterTemuanId: '1', prioritas: 'P1' })]} />);
  await act(() => Promise.resolve());
  const jumlah = () => screen.getByLabelText('Jumlah').props.value as string;

  fireEvent.press(screen.getByLabelText('Kurangi jumlah'));
  expect(jumlah()).toBe('2');
  fireEvent.changeText(screen.getByLabelText('Jumlah'), '2,5');
  expect(jumlah()).toBe('25');
  fireEvent.changeText(screen.getByLabelText('Jumlah'), '');
  expect(screen.getByText('Jumlah wajib lebih dari 0.')).toBeTruthy();

  expect(screen.queryByLabelText('Tambah Bocor')).toBeNull();
  fireEvent.press(screen.getByLabelText('Hapus item 1'));
  expect(klasifikasi.mock.calls).toEqual([[null]]);
  fireEvent.press(screen.getByLabelText('Tambah Bocor'));
  expect(diubah).toHaveBeenLastCalledWith([
    expect.objectContaining({ masterTemuanId: '1', prioritas: 'P1 - Tinggi', jumlah: '1' }),
  ]);
  expect(klasifikasi).toHaveBeenLastCalledWith('NON_VEGETASI');
});

test('a double tap on a bin takes out one row, and asks about the next', async () => {
  renderPiece(<Isian awal={[baris({}), baris({ key: 'b', jenis: 'Putus' })]} />);
  await act(() => new Promise(setImmediate));
  stopClock();
  for (const _ of [1, 2]) fireEvent.press(screen.getByLabelText('Hapus item 1'));
  expect(screen.getByText('Hapus Putus juga?')).toBeTruthy();
  expect(diubah.mock.calls).toEqual([[[baris({ key: 'b', jenis: 'Putus' })]]]);
});

test('a kind that is picked again counts up, and one that the master has twice gets no id', () => {
  const master = MASTER.map((satu, ke) => ({ ...satu, id: `${ke + 1}` }));
  const putus = { kategori: 'Kabel', jenis: 'Putus' };
  const sekali = tambahJenis([], putus, master);
  expect(sekali).toMatchObject([{ ...putus, masterTemuanId: null, prioritas: '', jumlah: '1' }]);
  expect(tambahJenis(sekali, { kategori: 'KABEL', jenis: 'putus' }, master)).toEqual([{ ...sekali[0], jumlah: '2' }]);
  expect(chipSaranTemuan([{ ...putus, n: 1 }], [putus], sekali)).toEqual([]);
});

test.each([
  ['P1', 1, 'Tinggi'],
  ['Prioritas p 0', 0, 'Darurat'],
  ['P7', 7, 'P7'],
  ['Segera', 99, 'Segera'],
])('the priority "%s" has rank %d and reads "%s"', (opsi, peringkat, label) => {
  expect([priorityRank(opsi), priorityLabel(opsi)]).toEqual([peringkat, label]);
});
