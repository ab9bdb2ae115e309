import { formatTanggalId } from './format-tanggal';

const larutMalam = new Date(2024, 7, 5, 23, 59);

test.each([
  [larutMalam, '5 Agu 2024'],
  [larutMalam.toISOString(), '5 Agu 2024'],
  [larutMalam.toISOString().replace('T', ' ').replace('Z', '+00'), '5 Agu 2024'],
  [larutMalam.getTime(), '5 Agu 2024'],
  [new Date(2025, 4, 31), '31 Mei 2025'],
  ['kemarin', 'kemarin'],
  [NaN, ''],
])('%p is written as "%s"', (nilai, teks) => {
  expect(formatTanggalId(nilai)).toBe(teks);
});
