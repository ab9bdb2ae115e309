/*
 * Visits the camera over the form in four states: aiming, with a weak GPS, without a camera, and
 * after a photo whose coordinates are to be pointed out. The stops share one address and role and
 * differ in what they do to the phone before or after the camera opens.
 */
import type { Page } from 'playwright-core';

import { ambilFoto, bukaKamera } from '../support/form-eksekusi';
import { POSITION } from '../support/phone';
import { press } from '../support/steps';
import type { Stop } from '../support/tour/stop';

// The camera opens over a form. Alone, because these stops change the phone's position and its cameras.
const form = { address: '/eksekusi-row/create', role: 'HAR_ROW', alone: true } as const;

/**
 * The time is 0 until the video plays and undefined while there is no video element. Both are
 * falsy, so this waits for a running picture instead of a black one.
 */
async function bidik(page: Page): Promise<void> {
  await bukaKamera(page);
  await page.waitForFunction(() => document.querySelector('video')?.currentTime);
}

export const stops: Stop[] = [
  { name: 'jendela bidik', ...form, steps: ({ page }) => bidik(page) },
  {
    name: 'gps lemah',
    ...form,
    async steps({ page, context }) {
      // The accuracy is changed before the reload, so the page starts again under the weak
      // position. The last wait looks for the same 40 metres.
      await context.setGeolocation({ ...POSITION, accuracy: 40 });
      await page.reload();
      await bidik(page);
      await page.getByRole('radio', { name: '2×' }).tap();
      await page.getByRole('switch', { name: 'Toggle level indicator' }).tap();
      await page.getByText(/^Akurasi GPS ±40 m/).waitFor();
    },
  },
  {
    name: 'tanpa kamera',
    ...form,
    async steps({ page }) {
      await page.evaluate(() => {
        // Replaced in the page that is already open, so it has to come before the camera is asked
        // for, and a reload would undo it. Browsers use this error name when no matching device is
        // found.
        navigator.mediaDevices.getUserMedia = () => Promise.reject(new DOMException('None.', 'NotFoundError'));
      });
      await bukaKamera(page);
      await page.getByText('Kamera Tidak Tersedia').waitFor();
    },
  },
  {
    name: 'tunjuk koordinat',
    ...form,
    async steps({ page }) {
      await ambilFoto(page);
      await press(page, 'Tunjuk koordinat di foto');
      await page.getByText(/^Tap sekali di area watermark/).waitFor();
    },
  },
];
