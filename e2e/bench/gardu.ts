import type { Bench } from '../support/bench/bench';
import { heapMb, median, timeToAnswer, timeToOpen } from '../support/bench/measure';
import { kolomCariGardu, pilihTab, tanpaCadanganGardu } from '../support/gardu';
import { chooseTile, openAssetMenu } from '../support/home';
import { accountOf } from '../support/steps';

/** The list asks for its rows this long after the last key. */
const JEDA_CARI_MS = 300;
const DASBOR = 'KATEGORI BEBAN';

export const benches: Bench[] = [
  {
    name: 'list of substations, 15,000 and 10,000 measurements',
    role: 'ADMIN',
    server: { jumlahGardu: 15_000, jumlahLaporan: 10_000 },
    async run({ server, context, page, settle, report }) {
      const kode = [...server.state.gardu.values()].map(({ kodeGardu }) => kodeGardu).sort();
      await tanpaCadanganGardu(context);
      await page.goto('/gardu');
      await page.getByText(DASBOR).waitFor({ timeout: 180_000 });
      await settle();

      const buka = await median(3, () => timeToOpen(page, '/gardu', DASBOR));
      report({ what: "from a reload to the dashboard, with the app's start", value: buka });

      async function dariBeranda(): Promise<number> {
        await page.goto('/');
        await settle();
        await openAssetMenu(page);
        return timeToAnswer(page, () => chooseTile(page, 'Aset Gardu'), DASBOR);
      }
      report({ what: 'first list after a reload', value: await median(3, dariBeranda), goal: 1000 });
      await settle();
      const keRekap = await timeToAnswer(page, () => pilihTab(page, 'Rekap Data'), kode[0]!);
      report({ what: 'change to the recap', value: keRekap, goal: 1000 });

      const cari = await median(5, (putaran) => {
        const dicari = kode[500 + putaran * 1000]!;
        return timeToAnswer(page, () => kolomCariGardu(page).fill(dicari.toLowerCase()), dicari);
      });
      report({ what: 'search result after the pause in typing', value: cari - JEDA_CARI_MS, goal: 150 });
      report({ what: 'heap in the recap', value: await heapMb(page), unit: 'MB' });
    },
  },
  {
    name: 'nearest substation of 15,000',
    role: null,
    testPage: 'e2e/gardu',
    server: { jumlahGardu: 15_000 },
    async run({ server, page, report }) {
      const semua = [...server.state.gardu.values()];
      await page.waitForFunction(() => 'ujiGardu' in globalThis);
      await page.evaluate(({ username, password }) => ujiGardu.masuk(username, password), accountOf(server, 'ADMIN'));
      const keGardu = (nomor: number) =>
        page.evaluate(
          ({ id, latitude, longitude }) => ujiGardu.waktuTerdekat({ latitude: latitude!, longitude: longitude! }, id),
          semua[nomor]!,
        );
      // The first answer waits for the whole sync.
      await keGardu(0);
      report({
        what: 'suggestion at a new point',
        value: await median(9, (putaran) => keGardu(1500 * (putaran + 1))),
        goal: 50,
      });
    },
  },
];
