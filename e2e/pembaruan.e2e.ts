import { createHash } from 'node:crypto';
import { readFileSync, rmSync, writeFileSync } from 'node:fs';
import path from 'node:path';

import { journey } from './support/journey';
import { signIn, untilStored } from './support/steps';
import { copyOfApp } from './support/web-root';

const webRoot = copyOfApp();

/** The next build has none of this one's scripts. */
function deployNextVersion(): void {
  const worker = readFileSync(path.join(webRoot, 'sw.js'), 'utf8');
  const html = '<!doctype html><h1>Versi baru</h1>';
  const files = { '/': `sha256-${createHash('sha256').update(html).digest('base64')}` };
  rmSync(path.join(webRoot, '_expo'), { recursive: true });
  writeFileSync(path.join(webRoot, 'index.html'), html);
  writeFileSync(path.join(webRoot, 'sw.js'), worker.replace(/\{[^}]*\}/, JSON.stringify(files)));
}

journey(
  'an open page keeps its version whole, the next start shows the new one',
  async ({ server, context, page }) => {
    await untilStored(page);
    deployNextVersion();
    // Without its help: browsers empty their ordinary cache whenever they like.
    await (await context.newCDPSession(page)).send('Network.clearBrowserCache');
    await page.evaluate(async () => {
      const registration = await navigator.serviceWorker.ready;
      await registration.update();
      while (!registration.waiting) await new Promise((resolve) => setTimeout(resolve, 50));
    });

    // Loads the first screen, whose files the server no longer has.
    await signIn(page, server.accounts[0]!);
    await page.getByText(server.accounts[0]!.name).first().waitFor();

    await page.reload();
    await page.getByRole('heading', { name: 'Versi baru' }).waitFor();
  },
  { webRoot },
);
