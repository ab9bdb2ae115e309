import type { Bench } from '../support/bench/bench';
import { median, scriptTime } from '../support/bench/measure';
import { isiBacaan, kolomBacaan } from '../support/form-seimbang';
import { press } from '../support/steps';

export const benches: Bench[] = [
  {
    name: 'form penyeimbangan dengan 20 jurusan',
    role: 'HAR_KONSTRUKSI',
    async run({ page, settle, report }) {
      await page.goto('/penyeimbangan-gardu/create?modeUkur=JURUSAN');
      for (let nomor = 3; nomor <= 20; nomor += 1) await press(page, `Tambah Jurusan ${nomor}`);
      await isiBacaan(page, 'Jurusan 20 sebelum', [100, 50, 30, 45, 395, 228]);
      await kolomBacaan(page, 'Jurusan 20 sebelum', 0).focus();
      await settle();

      // A digit and its removal in turn, so that every key changes the sums.
      let ketikan = 0;
      const ketik = () => page.keyboard.press(ketikan++ % 2 === 0 ? '5' : 'Backspace');
      report({ what: 'skrip per ketikan', value: await median(9, () => scriptTime(page, ketik)), goal: 16 });
    },
  },
];
