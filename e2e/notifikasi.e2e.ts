import type { Page } from 'playwright-core';

import type { StandIn } from '../server';
import { tanggalWita } from '../server/demo/waktu';
import { masukkan, type Kabar } from '../server/features/notifikasi/kabar';
import { pelapor } from '../server/testing/laporan';
import { swipe } from './support/finger';
import { openNotices, untilNoUnreadNotice } from './support/home';
import { journey } from './support/journey';
import { press } from './support/steps';

/** Empties the inbox of an account, and gives it with a function that adds to it. */
function emptyInbox(server: StandIn, account: { username: string }) {
  const { id } = [...server.state.accounts.values()].find(({ username }) => username === account.username)!;
  const inbox = server.state.notifikasi.get(id)!;
  inbox.length = 0;
  const add = (judul: string, more: Partial<Kabar> = {}) =>
    masukkan(inbox, { kategori: 'siaran', event: judul, judul, isi: '', ...more }, Date.now());
  return { add, unread: () => inbox.filter(({ dibacaAt }) => !dibacaAt).length };
}

/** Puts the clock of a page or of this process forward. */
function putClockForward(ms: number): void {
  const Real = Date;
  const later = () => Real.now() + ms;
  globalThis.Date = new Proxy(Real, {
    construct: (_, values) => Reflect.construct(Real, values.length > 0 ? values : [later()]) as Date,
    get: (_, name) => (name === 'now' ? later : Reflect.get(Real, name)) as unknown,
  });
}

const marked = (page: Page) => page.waitForResponse(/\/baca(-semua)?$/);

journey(
  'a team lead opens a submitted report from its notice',
  async ({ server, officer, page }) => {
    const { unread } = emptyInbox(server, officer);
    const joko = await pelapor(server, 'joko', 'eksekusi-row');
    const { id, idLaporan } = (await joko.buat()).laporan;
    await joko.pindahkan(id, { action: 'submit_new', targetStatus: 'PENDING' });

    await page.goto('/');
    await openNotices(page, 1);
    await Promise.all([marked(page), press(page, new RegExp(`^Belum dibaca\\. Menunggu persetujuan.*${idLaporan}`))]);
    await page.waitForURL(`**/eksekusi-row/${id}*`);
    await page.getByRole('button', { name: /^Setujui/ }).waitFor();
    expect(unread()).toBe(0);

    await page.goBack();
    await page.getByText('Pemberitahuan untuk Anda').waitFor();
    await press(page, 'Kembali');
    await untilNoUnreadNotice(page);
  },
  { as: 'TL_ULP', at: null },
);

journey(
  'unread notices are found on a later page, and marked by a swipe or all at once',
  async (phone) => {
    const { server, officer, context, page } = phone;
    const { add, unread } = emptyInbox(server, officer);
    add('Lama');
    add('Lebih lama lagi');
    for (let count = 0; count < 60; count++) add(`Kabar ${count}`, { dibacaAt: new Date().toISOString() });

    await page.goto('/');
    await openNotices(page, 2);
    await page.getByRole('tab', { name: 'Belum dibaca' }).tap();
    const row = page.getByRole('button', { name: 'Belum dibaca. Lama', exact: true });
    await row.hover();
    await Promise.all([marked(page), swipe(page, { x: 340, y: (await row.boundingBox())!.y + 30 }, -220)]);
    await page.getByText('1 belum dibaca').waitFor();
    expect(unread()).toBe(1);

    await context.setOffline(true);
    await press(page, 'Tandai semua dibaca');
    await page.getByRole('alertdialog', { name: 'Gagal menandai' }).getByRole('button').tap();
    await page.getByText('Lebih lama lagi').waitFor();

    await context.setOffline(false);
    await Promise.all([marked(page), press(page, 'Tandai semua dibaca')]);
    await page.getByText('Semua sudah dibaca').waitFor();
    expect(unread()).toBe(0);
  },
  { as: 'YANTEK', at: null },
);

journey(
  'on the 1st of a month the inbox leads to what waits, which is approved over a line that loses the answer',
  async ({ server, officer, context, page }) => {
    emptyInbox(server, officer);
    const joko = await pelapor(server, 'joko', 'eksekusi-row');
    const { laporan } = await joko.buat({ tanggal: tanggalWita(Date.now()) });
    await joko.pindahkan(laporan.id, { action: 'submit_new', targetStatus: 'PENDING' });
    emptyInbox(server, officer);

    const { Date: real } = globalThis;
    const today = new Date();
    const forward = new Date(today.getFullYear(), today.getMonth() + 1, 1, 12).getTime() - today.getTime();
    await context.addInitScript(putClockForward, forward);
    putClockForward(forward);
    try {
      await page.goto('/');
      await press(page, 'Notifikasi');
      await press(page, /laporan menunggu persetujuan/);
      await press(page, /^Eksekusi ROW, \d+$/);
      await page.getByRole('tab', { name: /Rekap/ }).tap();
      // The newest one stands first.
      await page.getByText(String(laporan.segmen), { exact: true }).first().tap();
      await page.getByText(laporan.idLaporan).first().waitFor();
      server.fail({ path: `/api/laporan-eksekusi-row/${laporan.id}/status`, method: 'PATCH', how: 'drop-after' });
      await press(page, 'Setujui');
      await press(page, 'Lanjut');
      await page.getByRole('alertdialog', { name: 'Berhasil' }).waitFor();
      expect(laporan.status).toBe('CLOSED');
      expect(await page.getByText('Aksi gagal').count()).toBe(0);
    } finally {
      globalThis.Date = real;
    }
  },
  { as: 'TL_ULP', at: null, refusals: true },
);
