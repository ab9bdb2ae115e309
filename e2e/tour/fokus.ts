import type { Stop } from '../support/tour/stop';

export const stops: Stop[] = [
  { name: 'antrean eksekutor', address: '/' },
  { name: 'antrean konstruksi', address: '/', role: 'HAR_KONSTRUKSI' },
];
