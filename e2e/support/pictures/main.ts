import { mkdirSync, readFileSync, rmSync } from 'node:fs';
import path from 'node:path';

import { openBrowser } from '../browser';
import { CACHE, ROOT } from '../paths';
import { SCREEN } from '../phone';
import { allStops, divideAmongPhones } from '../tour/plan';
import type { Outcome, Stop } from '../tour/stop';
import { visitAll, type TourOptions } from '../tour/visit';

/** Apart from what the stand-in draws, which other processes are using. */
const FOLDER = path.join(CACHE, 'readme-pictures');

const OPTIONS: TourOptions = {
  folder: FOLDER,
  screen: SCREEN,
  themes: ['dark'],
  scale: 1.5,
  motion: true,
  pictures: true,
};

/** Wide enough to be read, and small enough for the repository. */
const STYLE = `
  main { display: flex; gap: 10px; padding: 10px; width: fit-content; background: #6b7280; }
  img { width: 310px; aspect-ratio: ${SCREEN.width} / ${SCREEN.height}; }`;
const JPEG_QUALITY = 80;

const visible = (file: string) =>
  `<img src="data:image/png;base64,${readFileSync(path.join(FOLDER, file), 'base64')}">`;

/** Puts the screens of some stops side by side into one file of docs/pictures/. */
async function join(name: string, screens: string[]): Promise<void> {
  const file = path.join(ROOT, 'docs/pictures', `${name}.jpg`);
  const browser = await openBrowser();
  try {
    const page = await browser.newPage({ viewport: { width: 2000, height: 800 } });
    await page.setContent(`<style>${STYLE}</style><main>${screens.map(visible).join('')}</main>`);
    await page.locator('main').screenshot({ path: file, type: 'jpeg', quality: JPEG_QUALITY });
    console.log(file);
  } finally {
    await browser.close();
  }
}

/** Makes a picture of the stops of each file. Where a stop has a fault, the old picture stays. */
export async function main(files: Record<string, { stops: Stop[] }>): Promise<boolean> {
  rmSync(FOLDER, { recursive: true, force: true });
  mkdirSync(FOLDER, { recursive: true });
  let allWell = true;
  for (const [name, file] of Object.entries(files)) {
    const stops = allStops({ [name]: file });
    const outcomes = new Map<string, Outcome>();
    for (const phone of divideAmongPhones(stops)) {
      for await (const outcome of visitAll(phone, OPTIONS)) outcomes.set(outcome.title, outcome);
    }
    const faults = [...outcomes.values()].flatMap(({ title, faults: found }) =>
      found.map((fault) => `✗ ${title}: ${fault}`),
    );
    if (faults.length === 0)
      await join(
        name,
        stops.flatMap(({ title }) => outcomes.get(title)!.pictures),
      );
    else console.error(faults.join('\n'));
    allWell &&= faults.length === 0;
  }
  return allWell;
}
