import type { Page } from 'playwright-core';

import type { StandIn } from '../../server';
import type { Tiang } from '../../server/features/jaringan/jaringan';

type Letak = Pick<Tiang, 'latitude' | 'longitude'>;

/** Pixels between two poles 50 metres apart from which each can be tapped by itself. */
const JARAK_KETUK = 30;
const DERAJAT_50_METER = 0.00045;

/** The middle of what the buttons and the panel leave free of the map on the smallest phone. */
const DI_ATAS_PANEL = { x: 180, y: 250 };
/** A longer drag might end on one of them, and the map would wait for its end. */
const TARIKAN_MAKS = 110;

/** Moves and taps the line editor's map. */
export function petaEditor(page: Page) {
  const peta = page.getByTestId('peta-editor').locator('[data-bounds]');
  const batas = async () => (await peta.getAttribute('data-bounds'))!;

  const tergambar = () => peta.and(page.locator('[data-drawn=true]')).waitFor();

  /** Where a place is, from the map's top left corner. This near the equator the map is as good as flat. */
  async function diPeta({ latitude, longitude }: Letak) {
    const [barat, selatan, timur, utara] = (await batas()).split(',').map(Number) as [number, number, number, number];
    const { width, height } = (await peta.boundingBox())!;
    const skala = width / (timur - barat);
    return {
      x: (longitude! - barat) * skala,
      y: ((utara - latitude!) / (utara - selatan)) * height,
      jarakTiang: skala * DERAJAT_50_METER,
      tengah: { x: width / 2, y: height / 2 },
    };
  }

  /** Waits until a gesture has moved the map. */
  async function gerakkan(gerak: () => Promise<unknown>): Promise<void> {
    const sebelum = await batas();
    await gerak();
    await peta.and(page.locator(`:not([data-bounds="${sebelum}"])`)).waitFor();
  }

  async function tarik(letak: Letak, tujuan: { x: number; y: number }): Promise<void> {
    const batasi = (jauh: number) => Math.max(-TARIKAN_MAKS, Math.min(TARIKAN_MAKS, jauh));
    for (;;) {
      const { x, y } = await diPeta(letak);
      const [dx, dy] = [batasi(tujuan.x - x), batasi(tujuan.y - y)];
      if (Math.hypot(dx, dy) < 8) return;
      await gerakkan(async () => {
        await page.mouse.move(DI_ATAS_PANEL.x, DI_ATAS_PANEL.y);
        await page.mouse.down();
        await page.mouse.move(DI_ATAS_PANEL.x + dx, DI_ATAS_PANEL.y + dy);
        await page.mouse.up();
      });
    }
  }

  return {
    /** Pans and zooms until a place is in the middle above the panel, and the poles around it are drawn apart. */
    async menuju(letak: Letak): Promise<void> {
      // The map then jumps. Without a graphics card, each frame of a glide takes long to draw.
      await page.emulateMedia({ reducedMotion: 'reduce' });
      // While a map is being set up, it may drop a gesture.
      await tergambar();
      for (let kini = await diPeta(letak); kini.jarakTiang < JARAK_KETUK; kini = await diPeta(letak)) {
        // The keys zoom around the middle of the map, by one level or with Shift by two.
        await tarik(letak, kini.tengah);
        const tombol = kini.jarakTiang < JARAK_KETUK / 2 ? 'Shift+Equal' : 'Equal';
        await gerakkan(() => peta.locator('canvas').press(tombol));
      }
      await tarik(letak, DI_ATAS_PANEL);
      // Each move asks for the poles in view. They can be tapped once they have come and are drawn.
      await tergambar();
      await page.getByText('Memuat tiang…').waitFor({ state: 'hidden' });
      await tergambar();
      await page.emulateMedia({ reducedMotion: null });
    },

    /** Taps a place as soon as nothing covers it, such as the panel on its way down. */
    async ketuk(letak: Letak): Promise<void> {
      await peta.click({ position: await diPeta(letak) });
    },
  };
}

/** The pole of the first feeder's first bend, and the poles that lead away from it and carry no line yet. */
export function deretBebas({ state: { jaringan } }: StandIn): Tiang[] {
  const terpakai = new Set(jaringan.saluran.flatMap(({ tiang }) => tiang.map(({ tiangId }) => tiangId)));
  const bebas = [...jaringan.tiang.values()].filter(({ id }) => !terpakai.has(id));
  return [jaringan.tiang.get(jaringan.saluran[0]!.tiang[5]!.tiangId)!, ...bebas.slice(0, 3)];
}
