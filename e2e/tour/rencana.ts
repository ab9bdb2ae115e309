/*
 * Visits the planning calendar by month and by week, and the form for a new plan.
 */
import { press } from '../support/steps';
import type { Stop } from '../support/tour/stop';

const KALENDER = '/rencana';

export const stops: Stop[] = [
  { name: 'bulan', address: KALENDER, role: 'TL_UP3' },
  {
    name: 'minggu',
    address: KALENDER,
    role: 'YANTEK',
    // The exact match keeps out longer texts that hold this word.
    steps: ({ page }) => page.getByText('Minggu', { exact: true }).tap(),
  },
  {
    name: 'formulir',
    address: KALENDER,
    role: 'TL_ULP',
    steps: ({ page }) => press(page, 'Tambah rencana'),
  },
];
