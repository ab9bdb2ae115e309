import type { Page } from 'playwright-core';

import { press } from '../support/steps';
import type { Stop } from '../support/tour/stop';

/** Opens the sheet of the network filter and looks for a part of the network. */
async function findPart(page: Page, text: string): Promise<void> {
  await press(page, 'Filter penyulang, zona, segmen');
  await page.getByPlaceholder('Cari penyulang, zona, atau segmen').fill(text);
}

export const stops: Stop[] = [
  {
    name: 'baris terpilih',
    address: '/',
    role: 'INSPEKTOR',
    prepare: ({ server }) => (server.state.petaOffline = null),
    steps: ({ page }) => press(page, /^LWK0030/),
  },
  { name: 'pengukuran', address: '/', role: 'INSPEKSI', steps: ({ page }) => press(page, /^Pengukuran/) },
  {
    name: 'rekap hari ini',
    address: '/',
    role: 'INSPEKSI',
    steps: ({ page }) => page.getByRole('tab', { name: /^Rekap/ }).tap(),
  },
  { name: 'filter dicari', address: '/', role: 'INSPEKTOR', steps: ({ page }) => findPart(page, 'mela 2') },
  {
    name: 'tersaring',
    address: '/',
    role: 'INSPEKTOR',
    alone: true,
    async steps({ page }) {
      await findPart(page, 'anggrek');
      await press(page, 'penyulang Anggrek');
      await press(page, 'Terapkan');
    },
  },
  { name: 'antrean kosong', address: '/', role: 'PEGAWAI', prepare: ({ server }) => server.state.gardu.clear() },
];
