/*
 * Measures the ROW form from one definition, run with and without a signal: the script for each
 * key in the notes, and the time from sending to the confirmation.
 */
import type { Bench } from '../support/bench/bench';
import { median, scriptTime, timeToAnswer } from '../support/bench/measure';
import { ambilFoto, isiEksekusi } from '../support/form-eksekusi';
import { press } from '../support/steps';

export const benches: Bench[] = [true, false].map((online) => ({
  name: `ROW form ${online ? 'with' : 'without'} a signal`,
  role: 'HAR_ROW',
  async run({ context, page, settle, report }) {
    await page.goto('/eksekusi-row/create');
    await page.getByPlaceholder(/^Cari segmen/).waitFor();
    // Cut only after the form has loaded, so both variants start from the same screen.
    await context.setOffline(!online);
    await ambilFoto(page);
    await ambilFoto(page);
    await isiEksekusi(page);
    // Waiting for the collage and then settling keeps the work on the photos out of the figures
    // for the keys.
    await page.getByRole('button', { name: 'Collage Sebelum-Sesudah' }).waitFor();
    await settle();

    await page.getByRole('textbox', { name: 'Catatan' }).focus();
    const keystroke = await median(9, () => scriptTime(page, () => page.keyboard.press('a')));
    report({ what: 'script for each key', value: keystroke, goal: 16 });
    const kirim = await timeToAnswer(page, () => press(page, 'Simpan & Kirim'), 'Laporan berhasil dibuat');
    report({ what: 'from sending to the confirmation', value: kirim, goal: 1000 });
  },
}));
