import type { Page } from 'playwright-core';

import type { Bench } from '../support/bench/bench';
import { heapMb, median, timeToAnswer } from '../support/bench/measure';
import { ambilFoto, bukaKamera, fotoSebelum } from '../support/form-eksekusi';
import { fileOfImage, pickFiles, shutter, temporaryFiles } from '../support/photo';
import { press } from '../support/steps';

const FORM = '/eksekusi-row/create';

/** Milliseconds from the tap that opens the camera until its picture plays. */
async function timeToViewfinder(page: Page): Promise<number> {
  const waited = await page.evaluateHandle(() => ({
    ms: new Promise<number>((resolve) => {
      let tapped = 0;
      addEventListener('pointerup', ({ timeStamp }) => (tapped = timeStamp), { capture: true, once: true });
      addEventListener('playing', ({ timeStamp }) => resolve(timeStamp - tapped), { capture: true, once: true });
    }),
  }));
  await bukaKamera(page);
  const ms = await waited.evaluate((viewfinder) => viewfinder.ms);
  await press(page, 'Tutup kamera');
  await page.getByRole('dialog').waitFor({ state: 'hidden' });
  return ms;
}

async function takeAndDiscard(page: Page): Promise<void> {
  await ambilFoto(page);
  await press(page, 'Hapus Foto Sebelum');
}

export const benches: Bench[] = [
  {
    name: 'camera',
    role: 'HAR_ROW',
    async run({ page, settle, report }) {
      await page.goto(FORM);
      await settle();
      report({ what: 'viewfinder, the first time', value: await timeToViewfinder(page), goal: 1000 });
      report({ what: 'viewfinder', value: await median(5, () => timeToViewfinder(page)), goal: 1000 });

      await bukaKamera(page);
      await page.waitForTimeout(1500);
      report({
        what: 'from the shutter to the photo in the form',
        value: await timeToAnswer(page, () => shutter(page).tap(), '✓ GPS'),
      });
      await press(page, 'Hapus Foto Sebelum');

      await takeAndDiscard(page);
      const before = await heapMb(page);
      for (let photo = 0; photo < 30; photo++) await takeAndDiscard(page);
      await settle();
      report({ what: 'heap added by 30 photos', value: (await heapMb(page)) - before, unit: 'MB', goal: 15 });
      report({ what: 'temporary files left', value: (await temporaryFiles(page)).length, unit: 'files', goal: 0 });
    },
  },
  {
    name: 'coordinates read from a stamp',
    role: 'HAR_ROW',
    async run({ context, page, report }) {
      await page.goto(FORM);
      await ambilFoto(page);
      const stamped = await fileOfImage(fotoSebelum(page));
      const readAgain = async () => {
        await press(page, 'Tutup pesan');
        return timeToAnswer(page, () => press(page, /^Baca dari Foto/), 'OCR berhasil');
      };

      const first = await timeToAnswer(page, () => press(page, /^Baca dari Foto/), 'OCR berhasil');
      report({ what: 'the first time, with a download of 30 MB', value: first });
      report({ what: 'once it is warm', value: await median(3, readAgain), goal: 4000 });

      await context.setOffline(true);
      await page.goto(FORM);
      await bukaKamera(page);
      const offline = await timeToAnswer(page, () => pickFiles(page, stamped), 'OCR berhasil');
      report({ what: 'from the gallery, opened again without a signal', value: offline });
    },
  },
];
