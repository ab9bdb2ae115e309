/*
 * Visits the equipment list, one main substation opened from it, and an address that does not
 * exist, for which a 404 is expected.
 */
import { press } from '../support/steps';
import type { Stop } from '../support/tour/stop';

const DAFTAR = '/aset-peralatan';

export const stops: Stop[] = [
  { name: 'daftar', address: DAFTAR, role: 'TL_UP3' },
  {
    name: 'gardu induk',
    address: DAFTAR,
    role: 'TL_ULP',
    long: true,
    steps: ({ page }) => press(page, /GI-LWK/),
  },
  { name: 'tidak ada', address: `${DAFTAR}/tidak-ada`, role: 'TL_ULP', expectedErrors: /status of 404/ },
];
