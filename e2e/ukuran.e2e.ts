import { holdTimers } from './support/hold-timers';
import { untilHome } from './support/home';
import { journey } from './support/journey';
import { untilMapDrawn } from './support/peta-beranda';
import { loadedScriptsKb } from './support/scripts';
import { watchPage } from './support/settle';
import { accountOf, enterApp, MASUK } from './support/steps';

/** Half a minute on a weak signal. */
const LOGIN_KB = 710;
/** What the first screen needs, but for its map's renderer. */
const FIRST_SCREEN_KB = 375;
/** The renderer and its worker, which come after the bars and menus. */
const RENDERER = /maplibre/;
const RENDERER_KB = 475;

/** What begins by itself half a minute after the start isn't there for the first screen. */
const LATE_WORK_MS = 20_000;

for (const role of ['YANTEK', 'TL_ULP'] as const) {
  journey(
    `the login needs less than ${LOGIN_KB} kB of scripts, the first screen of ${role} ${FIRST_SCREEN_KB} kB more`,
    async ({ server, page }) => {
      const officer = accountOf(server, role);
      const settle = watchPage(page);
      await page.addInitScript(holdTimers, LATE_WORK_MS);
      await page.goto('/');
      await page.getByRole('heading', { name: MASUK }).waitFor();
      // The database's worker comes behind the heading. On a busy machine it would count to the first screen.
      await settle();
      const login = await loadedScriptsKb(page);
      expect(login).toBeLessThan(LOGIN_KB);

      await enterApp(page, officer);
      await untilHome(page, officer);
      await untilMapDrawn(page);
      await settle();
      const withoutMap = await loadedScriptsKb(page, { without: RENDERER });
      expect(withoutMap - login).toBeLessThan(FIRST_SCREEN_KB);
      expect((await loadedScriptsKb(page)) - withoutMap).toBeLessThan(RENDERER_KB);
    },
    { map: true, at: null },
  );
}
