import type { Stop } from '../support/tour/stop';

export const stops: Stop[] = [
  { name: 'petugas', address: '/' },
  { name: 'tanpa sinyal', address: '/', offline: true },
  { name: 'manajer', address: '/', role: 'MANAGER_ULP', long: true },
];
