import type { Bench } from '../support/bench/bench';
import { heapMb, longestTask, median, scriptTime, timeToAnswer, timeToOpen } from '../support/bench/measure';
import { drag } from '../support/finger';
import { loadedScriptsKb } from '../support/scripts';
import { MASUK, press, sheetGrabber, signIn, untilStored } from '../support/steps';

export const benches: Bench[] = [
  {
    name: 'from the login to the home, 15,000 substations',
    role: null,
    server: { jumlahGardu: 15_000 },
    async run({ account, context, page, settle, report }) {
      const login = await loadedScriptsKb(page);
      report({ what: 'scripts of the login', value: login, unit: 'kB', goal: 700 });
      report({
        what: 'from signing in to the home',
        value: await timeToAnswer(page, () => signIn(page, account), account.name),
      });
      await settle();
      const tanpaPeta = await loadedScriptsKb(page, { without: /maplibre/ });
      report({ what: 'further scripts of the home, without its map', value: tanpaPeta - login, unit: 'kB', goal: 350 });
      report({
        what: 'further scripts of the home, with its map',
        value: (await loadedScriptsKb(page)) - login,
        unit: 'kB',
      });

      await untilStored(page);
      const reopen = () => median(5, () => timeToOpen(page, '/', account.name));
      report({ what: 'opened again, until the home shows', value: await reopen() });
      await context.setOffline(true);
      report({ what: 'opened again without a signal', value: await reopen() });
      report({ what: 'heap in the home', value: await heapMb(page), unit: 'MB' });
    },
  },
  {
    name: 'login and its sheet',
    role: null,
    async run({ page, settle, report }) {
      report({ what: 'opening the login', value: await median(5, () => timeToOpen(page, '/', MASUK)) });
      await settle();
      await page.getByLabel('Email atau username').focus();
      const keystroke = await median(9, () => scriptTime(page, () => page.keyboard.press('a')));
      report({ what: 'script for each key', value: keystroke, goal: 16 });

      const title = page.getByRole('heading', { name: 'Lupa Password' });
      async function openAndPullDown(): Promise<void> {
        await press(page, 'Lupa password?');
        await title.waitFor();
        await page.waitForTimeout(600);
        await drag(page, await sheetGrabber(page), 300);
        await title.waitFor({ state: 'detached' });
      }
      const longest = await median(5, () => longestTask(page, openAndPullDown));
      report({ what: 'longest task while the sheet is opened and dragged', value: longest, goal: 50 });
    },
  },
];
