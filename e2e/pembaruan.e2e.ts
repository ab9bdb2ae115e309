import { createHash } from 'node:crypto';
import { readFileSync, rmSync, writeFileSync } from 'node:fs';
import path from 'node:path';

import { Reply } from '../server/core/reply';
import { openRoute } from '../server/core/router';
import { journey, type Journey } from './support/journey';
import { signIn, untilStored } from './support/steps';
import { copyOfApp } from './support/web-root';

/** The next build has none of this one's scripts. */
function deployNextVersion(webRoot: string): void {
  const worker = readFileSync(path.join(webRoot, 'sw.js'), 'utf8');
  const html = '<!doctype html><h1>Versi baru</h1>';
  const files = { '/': `sha256-${createHash('sha256').update(html).digest('base64')}` };
  rmSync(path.join(webRoot, '_expo'), { recursive: true });
  writeFileSync(path.join(webRoot, 'index.html'), html);
  writeFileSync(path.join(webRoot, 'sw.js'), worker.replace(/\{[^}]*\}/, JSON.stringify(files)));
}

/** Waits until the phone has the next version, while the page still runs this one. */
async function fetchNextVersion({ context, page }: Journey, webRoot: string): Promise<void> {
  await untilStored(page);
  deployNextVersion(webRoot);
  // Without its help: browsers empty their ordinary cache whenever they like.
  await (await context.newCDPSession(page)).send('Network.clearBrowserCache');
  await page.evaluate(async () => {
    const registration = await navigator.serviceWorker.ready;
    await registration.update();
    while (!registration.waiting) await new Promise((resolve) => setTimeout(resolve, 50));
  });
}

/** Loads the first screen, whose files the server no longer has. */
async function enterOldVersion({ server, page }: Journey): Promise<void> {
  await signIn(page, server.accounts[0]!);
  await page.getByText(server.accounts[0]!.name).first().waitFor();
}

const [WEB_ROOT, WEB_ROOT_TAB, WEB_ROOT_KEPT] = [copyOfApp(), copyOfApp(), copyOfApp()];

journey(
  'an open page keeps its version whole, the next start shows the new one',
  async (phone) => {
    await fetchNextVersion(phone, WEB_ROOT);
    await enterOldVersion(phone);
    await phone.page.reload();
    await phone.page.getByRole('heading', { name: 'Versi baru' }).waitFor();
  },
  { webRoot: WEB_ROOT },
);

journey(
  'an open page keeps its version whole also when a second tab has started the new one',
  async (phone) => {
    await fetchNextVersion(phone, WEB_ROOT_TAB);
    const second = await phone.context.newPage();
    await second.goto('/');
    await second.getByRole('heading', { name: 'Versi baru' }).waitFor();
    // By then the new version's worker has cleared the store.
    await second.waitForFunction(() => navigator.serviceWorker.ready.then(({ waiting }) => waiting === null));
    await enterOldVersion(phone);
  },
  { webRoot: WEB_ROOT_TAB },
);

/** The browser keeps it for a day, as it may do where a web server doesn't say how long a page holds. */
const keptPage = openRoute('GET /', { headers: [] }, () => {
  const headers = { 'content-type': 'text/html', 'cache-control': 'max-age=86400' };
  return new Reply(200, headers, readFileSync(path.join(WEB_ROOT_KEPT, 'index.html')));
});

journey(
  'a phone takes the next version also while its browser keeps the old page',
  async ({ page }) => {
    await untilStored(page);
    deployNextVersion(WEB_ROOT_KEPT);
    const outcome = await page.evaluate(async () => {
      const registration = await navigator.serviceWorker.ready;
      await registration.update();
      const worker = registration.installing!;
      await new Promise((resolve) => worker.addEventListener('statechange', resolve, { once: true }));
      return worker.state;
    });
    expect(outcome).toBe('installed');
  },
  { webRoot: WEB_ROOT_KEPT, extra: [keptPage] },
);
