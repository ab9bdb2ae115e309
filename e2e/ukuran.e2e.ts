import { readFileSync } from 'node:fs';
import path from 'node:path';
import { gzipSync } from 'node:zlib';

import { journey } from './support/journey';
import { WEB_APP } from './support/paths';
import { MASUK } from './support/steps';

/** Half a minute on a weak signal. */
const MOST_KB = 700;

journey('the login screen can be used after 700 kB of scripts', async ({ page }) => {
  await page.getByRole('heading', { name: MASUK }).waitFor();
  const loaded = await page.evaluate(() => performance.getEntriesByType('resource').map(({ name }) => name));
  const scripts = loaded.map((url) => new URL(url).pathname).filter((file) => file.endsWith('.js'));
  const bytes = scripts.map((file) => gzipSync(readFileSync(path.join(WEB_APP, file))).length);
  const total = bytes.reduce((sum, size) => sum + size, 0);
  expect(total / 1000).toBeLessThan(MOST_KB);
});
