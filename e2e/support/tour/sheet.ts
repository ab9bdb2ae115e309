import { rmSync, writeFileSync } from 'node:fs';
import path from 'node:path';
import { pathToFileURL } from 'node:url';

import { openBrowser } from '../browser';
import type { Outcome } from './stop';
import type { TourOptions } from './visit';

/** Two rows of six pictures are as many as can still be read in one view. */
const COLUMNS = 6;
const PICTURES_PER_SHEET = 2 * COLUMNS;

const STYLE = `
  body { margin: 0; background: #6b7280; color: #fff; font: 15px/1.3 system-ui, sans-serif; }
  main { display: flex; flex-wrap: wrap; gap: 12px; padding: 12px; width: fit-content; }
  figure { margin: 0; width: 320px; }
  figcaption { margin-bottom: 4px; white-space: nowrap; overflow: hidden; text-overflow: ellipsis; }
  img { display: block; width: 100%; object-fit: cover; object-position: top; }
  .failed figcaption { background: #dc2626; }`;

const escaped = (text: string) => text.replace(/[&<"]/g, (sign) => `&#${sign.charCodeAt(0)};`);

function figuresOf({ title, role, addresses, pictures, faults }: Outcome): string[] {
  const caption = `<b>${title}</b><br>${role ?? 'signed out'} · ${escaped(addresses[0] ?? '')}`;
  return pictures.map(
    (picture) => `<figure class="${faults.length > 0 ? 'failed' : ''}" title="${escaped(faults.join('\n'))}">
      <figcaption>${caption}</figcaption><a href="${picture}"><img src="${picture}" alt="${title}"></a></figure>`,
  );
}

const pageOf = (figures: string[], { width, height }: TourOptions['screen']) =>
  `<!doctype html><meta charset="utf-8"><title>Tour</title><style>${STYLE} img { aspect-ratio: ${width} / ${height}; }</style>
  <main>${figures.join('\n')}</main>`;

/** Writes a page with all pictures, and pictures of twelve each. Answers with the names of these files. */
export async function writeContactSheets(outcomes: Outcome[], { folder, screen }: TourOptions): Promise<string[]> {
  const figures = outcomes.flatMap(figuresOf);
  const files = [path.join(folder, 'index.html')];
  writeFileSync(files[0]!, pageOf(figures, screen));

  const part = path.join(folder, 'part.html');
  const browser = await openBrowser();
  try {
    const page = await browser.newPage({ viewport: { width: COLUMNS * 332 + 12, height: 800 } });
    for (let first = 0; first < figures.length; first += PICTURES_PER_SHEET) {
      const sheet = path.join(folder, `sheet-${files.length}.png`);
      writeFileSync(part, pageOf(figures.slice(first, first + PICTURES_PER_SHEET), screen));
      await page.goto(pathToFileURL(part).href);
      await page.locator('main').screenshot({ path: sheet });
      files.push(sheet);
    }
    return files;
  } finally {
    await browser.close();
    rmSync(part, { force: true });
  }
}
