import type { Page } from 'playwright-core';

import { press } from '../support/steps';
import type { Stop } from '../support/tour/stop';

const BUKU = '/buku-penyulang';

async function buka(page: Page): Promise<void> {
  await press(page, /^Anggrek/);
  await page.getByText('Yang menonjol').waitFor();
}

export const stops: Stop[] = [
  { name: 'daftar', address: BUKU, role: 'MANAGER_UP3', alone: true },
  {
    name: 'pilih penyulang',
    address: BUKU,
    role: 'TL_UP3',
    alone: true,
    steps: ({ page }) => press(page, /^Penyulang:/),
  },
  { name: 'buku', address: BUKU, role: 'TL_ULP', alone: true, long: true, steps: ({ page }) => buka(page) },
  {
    name: 'jaringan',
    address: BUKU,
    role: 'TL_ULP',
    alone: true,
    async steps({ page }) {
      await buka(page);
      await page.getByRole('tab', { name: 'Jaringan' }).tap();
      await press(page, 'Tampilkan peta jaringan');
    },
  },
  { name: 'tanpa sinyal', address: BUKU, role: 'TL_ULP', alone: true, offline: true },
  { name: 'tanpa hak', address: BUKU, role: 'YANTEK' },
];
