import type { Page } from 'playwright-core';

import { pilihPeriode, press } from '../support/steps';
import type { Stop } from '../support/tour/stop';

const ROW = '/eksekusi-row';
const P0 = '/eksekusi-p0';
const PERIODE = /^Periode: /;

const keRekap = (page: Page) => page.getByRole('tab', { name: 'Rekap Data' }).tap();

/** A day in the future, on which nobody has worked yet. */
async function pilihHariKosong(page: Page): Promise<void> {
  await press(page, PERIODE);
  await press(page, 'Bulan berikutnya');
  await press(page, /^15 \w+ \d{4}$/);
  await page.keyboard.press('Escape');
  await page.getByRole('heading', { name: 'Periode', exact: true }).waitFor({ state: 'detached' });
}

export const stops: Stop[] = [
  { name: 'dasbor petugas', address: ROW, role: 'HAR_ROW', long: true },
  {
    name: 'dasbor tersaring',
    address: P0,
    role: 'TL_UP3',
    long: true,
    async steps({ page }) {
      await pilihPeriode(page, 'Tahun Ini');
      await press(page, /^Pangkas: /);
      await press(page, /^Saring Selesai/);
      await press(page, /^Jan \d{4}: /);
      await page
        .getByRole('button', { name: /^Buka rincian/ })
        .first()
        .tap();
    },
  },
  {
    name: 'peta panas',
    address: P0,
    role: 'ADMIN',
    long: true,
    alone: true,
    async steps({ page }) {
      await pilihPeriode(page, '3 Bulan Terakhir');
      await press(page, 'Mode kalender');
      await page.getByTestId('matriks').tap({ position: { x: 130, y: 10 } });
    },
  },
  { name: 'rekap', address: ROW, role: 'TL_ULP', steps: ({ page }) => keRekap(page) },
  {
    name: 'grid',
    address: P0,
    role: 'TL_ULP',
    alone: true,
    async steps({ page }) {
      await keRekap(page);
      await press(page, 'Ganti ke tampilan grid');
    },
  },
  { name: 'periode', address: ROW, role: 'TL_ULP', steps: ({ page }) => press(page, PERIODE) },
  {
    name: 'kalender',
    address: ROW,
    role: 'TL_ULP',
    async steps({ page }) {
      await press(page, PERIODE);
      await press(page, /^8 \w+ \d{4}$/);
      await press(page, 'Pilih tahun');
    },
  },
  {
    name: 'filter',
    address: ROW,
    role: 'ADMIN',
    async steps({ page }) {
      await keRekap(page);
      await press(page, 'Filter');
      await press(page, /^PENYULANG/);
      await page.getByRole('checkbox').nth(1).tap();
    },
  },
  { name: 'dasbor kosong', address: ROW, role: 'HAR_ROW', steps: ({ page }) => pilihHariKosong(page) },
  {
    name: 'rekap kosong',
    address: ROW,
    role: 'HAR_ROW',
    async steps({ page }) {
      await pilihHariKosong(page);
      await keRekap(page);
    },
  },
  {
    name: 'gagal memuat',
    address: P0,
    prepare: ({ server }) => server.fail({ path: '/api/laporan-eksekusi-p0', times: 9, how: { status: 500 } }),
    steps: ({ page }) => page.getByRole('alert').waitFor(),
    expectedErrors: /status of 500/,
  },
  { name: 'tanpa sinyal', address: P0, offline: true, alone: true, steps: ({ page }) => keRekap(page) },
];
