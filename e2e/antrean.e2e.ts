import path from 'node:path';

import type { Route } from 'playwright-core';
import * as v from 'valibot';

import { mutation } from '../server/core/mutation';
import { buildPage } from './support/bundle';
import { untilAllSent, untilUnsent } from './support/home';
import { journey } from './support/journey';
import { copyOfApp } from './support/web-root';

/** Stands for the form of a feature. Its address is one that the service worker leaves alone. */
const FORMULIR = '/__uji/temuan/';

const webRoot = copyOfApp();
beforeAll(() => buildPage(path.join(__dirname, 'antrean'), path.join(webRoot, FORMULIR)));

const buat = mutation('uji.create', { payload: v.unknown() }, ({ state, resourceId, user }) => {
  state.berfoto.temuan.set(resourceId, { id: resourceId, createdBy: user.id, createdAt: '2024-03-05T06:30:00Z' });
});

const SATU_TEMUAN = { changes: 1, photos: 1 };

journey(
  'what is saved without a signal arrives once when it is back, and until then nobody is told that it was sent',
  async ({ server: { ledger, url }, context, page }) => {
    await untilAllSent(page);

    await page.goto(`${FORMULIR}index.html`);
    await page.waitForFunction(() => 'simpanTemuan' in globalThis);
    await context.setOffline(true);
    const id = await page.evaluate(() => simpanTemuan());
    await page.close();

    const lagi = await context.newPage();
    await lagi.goto('/');
    await untilUnsent(lagi, SATU_TEMUAN);

    // The signal is gone again before an answer comes. It stays so until somebody has read what the phone says meanwhile.
    const terputus = new Promise<void>((resolve) => {
      const putuskan = async (route: Route) => {
        await route.fetch({ url: `${url}/api/mutations/batch` });
        await route.abort('internetdisconnected');
        resolve();
      };
      void context.route('/api/mutations/batch', putuskan);
    });
    await context.setOffline(false);
    await terputus;
    expect(ledger.applied).toHaveLength(1);
    await untilUnsent(lagi, SATU_TEMUAN);
    await context.unroute('/api/mutations/batch');

    await untilAllSent(lagi);
    expect(ledger.applied).toMatchObject([{ id }]);
    expect(ledger.photos).toMatchObject([{ resourceId: 'temuan-baru', group: 'kondisi' }]);
  },
  { as: 'YANTEK', webRoot, extra: [buat], firstTry: true },
);
