import type { Page } from 'playwright-core';

import { press } from './steps';

/** The home's map, when all of it is drawn. */
const drawn = (page: Page) => page.locator('[data-bounds][data-drawn=true]').first();

export const untilMapDrawn = (page: Page) => drawn(page).waitFor();

/** Where the map rests, as the text of its west, south, east and north. An open popup can still be moving it. */
export async function mapView(page: Page): Promise<string> {
  for (let before: string | null = null; ; await page.waitForTimeout(500)) {
    await untilMapDrawn(page);
    const view = await drawn(page).getAttribute('data-bounds');
    if (view !== null && view === before) return view;
    before = view;
  }
}

/** Unfolds the map's buttons on one side and presses one of them, or leaves them unfolded without a name. */
export async function pressOnMap(page: Page, side: 'left' | 'right', name?: string): Promise<void> {
  const toggles = page.getByRole('button', { name: 'Tampilkan tombol peta', exact: true });
  await (side === 'left' ? toggles.first() : toggles.last()).tap();
  if (name) await page.getByRole('button', { name: new RegExp(`^${name}(,|$)`) }).tap();
}

/** Taps rows of the open sheet of layers. */
export async function switchLayers(page: Page, ...names: string[]): Promise<void> {
  for (const name of names) await page.getByRole('checkbox', { name: new RegExp(`^${name}`) }).tap();
}

export async function closeSheet(page: Page): Promise<void> {
  await page.keyboard.press('Escape');
  await page.getByRole('dialog').waitFor({ state: 'hidden' });
}

export const openSearch = (page: Page) => press(page, 'Cari gardu, laporan, alamat');

/** Types into the search, and picks the first hit on the map, to which the map then flies. */
export async function flyTo(page: Page, text: string): Promise<void> {
  await openSearch(page);
  await page.getByPlaceholder('Cari gardu, laporan, alamat…').fill(text);
  await page.getByText(/^\d+ hasil$/).waitFor();
  // The server's hits follow later, and may name the same record.
  await page
    .getByRole('button', { name: new RegExp(text) })
    .first()
    .tap();
  await page.getByPlaceholder('Cari gardu, laporan, alamat…').waitFor({ state: 'hidden' });
  await untilMapDrawn(page);
}

/** Two levels. */
export const zoomOut = (page: Page) => page.locator('[data-bounds] canvas').first().press('Shift+Minus');

/** Opens the popup of what stands in the middle of the map, where a search has led. */
export async function tapMiddleOfMap(page: Page): Promise<void> {
  await mapView(page);
  const map = drawn(page);
  const { width, height } = (await map.boundingBox())!;
  await map.click({ position: { x: width / 2, y: height / 2 } });
}
