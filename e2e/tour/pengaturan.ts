/*
 * Visits the settings and the panels that open from them: password, phone number, its code and the
 * offline map.
 */
import { press } from '../support/steps';
import type { Stop } from '../support/tour/stop';

const address = '/settings';

export const stops: Stop[] = [
  { name: 'petugas', address, long: true },
  { name: 'manajer tanpa sinyal', address, role: 'MANAGER_UP3', offline: true },
  {
    name: 'password',
    address,
    async steps({ page }) {
      await press(page, /^Ubah Password/);
      await page.getByLabel('PASSWORD SAAT INI').fill('lapangan');
      // Labels are matched by part of their text, so without the exact match a longer label that
      // holds these words would fit too. The form is left unsent, and the account keeps its
      // password.
      await page.getByLabel('PASSWORD BARU', { exact: true }).fill('Gardu2026');
    },
  },
  { name: 'nomor', address, steps: ({ page }) => press(page, /^Nomor WhatsApp.*Terverifikasi/) },
  {
    name: 'kode',
    address,
    async steps({ page }) {
      await press(page, /^Nomor WhatsApp.*Terverifikasi/);
      await press(page, 'Kirim Kode OTP');
      // The code is typed but not confirmed, so the number stays as it was.
      await page.getByLabel('KODE OTP', { exact: true }).fill('4815');
    },
  },
  { name: 'peta', address, steps: ({ page }) => press(page, /^Peta wilayah offline/) },
];
