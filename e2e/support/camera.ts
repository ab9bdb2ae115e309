import { createHash } from 'node:crypto';
import { existsSync, mkdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs';
import path from 'node:path';

import { openBrowser } from './browser';
import { CACHE, ROOT } from './paths';

/** Five megapixels, upright. */
const SIZE = { width: 1944, height: 2592 };

async function draw(): Promise<string> {
  const drawing = readFileSync(path.join(ROOT, 'e2e/support/camera.svg'), 'utf8');
  // Chromium plays a JPEG as a film of one frame if its name ends like this.
  const file = path.join(CACHE, `camera-${createHash('md5').update(drawing).digest('hex')}.mjpeg`);
  if (existsSync(file)) return file;

  const browser = await openBrowser();
  try {
    const page = await browser.newPage({ viewport: SIZE });
    await page.setContent(`<!doctype html><body style="margin: 0">${drawing}`);
    mkdirSync(CACHE, { recursive: true });
    writeFileSync(`${file}.${process.pid}`, await page.screenshot({ type: 'jpeg' }));
    renameSync(`${file}.${process.pid}`, file);
    return file;
  } finally {
    await browser.close();
  }
}

let picture: Promise<string> | undefined;

/** The file of what the phone's camera sees: a pole and a tree by daylight. It is drawn at first use. */
export const cameraPicture = () => (picture ??= draw());
