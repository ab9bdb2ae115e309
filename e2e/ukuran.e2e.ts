import { untilHome } from './support/home';
import { journey } from './support/journey';
import { untilMapDrawn } from './support/peta-beranda';
import { loadedScriptsKb } from './support/scripts';
import { watchPage } from './support/settle';
import { enterApp, MASUK } from './support/steps';

/** Half a minute on a weak signal. */
const LOGIN_KB = 700;
/** What the first screen needs until its bars and menus can be used. */
const FIRST_SCREEN_KB = 350;
/** The map's renderer, which comes after them. */
const RENDERER = /maplibre-gl/;
const RENDERER_KB = 320;

journey('the login needs less than 700 kB of scripts, the first screen 350 kB more', async ({ officer, page }) => {
  const settle = watchPage(page);
  await page.getByRole('heading', { name: MASUK }).waitFor();
  const login = await loadedScriptsKb(page);
  expect(login).toBeLessThan(LOGIN_KB);

  await enterApp(page, officer);
  await untilHome(page, officer);
  await untilMapDrawn(page);
  await settle();
  const withoutMap = await loadedScriptsKb(page, { without: RENDERER });
  expect(withoutMap - login).toBeLessThan(FIRST_SCREEN_KB);
  expect((await loadedScriptsKb(page)) - withoutMap).toBeLessThan(RENDERER_KB);
});
