import type { Page } from 'playwright-core';

import type { StandIn } from '../../server';
import type { Tiang } from '../../server/features/jaringan/jaringan';

type Letak = Pick<Tiang, 'latitude' | 'longitude'>;

/** Pixels between two poles 50 metres apart from which each can be tapped by itself. */
const JARAK_KETUK = 30;
const DERAJAT_50_METER = 0.00045;

/**
 * Works the line editor's map. Call it before the editor opens: it knows what the map shows from the frames that the app
 * asks the server for.
 */
export function petaEditor(page: Page) {
  let bingkai: number[] | undefined;
  page.on('request', (request) => {
    bingkai = new URL(request.url()).searchParams.get('bbox')?.split(',').map(Number) ?? bingkai;
  });
  const kanvas = page.getByTestId('peta-editor').locator('canvas');

  /** This near the equator the map is as good as flat. */
  async function diLayar({ latitude, longitude }: Letak) {
    const { x, y, width, height } = (await kanvas.boundingBox())!;
    const [selatan, barat, utara, timur] = bingkai as [number, number, number, number];
    const skala = width / (timur - barat);
    return { x: x + (longitude! - barat) * skala, y: y + ((utara - latitude!) / (utara - selatan)) * height, skala };
  }

  /** Waits until the map has stood still for a moment. */
  async function diam(): Promise<void> {
    for (let sebelum: unknown = null; sebelum !== bingkai; await page.waitForTimeout(1200)) sebelum = bingkai;
  }

  const TENGAH = { x: 206, y: 330 };

  async function perbesar(): Promise<void> {
    await page.mouse.move(TENGAH.x, TENGAH.y);
    await page.mouse.wheel(0, -600);
    await diam();
  }

  return {
    /** Pans and zooms until a place is in the middle above the panel, and the poles around it stand apart. */
    async menuju(letak: Letak): Promise<void> {
      await kanvas.waitFor();
      await diam();
      while (!bingkai) await perbesar();
      for (;;) {
        const { x, y, skala } = await diLayar(letak);
        const [dx, dy] = [TENGAH.x - x, TENGAH.y - y].map((jauh) => Math.max(-180, Math.min(180, jauh))) as [
          number,
          number,
        ];
        if (Math.hypot(dx, dy) > 20) {
          await page.mouse.move(TENGAH.x, TENGAH.y);
          await page.mouse.down();
          await page.mouse.move(TENGAH.x + dx, TENGAH.y + dy, { steps: 4 });
          await page.waitForTimeout(300);
          await page.mouse.up();
          await diam();
        } else if (skala * DERAJAT_50_METER < JARAK_KETUK) await perbesar();
        else return page.getByText('Memuat tiang…').waitFor({ state: 'hidden' });
      }
    },

    async ketuk(letak: Letak): Promise<void> {
      const { x, y } = await diLayar(letak);
      await page.mouse.click(x, y);
    },
  };
}

/** The pole of the first feeder's first bend, and the poles that lead away from it and carry no line yet. */
export function deretBebas({ state: { jaringan } }: StandIn): Tiang[] {
  const terpakai = new Set(jaringan.saluran.flatMap(({ tiang }) => tiang.map(({ tiangId }) => tiangId)));
  const bebas = [...jaringan.tiang.values()].filter(({ id }) => !terpakai.has(id));
  return [jaringan.tiang.get(jaringan.saluran[0]!.tiang[5]!.tiangId)!, ...bebas.slice(0, 3)];
}
