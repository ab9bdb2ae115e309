import { mkdirSync, rmSync } from 'node:fs';
import path from 'node:path';

import { ensureBrowser } from '../../scripts/lib/browser.mjs';
import { drawnPictures } from '../../scripts/lib/drawn-pictures.mjs';
import { CACHE } from '../../scripts/lib/run.mjs';

/** Runs once before all journeys, which inherit the environment. */
export default async function setup() {
  process.env.CHROMIUM = await ensureBrowser();
  process.env.PICTURES = drawnPictures();
  // The journeys that needed a second try write their names there.
  process.env.TRIED_AGAIN = path.join(CACHE, `tried-again-${process.pid}.txt`);
  mkdirSync(CACHE, { recursive: true });
  rmSync(process.env.TRIED_AGAIN, { force: true });
}
