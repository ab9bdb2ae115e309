import { press } from '../support/steps';
import type { Stop } from '../support/tour/stop';

export const stops: Stop[] = [
  { name: 'petugas', address: '/' },
  { name: 'tanpa sinyal', address: '/', offline: true },
  { name: 'menu laporan baru', address: '/', role: 'TL_ULP', steps: ({ page }) => press(page, 'Buat laporan baru') },
  { name: 'menu modul', address: '/', role: 'MANAGER_ULP', steps: ({ page }) => press(page, 'Modul') },
  { name: 'menu aset', address: '/', role: 'TL_ULP', steps: ({ page }) => press(page, 'Aset') },
];
