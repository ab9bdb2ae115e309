import { openAssetMenu, openModuleMenu, openReportMenu } from '../support/home';
import type { Stop } from '../support/tour/stop';

export const stops: Stop[] = [
  { name: 'petugas', address: '/' },
  { name: 'tanpa sinyal', address: '/', offline: true },
  { name: 'menu laporan baru', address: '/', role: 'TL_ULP', steps: ({ page }) => openReportMenu(page) },
  { name: 'menu modul', address: '/', role: 'MANAGER_ULP', steps: ({ page }) => openModuleMenu(page) },
  { name: 'menu aset', address: '/', role: 'TL_ULP', steps: ({ page }) => openAssetMenu(page) },
];
