import type { Page } from 'playwright-core';

import { openAssetMenu, openModuleMenu, openReportMenu } from '../support/home';
import {
  closeSheet,
  flyTo,
  openSearch,
  pressOnMap,
  switchLayers,
  tapMiddleOfMap,
  untilMapDrawn,
  zoomOut,
} from '../support/peta-beranda';
import { press } from '../support/steps';
import type { Stop } from '../support/tour/stop';

const NARROW = { width: 360, height: 720 };

const manager = { address: '/', role: 'MANAGER_ULP' } as const;

async function showAssets(page: Page, ...names: string[]): Promise<void> {
  await pressOnMap(page, 'right', 'Layer aset');
  await switchLayers(page, ...names);
}

export const stops: Stop[] = [
  { name: 'peta semua pekerjaan', ...manager, steps: ({ page }) => untilMapDrawn(page) },
  { name: 'tanpa sinyal', ...manager, offline: true },
  { name: 'menu laporan baru', address: '/', role: 'TL_ULP', steps: ({ page }) => openReportMenu(page) },
  { name: 'menu modul', ...manager, steps: ({ page }) => openModuleMenu(page) },
  { name: 'menu aset', address: '/', role: 'TL_ULP', steps: ({ page }) => openAssetMenu(page) },
  {
    name: 'tombol peta di layar sempit',
    ...manager,
    alone: true,
    async steps({ page }) {
      await page.setViewportSize(NARROW);
      await pressOnMap(page, 'right');
      await pressOnMap(page, 'left');
      await untilMapDrawn(page);
    },
  },
  {
    name: 'popup',
    ...manager,
    alone: true,
    async steps({ page, server }) {
      await untilMapDrawn(page);
      const laporan = [...server.state.laporan['eksekusi-row'].values()][0]!;
      await flyTo(page, laporan.idLaporan);
      await tapMiddleOfMap(page);
      await page.getByText('Buka detail →').waitFor();
    },
  },
  { name: 'layer pekerjaan', ...manager, steps: ({ page }) => pressOnMap(page, 'right', 'Layer pekerjaan') },
  {
    name: 'aset di peta',
    ...manager,
    alone: true,
    async steps({ page }) {
      await showAssets(page, 'Aset Gardu', 'Aset JTM', 'Aset Tiang');
      await closeSheet(page);
      await zoomOut(page);
      await page.getByText('Perbesar untuk melihat tiang').waitFor();
      await untilMapDrawn(page);
    },
  },
  { name: 'layer aset', ...manager, alone: true, steps: ({ page }) => showAssets(page, 'Aset Gardu') },
  { name: 'jenis peta', ...manager, steps: ({ page }) => pressOnMap(page, 'right', 'Jenis peta') },
  { name: 'filter', ...manager, steps: ({ page }) => press(page, 'Filter') },
  { name: 'periode', ...manager, steps: ({ page }) => press(page, /^Periode: /) },
  {
    name: 'pencarian',
    ...manager,
    async steps({ page }) {
      await untilMapDrawn(page);
      await openSearch(page);
      await page.getByPlaceholder('Cari gardu, laporan, alamat…').fill('anggrek');
      await page.getByText(/^\d+ hasil$/).waitFor();
    },
  },
];
