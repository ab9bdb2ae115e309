import type { Page } from 'playwright-core';

import type { Stop } from '../support/tour/stop';

const DAFTAR = '/aset-penyulang';
const detail = (id: string) => `${DAFTAR}/detail?id=${encodeURIComponent(id)}`;
const rekap = (page: Page) => page.getByRole('tab', { name: 'Rekap Data' }).tap();

export const stops: Stop[] = [
  { name: 'dasbor', address: DAFTAR, role: 'TL_UP3', long: true },
  { name: 'rekap', address: DAFTAR, role: 'TL_UP3', steps: ({ page }) => rekap(page) },
  { name: 'detail', address: detail('LAWARO KOTA|ANGGREK'), role: 'TL_ULP', long: true },
  { name: 'belum dipetakan', address: detail('BATULENGI|TERATAI'), role: 'TL_UP3' },
  { name: 'tidak ada', address: detail('X|Y'), role: 'TL_ULP' },
];
