import { readFileSync } from 'node:fs';
import path from 'node:path';
import { gzipSync } from 'node:zlib';

import type { Page } from 'playwright-core';

import { WEB_APP } from './paths';

/** The compressed size of all scripts that a page of the built app has loaded so far, or of all but some. */
export async function loadedScriptsKb(page: Page, { without }: { without?: RegExp } = {}): Promise<number> {
  const loaded = await page.evaluate(() => performance.getEntriesByType('resource').map(({ name }) => name));
  const scripts = new Set(
    loaded.map((url) => new URL(url).pathname).filter((file) => file.endsWith('.js') && !without?.test(file)),
  );
  return [...scripts].reduce((sum, file) => sum + gzipSync(readFileSync(path.join(WEB_APP, file))).length, 0) / 1000;
}
