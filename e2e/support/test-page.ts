import { cpSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import path from 'node:path';

import { bundlePage, DATABASE_WORKER, PAGE } from './bundle';

/** For what no screen shows yet: a journey in the folder's own page instead of the app. Returns the page's web root. */
export function testPage(folder: string): string {
  const webRoot = mkdtempSync(path.join(tmpdir(), 'dorirur-'));
  beforeAll(async () => {
    for (const [address, script] of await bundlePage(folder)) writeFileSync(path.join(webRoot, address), script);
    writeFileSync(path.join(webRoot, 'index.html'), PAGE);
    cpSync(DATABASE_WORKER, path.join(webRoot, '@powersync'), { recursive: true });
  });
  afterAll(() => rmSync(webRoot, { recursive: true }));
  return webRoot;
}
