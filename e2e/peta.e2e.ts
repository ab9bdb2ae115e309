import { cpSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import path from 'node:path';

import { bundlePage, DATABASE_WORKER, PAGE } from './support/bundle';
import { journey } from './support/journey';

const MAP_WORKER = 'maplibre-gl-worker.mjs';

const webRoot = mkdtempSync(path.join(tmpdir(), 'dorirur-'));
beforeAll(async () => {
  const scripts = await bundlePage(path.join(__dirname, 'peta'));
  for (const [address, script] of scripts) writeFileSync(path.join(webRoot, address), script);
  writeFileSync(path.join(webRoot, 'index.html'), PAGE);
  cpSync(DATABASE_WORKER, path.join(webRoot, '@powersync'), { recursive: true });
  const library = path.join(__dirname, '../node_modules/maplibre-gl/dist');
  cpSync(path.join(library, MAP_WORKER), path.join(webRoot, '@maplibre', MAP_WORKER));
});
afterAll(() => rmSync(webRoot, { recursive: true }));

/** In bytes. A picture of the background alone is smaller. */
const TERGAMBAR = 3000;

journey(
  'without a network, a map draws the installed bundle also nearer than its tiles',
  async ({ server, context, page }) => {
    const officer = server.accounts.find(({ role }) => role === 'YANTEK')!;
    await page.waitForFunction(() => 'peta' in globalThis);
    await page.evaluate(({ username, password }) => peta.pasangBundel(username, password), officer);
    // Brings the map's own files, which the app's service worker would have.
    await page.evaluate(() => peta.buka([122.75, -0.87]));
    await page.getByText('122.75, -0.87').waitFor();

    await context.setOffline(true);
    await page.evaluate(() => peta.buka([122.76, -0.88]));
    await page.getByText('122.76, -0.88').waitFor();
    const potret = () => page.screenshot({ clip: { x: 50, y: 350, width: 300, height: 200 } });
    while ((await potret()).length < TERGAMBAR) await page.waitForTimeout(200);
  },
  { webRoot },
);
