import type { Page } from 'playwright-core';

import { press } from '../steps';
import type { Run } from './bench';
import { longestTask, unrecorded, untilShown } from './measure';

// What the benches of all long lists measure alike.

interface Dasbor {
  alamat: string;
  /** Finds the headline figure that only the whole list gives. */
  angka: string;
  /** A part of the address that only the list's request has. */
  jawaban?: string;
}

/** Runs in the page: its clock at the first frame with such an element. */
function frameDengan(dicari: string): Promise<number> {
  return new Promise((resolve) => {
    const lihat = () =>
      document.querySelector(dicari) ? setTimeout(() => resolve(performance.now())) : requestAnimationFrame(lihat);
    lihat();
  });
}

const saatTampil = (page: Page, dicari: string) => untilShown(page.evaluate(frameDengan, dicari), dicari);

/** How long after the last answer of such a request a moment was. */
const sejakJawaban = (page: Page, tampilPada: number, jawaban = 'limit=10000') =>
  page.evaluate(
    ([saat, alamat]) => {
      const terakhir = performance
        .getEntriesByType('resource')
        .filter(({ name }) => name.includes(alamat))
        .at(-1);
      return saat - (terakhir as PerformanceResourceTiming).responseEnd;
    },
    [tampilPada, jawaban] as const,
  );

async function pilihPeriode({ page }: Run, nama: RegExp): Promise<() => Promise<void>> {
  await press(page, /^Periode: /);
  await page.waitForTimeout(600);
  return () => press(page, nama);
}

/** Opens a dashboard on a short period. Returns what chooses all of it, and waits until the dashboard shows that. */
async function siapSemuaPeriode(run: Run, dasbor: Dasbor): Promise<() => Promise<number>> {
  const { page, settle } = run;
  await page.goto(dasbor.alamat);
  await settle();
  // Some lists open on a period that has all of it.
  if ((await page.locator(dasbor.angka).count()) > 0) {
    await (
      await pilihPeriode(run, /^Hari Ini/)
    )();
    await settle();
  }
  const pilih = await pilihPeriode(run, /^Semua Periode/);
  return async () => {
    const [tampilPada] = await unrecorded(page, () => Promise.all([saatTampil(page, dasbor.angka), pilih()]));
    return tampilPada;
  };
}

/** Milliseconds from the last byte of a list until its dashboard shows it. */
export async function sampaiDasbor(run: Run, dasbor: Dasbor): Promise<number> {
  const buka = await siapSemuaPeriode(run, dasbor);
  return sejakJawaban(run.page, await buka(), dasbor.jawaban);
}

/** The longest task from the tap on a long period until the screen is still again. */
export async function tugasDasbor(run: Run, dasbor: Dasbor): Promise<number> {
  const buka = await siapSemuaPeriode(run, dasbor);
  return longestTask(run.page, async () => {
    await buka();
    await run.settle();
  });
}

/** The same while the app starts, for a list that is read whole and only then narrowed to a period. */
export async function sampaiDasborPertama({ page }: Run, { alamat, angka, jawaban }: Dasbor): Promise<number> {
  const tampilPada = await unrecorded(page, async () => {
    await page.goto(alamat, { waitUntil: 'commit' });
    return saatTampil(page, angka);
  });
  return sejakJawaban(page, tampilPada, jawaban);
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
