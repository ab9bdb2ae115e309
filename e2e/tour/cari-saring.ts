import { openSearch, pressOnMap, switchLayers, untilMapDrawn } from '../support/peta-beranda';
import { press } from '../support/steps';
import type { Stop } from '../support/tour/stop';

const manager = { address: '/', role: 'MANAGER_UP3' } as const;

export const stops: Stop[] = [
  {
    name: 'petunjuk pencarian',
    ...manager,
    async steps({ page }) {
      await untilMapDrawn(page);
      await openSearch(page);
      await page.getByText('Bisa dicari').waitFor();
    },
  },
  {
    name: 'hasil server',
    ...manager,
    async steps({ page }) {
      await untilMapDrawn(page);
      await openSearch(page);
      await page.getByPlaceholder('Cari gardu, laporan, alamat…').fill('recloser');
      await page.getByText('hasil teratas').first().waitFor();
    },
  },
  {
    name: 'filter layer gardu',
    ...manager,
    alone: true,
    async steps({ page }) {
      await pressOnMap(page, 'right', 'Layer aset');
      await switchLayers(page, 'Aset Gardu');
      await press(page, 'Filter Aset Gardu Distribusi');
      await page.getByRole('checkbox', { name: /^Batulengi/ }).tap();
      await page.getByText('1 dimensi menyaring').waitFor();
    },
  },
];
