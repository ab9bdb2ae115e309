import { cpSync } from 'node:fs';
import path from 'node:path';

import type { Page } from 'playwright-core';

import { journey } from './support/journey';
import { testPage } from './support/web-root';

const MAP_WORKER = path.join(__dirname, '../node_modules/maplibre-gl/dist/maplibre-gl-worker.mjs');

const webRoot = testPage(path.join(__dirname, 'peta'));
beforeAll(() => cpSync(MAP_WORKER, path.join(webRoot, '@maplibre/worker.js')));

/** In bytes. A picture of the background alone is smaller. */
const TERGAMBAR = 3000;

async function untilDrawn(page: Page, { y }: { y: number }): Promise<void> {
  const picture = () => page.screenshot({ clip: { x: 50, y, width: 300, height: 200 } });
  while ((await picture()).length < TERGAMBAR) await page.waitForTimeout(200);
}

journey(
  'without a network, a map draws the installed bundle also nearer than its tiles',
  async ({ server, officer, context, page }) => {
    server.state.petaOffline = { versi: 1 };
    await page.waitForFunction(() => 'peta' in globalThis);
    await page.evaluate(({ username, password }) => peta.pasangBundel(username, password), officer);
    // Brings the map's own files, which the app's service worker would have.
    await page.evaluate(() => peta.buka([122.75, -0.97]));
    await untilDrawn(page, { y: 50 });

    await context.setOffline(true);
    await page.evaluate(() => peta.buka([122.76, -0.98]));
    await page.getByText('122.76, -0.98').waitFor();
    await untilDrawn(page, { y: 350 });
  },
  { webRoot, map: true },
);
