import { render, screen } from '@testing-library/react-native';

import { STATUS_TEMUAN_COLOR } from '@/shared/schemas/warna';

import { PALET_GELAP } from '../palet';
import { JudulDetail } from './JudulDetail';

const AGUSTUS = new Date(2024, 7, 5);

test.each([
  [{ id: 'ROW-12', tanggal: AGUSTUS, status: 'OPEN' }, ['ROW-12', '5 Agu 2024', 'OPEN']],
  [{ id: 'ROW-12', tanggal: null }, ['ROW-12']],
  [{ id: '   ', status: ' draft' }, ['Detail Laporan', 'DRAFT']],
  [{ kosong: 'Detail Gangguan', tanggal: 'besok', status: ' ' }, ['Detail Gangguan', 'besok']],
])('%j reads %j', (props, baris) => {
  render(<JudulDetail {...props} />);
  expect(screen.getAllByText(/./).map((teks): unknown => teks.props.children)).toEqual(baris);
});

test.each([
  [' closed', STATUS_TEMUAN_COLOR.CLOSED],
  ['DRAFT', PALET_GELAP.netral],
])('the chip of status "%s" is %s', (status, warna) => {
  render(<JudulDetail status={status} />);
  expect(JSON.stringify(screen.toJSON())).toContain(`"backgroundColor":"${warna}"`);
});
