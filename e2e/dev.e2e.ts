import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { mkdirSync, openSync } from 'node:fs';
import path from 'node:path';
import { setTimeout } from 'node:timers/promises';

import type { Page } from 'playwright-core';

import { untilHome } from './support/home';
import { journey } from './support/journey';
import { CACHE, ROOT } from './support/paths';
import { ORIGIN } from './support/phone';
import { signIn } from './support/steps';

/** Starts what `npm run dev` gives to browsers. It asks the journey's own server, and writes to .cache/metro.log. */
function startMetro(port: number) {
  const code = `import { startMetro } from './scripts/lib/metro.mjs';
    process.exit(await (await startMetro({ apiUrl: '${ORIGIN}' })).code);`;
  const env: NodeJS.ProcessEnv = {
    ...process.env,
    NODE_ENV: 'development',
    RCT_METRO_PORT: String(port),
    // It asks nothing then, and watches no files.
    CI: 'true',
    // As a command of npm it ends with this process, however that ends.
    npm_lifecycle_event: 'dev',
  };
  mkdirSync(CACHE, { recursive: true });
  const log = openSync(path.join(CACHE, 'metro.log'), 'w');
  return spawn(process.execPath, ['--input-type=module', '-e', code], { cwd: ROOT, env, stdio: ['ignore', log, log] });
}

const answers = (address: string) =>
  fetch(address).then(
    () => true,
    () => false,
  );

/** Expo's box with the first error. It covers the page, so that a tap would wait for ever. */
async function failAtError(page: Page): Promise<never> {
  await page.locator('#error-overlay').waitFor({ state: 'attached', timeout: 0 });
  throw new Error('An error lies over the page.');
}

journey(
  'an officer signs in to the app of `npm run dev`, and no error lies over it',
  async ({ officer, page }) => {
    // Below the ports that a system hands out by itself. Other runs on this machine have theirs.
    const port = 20_000 + Math.floor(Math.random() * 10_000);
    const address = `http://localhost:${port}`;
    const metro = startMetro(port);
    const ended = once(metro, 'exit');
    try {
      while (!(await answers(address))) {
        if (metro.exitCode !== null) throw new Error('Metro has ended. See .cache/metro.log.');
        await setTimeout(500);
      }
      // Metro makes the whole script first, which takes minutes on a busy machine.
      await page.goto(address, { timeout: 0 });
      const enter = signIn(page, officer).then(() => untilHome(page, officer));
      await Promise.race([enter, failAtError(page)]);
    } finally {
      metro.kill();
      await ended;
    }
  },
  { at: null },
);
