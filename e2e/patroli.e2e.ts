import path from 'node:path';

import type { BrowserContext, Page } from 'playwright-core';

import { buildPage } from './support/bundle';
import { untilAllSent } from './support/home';
import { journey } from './support/journey';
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
