import type { Bench } from '../support/bench/bench';
import { heapMb, longestTask, median, scriptTime, timeToAnswer, timeToOpen } from '../support/bench/measure';
import { drag } from '../support/finger';
import { loadedScriptsKb } from '../support/scripts';
import { MASUK, press, sheetGrabber, signIn, untilStored } from '../support/steps';

export const benches: Bench[] = [
  {
    name: 'dari layar masuk ke beranda, 15.000 gardu',
    role: null,
    server: { jumlahGardu: 15_000 },
    async run({ account, context, page, settle, report }) {
      const login = await loadedScriptsKb(page);
      report({ what: 'skrip layar masuk', value: login, unit: 'kB', goal: 700 });
      report({
        what: 'masuk sampai beranda',
        value: await timeToAnswer(page, () => signIn(page, account), account.name),
      });
      await settle();
      const tanpaPeta = await loadedScriptsKb(page, { without: /maplibre-gl/ });
      report({ what: 'skrip tambahan beranda, tanpa peta', value: tanpaPeta - login, unit: 'kB', goal: 350 });
      report({ what: 'skrip tambahan beranda, dengan peta', value: (await loadedScriptsKb(page)) - login, unit: 'kB' });

      await untilStored(page);
      const reopen = () => median(5, () => timeToOpen(page, '/', account.name));
      report({ what: 'buka lagi sampai beranda', value: await reopen() });
      await context.setOffline(true);
      report({ what: 'buka lagi tanpa sinyal', value: await reopen() });
      report({ what: 'heap di beranda', value: await heapMb(page), unit: 'MB' });
    },
  },
  {
    name: 'layar masuk dan lembarnya',
    role: null,
    async run({ page, settle, report }) {
      report({ what: 'buka layar masuk', value: await median(5, () => timeToOpen(page, '/', MASUK)) });
      await settle();
      await page.getByLabel('Email atau username').focus();
      const keystroke = await median(9, () => scriptTime(page, () => page.keyboard.press('a')));
      report({ what: 'skrip per ketikan', value: keystroke, goal: 16 });

      const title = page.getByRole('heading', { name: 'Lupa Password' });
      async function openAndPullDown(): Promise<void> {
        await press(page, 'Lupa password?');
        await title.waitFor();
        await page.waitForTimeout(600);
        await drag(page, await sheetGrabber(page), 300);
        await title.waitFor({ state: 'detached' });
      }
      const longest = await median(5, () => longestTask(page, openAndPullDown));
      report({ what: 'tugas terpanjang saat lembar dibuka dan ditarik', value: longest, goal: 50 });
    },
  },
];
