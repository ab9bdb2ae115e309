import { fireEvent, screen } from '@testing-library/react-native';

import { renderPiece } from '@/testing/render';

import { RekapFilterBar } from './RekapFilterBar';
import { useRekapFilter, type OpsiFilter } from './use-rekap-filter';

const ROWS = [
  { id: 'a', status: 'open', alamat: 'Jl. Trafo', kva: 50 },
  { id: 'b', status: 'CLOSED', alamat: 'TRAFO lama', kva: 100 },
  { id: 'c', status: 'LAMA', alamat: null, kva: 100 },
];
type Row = (typeof ROWS)[number];

const OPSI: OpsiFilter<Row> = {
  dimensions: ['kapasitas', 'zona'],
  cari: { teks: ({ alamat, kva }) => [alamat, kva] },
  bidang: ({ status, kva }) => ({ status, kapasitas: kva }),
};

const terlapor = jest.fn<void, [readonly Row[]]>();
const hasil = () => terlapor.mock.lastCall![0];
const ids = () => hasil().map(({ id }) => id);
const tombol = (name: string | RegExp) => screen.getByRole('button', { name });
const ketik = (teks: string) => fireEvent.changeText(screen.getByLabelText('Cari…'), teks);

function Rekap({ rows, opsi = OPSI }: { rows: Row[]; opsi?: OpsiFilter<Row> }) {
  const { hasil, filter } = useRekapFilter(rows, opsi);
  terlapor(hasil);
  return <RekapFilterBar filter={filter} statusOptions={['OPEN', 'CLOSED', 'DRAFT']} statusColor={{}} />;
}

test('the search looks into texts only, and the pills count what it leaves', () => {
  renderPiece(<Rekap rows={ROWS} />);
  ketik('100');
  expect(ids()).toEqual([]);
  ketik(' traf ');
  const sebelum = hasil();
  ketik(' trafo ');
  expect(hasil()).toBe(sebelum);
  expect(tombol('Semua')).toHaveTextContent('Semua2');
  expect(screen.queryByText('DRAFT')).toBeNull();
  fireEvent.press(tombol('OPEN'));
  expect(ids()).toEqual(['a']);
});

test('a chosen status keeps its pill when no row has it any more, and the others are back with a tap on it', () => {
  const { rerender } = renderPiece(<Rekap rows={ROWS} />);
  fireEvent.press(tombol('OPEN'));
  ketik('lama');
  expect(tombol('OPEN')).toHaveTextContent('OPEN0');
  expect(tombol('CLOSED')).toHaveTextContent('CLOSED1');
  rerender(<Rekap rows={[ROWS[1]!]} />);
  fireEvent.press(tombol('OPEN'));
  expect(ids()).toEqual(['b']);
});

test('a choice in the sheet outlasts its rows, and Reset clears search and status with it', async () => {
  const { rerender } = renderPiece(<Rekap rows={ROWS} />);
  ketik('trafo');
  fireEvent.press(tombol('CLOSED'));
  fireEvent.press(tombol('Filter'));
  expect(await screen.findByText('3 data pada periode ini')).toBeOnTheScreen();
  expect(tombol('Tidak ada opsi')).toBeDisabled();
  fireEvent.press(tombol('KAPASITAS'));
  fireEvent.press(await screen.findByRole('checkbox', { name: '100 kVA' }));
  expect(ids()).toEqual(['b']);

  rerender(<Rekap rows={[ROWS[0]!]} />);
  expect(ids()).toEqual([]);
  expect(tombol('KAPASITAS')).toHaveTextContent(/100 kVA/);
  rerender(<Rekap rows={ROWS} />);
  fireEvent.press(tombol('Reset'));
  expect(ids()).toEqual(['a', 'b', 'c']);
});

test('a choice goes with its dimension, since the sheet no longer shows it', async () => {
  const { rerender } = renderPiece(<Rekap rows={ROWS} />);
  fireEvent.press(tombol('Filter'));
  fireEvent.press(await screen.findByRole('button', { name: 'KAPASITAS' }));
  fireEvent.press(await screen.findByRole('checkbox', { name: '50 kVA' }));
  expect(ids()).toEqual(['a']);
  rerender(<Rekap rows={ROWS} opsi={{ ...OPSI, dimensions: ['zona'] }} />);
  expect(ids()).toEqual(['a', 'b', 'c']);
  rerender(<Rekap rows={ROWS} />);
  expect(ids()).toEqual(['a', 'b', 'c']);
});
