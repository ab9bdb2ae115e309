import { createHash } from 'node:crypto';
import { cpSync, mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import path from 'node:path';

import { journey, WEB_APP } from './support/journey';
import { signIn, untilStored } from './support/steps';

const webRoot = mkdtempSync(path.join(tmpdir(), 'dorirur-'));
beforeAll(() => cpSync(WEB_APP, webRoot, { recursive: true }));
afterAll(() => rmSync(webRoot, { recursive: true }));

/** The next build shares no file with this one. */
function deployNextVersion(): void {
  const worker = readFileSync(path.join(webRoot, 'sw.js'), 'utf8');
  const html = '<!doctype html><link rel="icon" href="data:,"><h1>Versi baru</h1>';
  const files = { '/': `sha256-${createHash('sha256').update(html).digest('base64')}` };
  rmSync(webRoot, { recursive: true });
  mkdirSync(webRoot);
  writeFileSync(path.join(webRoot, 'index.html'), html);
  writeFileSync(path.join(webRoot, 'sw.js'), worker.replace(/\{[^}]*\}/, JSON.stringify(files)));
}

journey(
  'an open page keeps its version whole, the next start shows the new one',
  async ({ server, page }) => {
    await untilStored(page);
    deployNextVersion();
    await page.evaluate(async () => void (await (await navigator.serviceWorker.ready).update()));
    await page.waitForFunction(async () => (await navigator.serviceWorker.ready).waiting !== null);

    // Loads the first screen, whose files the server no longer has.
    await signIn(page, server.accounts[0]!);
    await page.getByText(server.accounts[0]!.name).waitFor();

    await page.reload();
    await page.getByRole('heading', { name: 'Versi baru' }).waitFor();
  },
  { webRoot },
);
