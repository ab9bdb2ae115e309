import { cpSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import path from 'node:path';

import { bundlePage, DATABASE_WORKER, PAGE } from './support/bundle';
import { journey } from './support/journey';

/** The server's own addresses. The files of the app are on the phone already. */
const SERVER = /\/(api|sync)\//;

const webRoot = mkdtempSync(path.join(tmpdir(), 'dorirur-'));
beforeAll(async () => {
  const scripts = await bundlePage(path.join(__dirname, 'replika'));
  for (const [address, script] of scripts) writeFileSync(path.join(webRoot, address), script);
  writeFileSync(path.join(webRoot, 'index.html'), PAGE);
  cpSync(DATABASE_WORKER, path.join(webRoot, '@powersync'), { recursive: true });
});
afterAll(() => rmSync(webRoot, { recursive: true }));

journey(
  'master data is there without a network, and follows the server when it is back',
  async ({ server, context, page }) => {
    const { unit } = server.state.master;
    const [officer] = server.accounts;
    const shown = (ulp: string) => page.getByText(ulp, { exact: true }).first();
    await page.waitForFunction(() => 'masuk' in globalThis);
    await page.evaluate(([username, password]) => masuk(username, password), [officer!.username, officer!.password]);
    await shown(unit[0]!.ulp).waitFor();

    await context.route(SERVER, (route) => route.abort('internetdisconnected'));
    await page.reload();
    await shown(unit[0]!.ulp).waitFor();

    unit[0] = { ...unit[0]!, ulp: 'Berganti Nama' };
    unit.push({ ...unit[0], id: 'baru', ulp: 'Unit Baru' });
    const [removed] = unit.splice(1, 1);
    server.changed();
    await context.unroute(SERVER);
    await shown('Berganti Nama').waitFor();
    await shown('Unit Baru').waitFor();
    expect(await shown(removed!.ulp).count()).toBe(unit.filter(({ ulp }) => ulp === removed!.ulp).length);
  },
  { webRoot },
);
