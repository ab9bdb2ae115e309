import type { Page } from 'playwright-core';

import { press } from '../steps';
import type { Run } from './bench';
import { unrecorded } from './measure';

// What the benches of all long lists measure alike.

interface Dasbor {
  alamat: string;
  /** Finds the headline figure that only the whole list gives. */
  angka: string;
  /** A part of the address that only the list's request has. */
  jawaban?: string;
}

/** Milliseconds from the last byte of a list until its dashboard shows it. */
export async function sampaiDasbor(
  { page, settle }: Run,
  { alamat, angka, jawaban = 'limit=10000' }: Dasbor,
): Promise<number> {
  await page.goto(alamat);
  await settle();
  await press(page, /^Periode: /);
  await page.waitForTimeout(600);
  const tampil = page.evaluate(
    (dicari) =>
      new Promise<number>((resolve) => {
        const lihat = () =>
          document.querySelector(dicari) ? setTimeout(() => resolve(performance.now())) : requestAnimationFrame(lihat);
        lihat();
      }),
    angka,
  );
  const [tampilPada] = await unrecorded(page, () => Promise.all([tampil, press(page, /^Semua Periode/)]));
  return page.evaluate(
    ([saat, alamatJawaban]) => {
      const terakhir = performance
        .getEntriesByType('resource')
        .filter(({ name }) => name.includes(alamatJawaban))
        .at(-1);
      return saat - (terakhir as PerformanceResourceTiming).responseEnd;
    },
    [tampilPada, jawaban] as const,
  );
}

/** Flings through the recap, and counts the frames in which the middle of the screen shows no row or header. */
export function gulirCepat(page: Page): Promise<number> {
  return page.evaluate(async () => {
    const diTengah = () => document.elementFromPoint(innerWidth / 2, innerHeight * 0.6)!;
    let gulir = diTengah();
    while (gulir.scrollHeight < gulir.clientHeight + 10_000) gulir = gulir.parentElement!;
    let kosong = 0;
    for (let frame = 0; frame < 240; frame++) {
      gulir.scrollTop += 100;
      await new Promise(requestAnimationFrame);
      // Between the rows there is only the list itself, which is far higher than any of them.
      if (diTengah().clientHeight > 400) kosong++;
    }
    return kosong;
  });
}
