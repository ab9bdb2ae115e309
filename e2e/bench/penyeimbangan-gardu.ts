import { randomUUID } from 'node:crypto';

import type { Bench } from '../support/bench/bench';
import { median, scriptTime } from '../support/bench/measure';
import { kolomBacaan } from '../support/form-pengukuran';

export const benches: Bench[] = [
  {
    name: 'balancing form with 20 circuits and 240 photos',
    role: 'TL_ULP',
    async run({ server, page, settle, report }) {
      // The largest form there is. All of it is filled in, so that the check has to go through every direction.
      const laporan = [...server.state.laporan['penyeimbangan-gardu'].values()].find(
        ({ ulp, jurusan }) => ulp === 'Lawaro Kota' && jurusan?.[0]?.fotoSSebelumUrl,
      )!;
      laporan.status = 'PENDING';
      const [contoh] = laporan.jurusan!;
      laporan.jurusan = Array.from({ length: 20 }, (_, ke) => ({ ...contoh, id: randomUUID(), nomor: ke + 1 }));
      await page.goto(`/penyeimbangan-gardu/create?mode=edit&id=${laporan.id}`);
      await kolomBacaan(page, 'Jurusan 20 sesudah', 0).fill('10');
      await settle();

      // A digit and its removal in turn, so that every key changes the sums. These are drawn a moment after the field.
      let ketikan = 0;
      async function ketik(): Promise<void> {
        await page.keyboard.press(ketikan++ % 2 === 0 ? '5' : 'Backspace');
        await page.waitForTimeout(150);
      }
      report({ what: 'script for each key', value: await median(15, () => scriptTime(page, ketik)), goal: 16 });
    },
  },
];
