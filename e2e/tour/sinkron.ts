/*
 * Visits the synchronisation screens: a first download that fails, the local and master data, the
 * offline banner, and changes the server refuses. The harder states are reached by cutting the
 * signal, reporting offline and changing the server behind the phone's back. The order within
 * those steps decides the outcome, as work must be queued before the signal or the rights change.
 */
import type { StandIn } from '../../server';
import { IDLE_HIDE_MS } from '../../src/features/sync-status/aturan/banner';
import { holdTimers } from '../support/hold-timers';
import { cabutHak, laporP0, tolakUnduhan } from '../support/sinkron';
import { press, signIn } from '../support/steps';
import type { Stop, Visit } from '../support/tour/stop';

/**
 * Fits any status from 400 to 499.
 */
const DITOLAK = /status of 4\d\d/;

/**
 * The signal goes first, so that the report stays on the phone and is not sent at once.
 */
async function laporTanpaSinyal({ context, page }: Visit): Promise<void> {
  await context.setOffline(true);
  await laporP0(page);
}

/**
 * Takes the first open network finding of this unit, which the last stop edits.
 */
const temuanTerbuka = ({ state }: StandIn) =>
  [...state.temuan.values()].find(
    ({ ulp, status, objek }) => ulp === 'Lawaro Kota' && status === 'OPEN' && objek === 'JARINGAN',
  )!;

export const stops: Stop[] = [
  {
    name: 'pertama-terganggu',
    address: '/login',
    role: null,
    // The server has to refuse before the sign-in, as that is what starts the first download.
    prepare: ({ server }) => tolakUnduhan(server),
    async steps({ page, account }) {
      await signIn(page, account);
      await page.getByText('Unduhan terganggu').waitFor();
    },
    expectedErrors: DITOLAK,
  },
  { name: 'kosong', address: '/sync-status' },
  {
    name: 'data-lokal',
    address: '/powersync',
    long: true,
    steps: ({ page }) => page.getByRole('tab', { name: 'Data Lokal' }).tap(),
  },
  { name: 'master', address: '/master-sync', long: true },
  { name: 'pratinjau', address: '/master-sync', steps: ({ page }) => press(page, /^Material/) },
  {
    name: 'spanduk',
    address: '/',
    alone: true,
    async steps(visit) {
      await laporTanpaSinyal(visit);
      await visit.page.setViewportSize({ width: 360, height: 720 });
      // The banner would go by itself before its picture is taken.
      const held = await visit.page.addInitScript(holdTimers, IDLE_HIDE_MS);
      // An init script runs only in pages loaded after it was added, so the page is loaded again.
      await visit.page.goto('/');
      // Removed as soon as the page has loaded, so that later pages keep their timers.
      await held.dispose();
      await visit.page.getByRole('button', { name: /^Offline · \d+ item menunggu$/ }).waitFor();
    },
  },
  {
    name: 'ditolak',
    address: ({ server }) => `/temuan/create?editId=${temuanTerbuka(server).id}`,
    role: 'TL_ULP',
    alone: true,
    long: true,
    async steps(visit) {
      const { server, account, context, page } = visit;
      await page
        .getByRole('textbox', { name: 'Deskripsi singkat' })
        .fill('Tiang miring ke jalan, dahan menempel kabel');
      await context.setOffline(true);
      await press(page, 'Simpan Perubahan');
      // Waits until the form has closed after saving, as leaving the page earlier could cut the
      // save short.
      await page.getByRole('button', { name: 'Buat Temuan' }).waitFor();
      await page.goto('/');
      await laporP0(page, { pilihSubUlp: true });
      await page.goto('/powersync');
      // The rights go while the phone is still offline. Were the signal back first, the waiting
      // changes could be accepted before the server starts to refuse them.
      cabutHak(server, account);
      await context.setOffline(false);
      // Waits for the full count, so the picture is not taken while changes are still on their
      // way.
      await page.getByText('3 gagal').waitFor();
    },
    expectedErrors: DITOLAK,
  },
];
