/*
 * Visits the ranking for staff and for units, the details behind a place, and the board without
 * signal.
 */
import { press } from '../support/steps';
import type { Stop } from '../support/tour/stop';

const PAPAN = '/peringkat';

export const stops: Stop[] = [
  { name: 'papan petugas', address: PAPAN, role: 'YANTEK', long: true },
  { name: 'papan ULP', address: PAPAN, role: 'TL_UP3' },
  {
    name: 'rincian petugas',
    address: PAPAN,
    role: 'HAR_KONSTRUKSI',
    async steps({ page }) {
      // The comma ends the number, so places 10 and up do not match.
      await press(page, /^Peringkat 1,/);
      // The tariff line has to be there before the picture is taken.
      await page.getByText(/^tarif v/).waitFor();
    },
  },
  {
    name: 'rincian ULP',
    address: '/peringkat-petugas?modul=eksekusi_row&ulpPetugas=Lawaro%20Kota&periode=Semua%20Periode',
    role: 'TL_UP3',
    long: true,
  },
  { name: 'tanpa sinyal', address: PAPAN, role: 'TL_ULP', offline: true },
];
