import { garduDipantau, kolomCariGardu, pilihTab } from '../support/gardu';
import { press } from '../support/steps';
import type { Scene, Stop } from '../support/tour/stop';

const daftar = { address: '/gardu', role: 'TL_ULP' } as const;
const detail = { address: ({ server }: Scene) => `/gardu/${garduDipantau(server).id}`, role: 'TL_ULP' } as const;

export const stops: Stop[] = [
  {
    name: 'dasbor',
    address: '/gardu',
    role: 'TL_UP3',
    long: true,
    steps: ({ page }) => page.getByText('KATEGORI BEBAN').waitFor(),
  },
  { name: 'rekap', ...daftar, steps: ({ page }) => pilihTab(page, 'Rekap Data') },
  {
    name: 'grid tanpa sinyal',
    ...daftar,
    alone: true,
    async steps({ page, context }) {
      await pilihTab(page, 'Rekap Data');
      await press(page, 'Ganti ke tampilan grid');
      await kolomCariGardu(page).fill('kenari');
      await page.waitForTimeout(2000);
      await context.setOffline(true);
    },
  },
  {
    name: 'sync gagal',
    ...daftar,
    prepare: ({ server }) => server.fail({ path: '/api/aset-gardu', method: 'GET', times: 9, how: { status: 500 } }),
    expectedErrors: /status of 500/,
    steps: ({ page }) => press(page, 'Sync'),
  },
  { name: 'detail', ...detail, long: true },
  { name: 'pengukuran', ...detail, long: true, steps: ({ page }) => pilihTab(page, 'Pengukuran') },
  {
    name: 'health index',
    ...detail,
    long: true,
    async steps({ page }) {
      await pilihTab(page, 'Health Index');
      await press(page, 'Cara menghitung');
    },
  },
  {
    name: 'riwayat',
    ...detail,
    long: true,
    async steps({ page }) {
      await pilihTab(page, 'Riwayat');
      await press(page, /^Diubah.*Alamat/);
      await press(page, /kolom sistem/);
    },
  },
  { name: 'pengukuran tanpa sinyal', ...detail, offline: true, steps: ({ page }) => pilihTab(page, 'Pengukuran') },
  { name: 'health index tanpa sinyal', ...detail, offline: true, steps: ({ page }) => pilihTab(page, 'Health Index') },
  { name: 'tidak ada di HP', address: '/gardu/tidak-ada', role: 'TL_ULP', offline: true, alone: true },
];
