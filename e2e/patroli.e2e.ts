import path from 'node:path';

import type { BrowserContext, Page } from 'playwright-core';

import { buildPage } from './support/bundle';
import { untilAllSent } from './support/home';
import { sampai } from './support/jalan-laporan';
import { journey } from './support/journey';
import { press } from './support/steps';
import { copyOfApp } from './support/web-root';

/** Stands for the screens of a patrol. Its address is one that the service worker leaves alone. */
const PATROLI = '/__uji/patroli/';

const webRoot = copyOfApp();
beforeAll(() => buildPage(path.join(__dirname, 'patroli'), path.join(webRoot, PATROLI)));

async function openPatrol(context: BrowserContext): Promise<Page> {
  const page = await context.newPage();
  await page.goto(`${PATROLI}index.html`);
  await page.waitForFunction(() => 'ujiPatroli' in globalThis);
  return page;
}

journey(
  'a patrol that was walked without a signal outlives the page, arrives once, and doesn’t run again',
  async ({ server, context, page }) => {
    await untilAllSent(page);
    await page.close();

    const jalan = await openPatrol(context);
    await context.setOffline(true);
    await jalan.evaluate(async () => {
      const sesi = await ujiPatroli.mulai();
      const [salah] = [
        await ujiPatroli.catatTitik(sesi),
        await ujiPatroli.catatTitik(sesi),
        await ujiPatroli.catatTitik(sesi),
      ];
      await ujiPatroli.hapus(salah);
    });
    await jalan.close();

    await context.setOffline(false);
    const lagi = await openPatrol(context);
    expect(await lagi.evaluate(() => ujiPatroli.hasilBerfoto())).toBe(2);
    await lagi.evaluate(() => ujiPatroli.selesaiYangBerjalan());
    await lagi.close();

    const aplikasi = await context.newPage();
    await aplikasi.goto('/');
    await untilAllSent(aplikasi);
    expect(server.ledger.applied.map(({ type }) => type)).toEqual([
      'inspeksi_rutin.mulai',
      'inspeksi_rutin.hasil',
      'inspeksi_rutin.hasil',
      'inspeksi_rutin.selesai',
    ]);
    expect(server.ledger.photos).toHaveLength(2);
    const sesi = server.state.inspeksiRutin.get(server.ledger.applied[0]!.resourceId);
    expect(sesi).toMatchObject({ status: 'SELESAI', hasil: [{}, {}] });
    expect(sesi!.hasil.every(({ fotoUrl }) => fotoUrl)).toBe(true);
    await aplikasi.close();

    const akhir = await openPatrol(context);
    expect(await akhir.evaluate(() => ujiPatroli.hasilBerfoto())).toBe(0);
  },
  { as: 'INSPEKSI', webRoot, firstTry: true },
);

const lembar = (page: Page, name: string | RegExp) => page.getByRole('dialog').getByRole('button', { name }).last();

async function kelola(page: Page, aksi: RegExp): Promise<void> {
  await press(page, /^Kelola sesi/);
  await lembar(page, aksi).tap();
}

journey(
  'a patrol that only the phone holds is edited and cancelled there, arrives in that order, and can be removed for good',
  async ({ server, context, page }) => {
    await untilAllSent(page);
    await page.close();
    const jalan = await openPatrol(context);
    await context.setOffline(true);
    const sesi = await jalan.evaluate(async () => {
      const id = await ujiPatroli.mulai();
      await ujiPatroli.catatTitik(id);
      return id;
    });
    await jalan.close();

    const alamat = `/inspeksi-rutin/${sesi}`;
    const petugas = await context.newPage();
    await petugas.goto(alamat);
    await petugas.getByText('Salinan di HP — belum terbaca dari server').waitFor();
    await kelola(petugas, /^Ubah/);
    await lembar(petugas, /^Penyulang/).tap();
    await petugas.getByText('Anggrek', { exact: true }).last().tap();
    await lembar(petugas, 'Simpan perubahan').tap();
    await petugas.getByText('Sesi diubah').waitFor();
    await press(petugas, 'OK');
    await kelola(petugas, /^Batalkan sesi/);
    await petugas.getByPlaceholder(/^Alasan \(wajib\)/).fill('Terpencet');
    await lembar(petugas, 'Batalkan sesi').tap();
    await petugas.getByText('Sesi dibatalkan').waitFor();
    await petugas.close();

    const lagi = await context.newPage();
    await lagi.goto(alamat);
    await lagi.getByText('Dibatalkan', { exact: true }).waitFor();
    await context.setOffline(false);
    const diServer = () => server.state.inspeksiRutin.get(sesi);
    await sampai(() => diServer()?.status === 'DIBATALKAN');
    expect(server.ledger.applied.map(({ type }) => type.replace('inspeksi_rutin.', ''))).toEqual([
      'mulai',
      'hasil',
      'ubah',
      'batal',
    ]);
    expect(diServer()).toMatchObject({ penyulangTujuan: 'Anggrek', alasanBatal: 'Terpencet' });

    await kelola(lagi, /^Hapus permanen/);
    await lagi.getByRole('checkbox').tap();
    await lembar(lagi, 'Hapus permanen').tap();
    await sampai(() => !diServer());
    // The phone forgets the session behind the server.
    await lembar(lagi, 'Hapus permanen').waitFor({ state: 'hidden' });
    await lagi.goto(alamat);
    await lagi.getByText(/^Sesi tidak ditemukan/).waitFor();
  },
  { as: 'INSPEKSI', webRoot, firstTry: true, refusals: true },
);
