import type { Page } from 'playwright-core';

import { journey } from './support/journey';

type Jari = { x: number; y: number }[];

const LANGKAH = 8;

/** Moves one or more fingers from one place to another. */
async function geser(page: Page, dari: Jari, ke: Jari): Promise<void> {
  const layar = await page.context().newCDPSession(page);
  const pada = (bagian: number) =>
    dari.map(({ x, y }, id) => ({ id, x: x + (ke[id]!.x - x) * bagian, y: y + (ke[id]!.y - y) * bagian }));
  await layar.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: pada(0) });
  for (let langkah = 1; langkah <= LANGKAH; langkah++) {
    await layar.send('Input.dispatchTouchEvent', { type: 'touchMove', touchPoints: pada(langkah / LANGKAH) });
  }
  // The fingers rest before they lift: how far a fling carries depends on the machine's load.
  await page.waitForTimeout(200);
  await layar.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });
  await layar.detach();
}

/** Waits until the photo in the middle of the lightbox is drawn this many times as wide as the screen. */
const sampaiSkala = (page: Page, skala: number) =>
  page.waitForFunction((dicari) => {
    const foto = document.elementsFromPoint(innerWidth / 2, innerHeight / 2).find(({ tagName }) => tagName === 'IMG');
    return foto?.closest('[role=dialog]') && Math.abs(foto.getBoundingClientRect().width / innerWidth - dicari) < 0.01;
  }, skala);

journey(
  'a leader pages through the gallery, and swipes, zooms, shares and drags away a photo',
  async ({ page }) => {
    await page
      .getByRole('button', { name: / · .+ · / })
      .nth(1)
      .tap();

    const lightbox = page.getByRole('dialog');
    await lightbox.getByText('2 / 60').waitFor();
    await sampaiSkala(page, 1);
    await geser(page, [{ x: 380, y: 450 }], [{ x: 40, y: 450 }]);
    await lightbox.getByText('3 / 60').waitFor();

    await geser(
      page,
      [
        { x: 196, y: 450 },
        { x: 216, y: 450 },
      ],
      [
        { x: 16, y: 450 },
        { x: 396, y: 450 },
      ],
    );
    await sampaiSkala(page, 4);
    await geser(page, [{ x: 206, y: 250 }], [{ x: 206, y: 750 }]);
    await geser(page, [{ x: 380, y: 450 }], [{ x: 40, y: 450 }]);
    await sampaiSkala(page, 4);
    // Without a delay all four events are sent at once, so a busy machine can't stretch them into two single taps.
    await page.mouse.dblclick(206, 450);
    await sampaiSkala(page, 1);
    await lightbox.getByText('3 / 60').waitFor();
    // Dragging closes the lightbox only once the zoom has quite ended, and then the pager is free again.
    await page.waitForFunction(
      () => getComputedStyle(document.querySelector('[data-testid=halaman-foto]')!).overflowX !== 'hidden',
    );

    // This browser has no share sheet, so the photo goes to its downloads.
    const bagikan = lightbox.getByRole('button', { name: 'Bagikan foto' });
    const [unduhan] = await Promise.all([page.waitForEvent('download'), bagikan.click()]);
    expect(unduhan.suggestedFilename()).toMatch(/^share-\d+\.\w+$/);

    await geser(page, [{ x: 206, y: 250 }], [{ x: 206, y: 750 }]);
    await lightbox.waitFor({ state: 'detached' });

    const lanjutan = page.waitForRequest(/galeri-foto.*offset=60/);
    await page.mouse.move(206, 450);
    await page.mouse.wheel(0, 20_000);
    await lanjutan;
  },
  { as: 'TL_ULP', at: '/galeri' },
);
