/*
 * Checks that a value gives up its leading words before it shrinks below 0.85, with scales rounded
 * to steps of 0.05.
 */
import { nilaiMuat } from './BilahPemilih';

test.each([
  ['Lawaro Timur', 120, 'Lawaro Timur', 1],
  ['Lawaro Timur', 79, 'Lawaro Timur', 0.9],
  ['Lawaro Timur', 58, '…Timur', 1],
  ['Lawaro Kota Timur', 30, '…Timur', 0.85],
])('of "%s", %d points show "%s"', (nilai, lebar, teks, skala) => {
  const muat = nilaiMuat(nilai, lebar);
  expect([muat.teks, Math.round(muat.skala * 20) / 20]).toEqual([teks, skala]);
});
