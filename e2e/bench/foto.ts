/*
 * Measures the work on photos on a test page without a login, and the opening of the gallery as a
 * team lead.
 */
import type { Bench } from '../support/bench/bench';
import { heapMb, median, timeToOpen } from '../support/bench/measure';

export const benches: Bench[] = [
  {
    name: 'stamp and collage of photos',
    role: null,
    testPage: 'e2e/foto',
    async run({ page, report }) {
      await page.waitForFunction(() => 'ujiFoto' in globalThis);
      // 3000 by 4000 pixels are the 12 megapixels named in the reports; the other photo has just
      // under 2.
      const besar = await page.evaluate(() => ujiFoto.buatFoto(3000, 4000));
      const standar = await page.evaluate(() => ujiFoto.buatFoto(1200, 1600));
      const stempel = (uri: string) => page.evaluate((foto) => ujiFoto.waktuStempel(foto), uri);
      const kolase = () => page.evaluate((foto) => ujiFoto.waktuKolase(foto), standar);

      // Reported apart from the median, because a first call can include work that later ones are
      // spared.
      report({ what: 'first stamp, 12 megapixels', value: await stempel(besar), goal: 1200 });
      report({ what: 'stamp, 12 megapixels', value: await median(5, () => stempel(besar)), goal: 1200 });
      report({ what: 'collage of two photos', value: await median(5, kolase), goal: 1000 });

      const sebelum = await heapMb(page);
      // Has no goal, as these 30 rounds also serve to fill the heap for the next figure.
      report({ what: 'stamp, photo of the camera', value: await median(30, () => stempel(standar)) });
      report({ what: 'heap added by 30 stamps', value: (await heapMb(page)) - sebelum, unit: 'MB', goal: 15 });
    },
  },
  {
    name: 'gallery',
    role: 'TL_ULP',
    async run({ page, report }) {
      report({ what: 'opening the gallery', value: await median(5, () => timeToOpen(page, '/galeri', 'Pilih')) });
    },
  },
];
