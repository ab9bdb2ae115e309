import { cpSync, mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import path from 'node:path';

import { buildSite } from './bundle';
import { WEB_APP } from './paths';

/** A folder for a server to show, filled before the tests and removed after them. */
function temporaryWebRoot(fill: (webRoot: string) => Promise<void> | void): string {
  const webRoot = mkdtempSync(path.join(tmpdir(), 'dorirur-'));
  beforeAll(() => fill(webRoot));
  afterAll(() => rmSync(webRoot, { recursive: true }));
  return webRoot;
}

/** The built app, for a journey that changes its files. */
export const copyOfApp = () => temporaryWebRoot((webRoot) => cpSync(WEB_APP, webRoot, { recursive: true }));

/** For what no screen shows: the page of a folder instead of the app. */
export const testPage = (folder: string) => temporaryWebRoot((webRoot) => buildSite(folder, webRoot));
