import type { Page } from 'playwright-core';

import { press } from '../support/steps';
import type { Stop } from '../support/tour/stop';

const galeri = { address: '/galeri', role: 'TL_ULP' } as const;

const foto = (page: Page, role: 'button' | 'checkbox', nomor: number) =>
  page.getByRole(role, { name: / · .+ · / }).nth(nomor);

async function pilihFoto(page: Page): Promise<void> {
  await press(page, 'Pilih foto');
  for (const nomor of [0, 1, 4]) await foto(page, 'checkbox', nomor).tap();
}

export const stops: Stop[] = [
  { name: 'foto', ...galeri },
  {
    name: 'digulir',
    ...galeri,
    steps: async ({ page }) => {
      await foto(page, 'button', 4).hover();
      await page.mouse.wheel(0, 4000);
    },
  },
  { name: 'memilih', ...galeri, steps: ({ page }) => pilihFoto(page) },
  { name: 'layar penuh', ...galeri, steps: ({ page }) => foto(page, 'button', 1).tap() },
  { name: 'modul', ...galeri, steps: ({ page }) => press(page, 'Semua modul') },
  { name: 'collage', ...galeri, steps: ({ page }) => press(page, 'Tanpa collage') },
  { name: 'tanpa sinyal', ...galeri, offline: true },
];
