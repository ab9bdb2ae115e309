/*
 * Plays four situations in which phone and server are apart: a first download that fails, a report
 * that is refused, a report left behind by an officer who signed out, and notices that come over
 * the screen. Signal and refusals are switched just before the step they are meant to hit. Reports
 * are then checked on the screen and in `server.ledger` and `server.state`, while the last journey
 * measures where a button is and asks the page what lies at that point.
 */
import type { Locator, Page } from 'playwright-core';

import { IDLE_HIDE_MS } from '../src/features/sync-status/aturan/banner';
import { holdTimers } from './support/hold-timers';
import { openModule, openSyncStatus, signOut, untilAllSent, untilHome } from './support/home';
import { journey } from './support/journey';
import { leadTo } from './support/router';
import { watchPage } from './support/settle';
import { cabutHak, laporP0, tolakUnduhan } from './support/sinkron';
import { accountOf, browserBack, press, signIn, untilInApp, untilStored } from './support/steps';

journey(
  'a first sync that fails lets the officer in, one that works fills the phone, and a reset wipes it only with a signal',
  async ({ server, officer, context, page }) => {
    const pulihkan = tolakUnduhan(server);
    await signIn(page, officer);
    await page.getByRole('heading', { name: 'Unduhan terganggu' }).waitFor();
    await press(page, 'Lanjutkan tanpa data');
    await untilHome(page, officer);
    await untilStored(page);

    // The next start asks again, and afterwards opens the address that was asked for.
    await page.goto('/master-sync');
    await page.getByRole('heading', { name: 'Unduhan terganggu' }).waitFor();
    // The sync also retries by itself. The server recovers only with the tap, or the button could be gone before it.
    await press(page, 'Coba lagi');
    pulihkan();
    // Keeps the whole text of this line. Finding it again shows that a refused reset left the
    // tables filled, and that a real one filled them anew.
    const terisi = await page.getByText('semua tabel terisi').innerText();

    const reset = async () => {
      await press(page, 'Reset data lokal (download ulang)');
      await press(page, 'Reset');
    };
    await context.setOffline(true);
    await reset();
    await page.getByText('Tidak ada koneksi. Data di HP ini tidak dihapus.').waitFor();
    // A reload drops what the page holds in memory, so without a signal the line has to come back
    // from what is stored on the phone.
    await page.reload();
    await page.getByText(terisi).waitFor();

    await context.setOffline(false);
    await press(page, 'Force Migrate Schema (tabel baru)');
    await press(page, 'Migrate');
    await page.getByText('Migrate selesai').waitFor();
    await press(page, 'OK');

    await reset();
    await page.getByText('Reset selesai').waitFor();
    await untilInApp(page);
    await page.goto('/master-sync');
    await page.getByText(terisi).waitFor();
  },
  { refusals: true, firstTry: true },
);

journey(
  "a refused report shows its reason, a colleague can't touch it, and its owner sends it again",
  async ({ server, officer, context, page }) => {
    await context.setOffline(true);
    const id = await laporP0(page);
    // Taken away before the signal returns. The other way round, the waiting report could be sent
    // while it was still allowed.
    const pulihkan = cabutHak(server, officer);
    await context.setOffline(false);

    await press(page, 'Buka Status Sinkron');
    const baris = page.getByRole('listitem').filter({ hasText: 'Eksekusi P0 · Buat baru' });
    await baris.getByText('Peran Anda tidak boleh melakukan ini').waitFor();
    await page.getByText('2 gagal').waitFor();
    expect(server.ledger.applied).toEqual([]);
    // Restoring the right sends nothing by itself: the items still count as failed when the
    // officer signs in again and taps the retry.
    pulihkan();
    await press(page, 'Kembali');
    await baris.waitFor({ state: 'hidden' });
    await leadTo(page, '/');
    await signOut(page);

    await signIn(page, accountOf(server, 'HAR_ROW'));
    await page.getByText(`• ${officer.name}: 1 laporan · 3 foto`).waitFor();
    await press(page, 'Mengerti');
    await openSyncStatus(page);
    await page.getByText(`5 item milik ${officer.name} belum terkirim`).waitFor();
    // The counts below don't wait, so the list has to be there first. Five rows are the 2 changes
    // and 3 photos that the last check finds on the server; for a colleague they have no button.
    await baris.waitFor();
    expect(await page.getByRole('listitem').count()).toBe(5);
    expect(await page.getByRole('listitem').getByRole('button').count()).toBe(0);
    expect(await page.getByRole('button', { name: /^(Hapus|Retry) semua$/i }).count()).toBe(0);
    await press(page, 'Kembali');
    await signOut(page);

    await signIn(page, officer);
    await press(page, /^Ada yang gagal terkirim/);
    await press(page, 'Coba ulang Eksekusi P0 · Buat baru');
    await page.getByRole('heading', { name: 'Antrian kosong' }).waitFor();
    expect(server.state.laporan['eksekusi-p0'].get(id)).toMatchObject({ status: 'PENDING' });
    expect([server.ledger.applied.length, server.ledger.photos.length]).toEqual([2, 3]);
  },
  { as: 'YANTEK', permissions: ['camera', 'geolocation'], refusals: true, firstTry: true },
);

journey(
  'the next user of a browser sees nothing of a report that waits there, neither by "Back" nor by its address',
  async ({ server, officer, context, page }) => {
    await context.setOffline(true);
    const id = await laporP0(page);
    const alamat = `/eksekusi-p0/${id}`;
    await leadTo(page, '/');
    await signOut(page);
    await context.setOffline(false);

    const leader = accountOf(server, 'TL_ULP');
    await signIn(page, leader);
    await press(page, 'Mengerti');
    await press(page, 'Nanti');
    await untilHome(page, leader);
    const tidakAda = page.getByText('Laporan tidak ditemukan');
    // The words name the screens that the two steps back reach. The report's address was opened
    // before the sign-out, so it is still in this tab's history.
    for (const _ of ['home', 'detail']) await browserBack(page);
    await tidakAda.waitFor();
    expect(new URL(page.url()).pathname).toBe(alamat);
    await page.goto(alamat);
    await press(page, 'Mengerti');
    await tidakAda.waitFor();
    // The leader has a signal, and still the officer's report must not go out under this account.
    expect(server.ledger.applied).toEqual([]);
    await leadTo(page, '/');
    await signOut(page);

    await signIn(page, officer);
    await untilAllSent(page);
    expect(server.state.laporan['eksekusi-p0'].get(id)).toMatchObject({ status: 'PENDING' });
    expect(server.ledger.photos).toHaveLength(3);
  },
  { as: 'YANTEK', permissions: ['camera', 'geolocation'], refusals: true, firstTry: true },
);

type Titik = [x: number, y: number];

/**
 * `boundingBox` measures from the viewport's corner, as `elementFromPoint` does, so the result
 * fits both. A button at 300, 700 of 40 by 40 gives [320, 720].
 */
async function titikTengah(tombol: Locator): Promise<Titik> {
  const { x, y, width, height } = (await tombol.boundingBox())!;
  return [x + width / 2, y + height / 2];
}

/** The name of the button that a finger hits there. */
const tombolDi = (page: Page, titik: Titik) =>
  page.evaluate(
    ([x, y]) => document.elementFromPoint(x, y)?.closest('[role=button], button')?.getAttribute('aria-label'),
    titik,
  );

journey(
  'a finger hits what it sees in a patrol, a list and the home, after a notice of the sync has come and after it has gone',
  async ({ server, context, page }) => {
    const settle = watchPage(page);
    // The notice would go by itself before the finger is there.
    await page.evaluate(holdTimers, IDLE_HIDE_MS);
    const tutupKabar = page.getByRole('button', { name: 'Sembunyikan kabar sinkron' });
    const tutup = async () => {
      await tutupKabar.tap();
      await tutupKabar.waitFor({ state: 'detached' });
      await settle(3000);
    };
    let offline = false;
    /** The patrol that waits for the server is told of anew each time the signal comes or goes. */
    const kabarBaru = async () => {
      // The first call cuts the signal and each later one reverses it. That first call comes
      // before the loop, so the three rounds run online, offline and online.
      offline = !offline;
      await context.setOffline(offline);
      await tutupKabar.waitFor();
    };

    // Refuses so many batches that the patrol stays unsent; once it was sent, later changes of the
    // signal would have nothing to tell of.
    server.fail({ path: '/api/mutations/batch', times: 1000, how: { status: 429 } });
    await press(page, 'Mulai Patroli');
    await press(page, 'Mulai sesi');
    // From then on, no download takes this button away.
    await press(page, 'Perbarui data offline');
    await page.getByText(/^Siap offline/).waitFor();
    await leadTo(page, '/');
    await kabarBaru();
    await tutup();

    const bukaDaftar = async () => {
      await openModule(page, 'Temuan JTM/R');
      await page.getByRole('tab', { name: 'Rekap Data' }).tap();
    };
    // The order counts: the patrol is left with `Kembali`, which leads to the home, and the list
    // is opened from there.
    for (const [buka, nama] of [
      [() => press(page, 'Lanjutkan sesi patroli Tier 2 yang berjalan'), 'Perbarui data offline'],
      [() => press(page, 'Kembali'), 'Menu lengkap'],
      [bukaDaftar, 'Ganti ke tampilan grid'],
    ] as const) {
      await buka();
      await settle(3000);
      await kabarBaru();
      const tombol = page.getByRole('button', { name: nama });
      await tombol.waitFor();
      await settle(3000);
      // Measured once, with the notice on the screen, and used again after it has gone. If closing
      // it moved the layout, the second check could hit something else.
      const titik = await titikTengah(tombol);
      expect(await tombolDi(page, titik)).toBe(nama);
      await tutup();
      expect(await tombolDi(page, titik)).toBe(nama);
    }
  },
  { as: 'INSPEKTOR', at: '/inspeksi-tier-2', refusals: true },
);
