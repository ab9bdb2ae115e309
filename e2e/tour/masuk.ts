/*
 * Visits the sign-in screen and the screens that keep a user out: a wrong password, a wrong date
 * on the phone and a session the server no longer knows.
 */
import { press, signIn } from '../support/steps';
import type { Stop } from '../support/tour/stop';

export const stops: Stop[] = [
  { name: 'layar', address: '/login', role: null },
  { name: 'tanpa sinyal', address: '/login', role: null, offline: true },
  { name: 'lupa password', address: '/login', role: null, steps: ({ page }) => press(page, 'Lupa password?') },
  {
    name: 'password salah',
    address: '/login',
    role: null,
    // Keeps the account and swaps only the password, so the refusal is about that alone. The 401
    // it causes is listed as expected.
    steps: ({ page, account }) => signIn(page, { ...account, password: 'salah-ketik' }),
    expectedErrors: /status of 401/,
  },
  {
    name: 'tanggal HP salah',
    address: '/',
    date: new Date('2024-01-01T08:00:00+08:00'),
    steps: ({ page }) => page.getByRole('heading', { name: 'Tanggal HP salah' }).waitFor(),
  },
  {
    name: 'sesi ditolak',
    address: '/',
    // With its sessions gone, the server answers the signed-in page with 401, which leads to the
    // heading awaited below.
    prepare: ({ server }) => server.state.sessions.clear(),
    steps: ({ page }) => page.getByRole('heading', { name: 'Sambungkan ke server' }).waitFor(),
    expectedErrors: /status of 401/,
  },
];
