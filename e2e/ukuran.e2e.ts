import { untilHome } from './support/home';
import { journey } from './support/journey';
import { loadedScriptsKb } from './support/scripts';
import { watchPage } from './support/settle';
import { enterApp, MASUK } from './support/steps';

/** Half a minute on a weak signal. */
const LOGIN_KB = 700;
const FIRST_SCREEN_KB = 350;

journey('the login needs less than 700 kB of scripts, the first screen 350 kB more', async ({ officer, page }) => {
  const settle = watchPage(page);
  await page.getByRole('heading', { name: MASUK }).waitFor();
  const login = await loadedScriptsKb(page);
  expect(login).toBeLessThan(LOGIN_KB);

  await enterApp(page, officer);
  await untilHome(page, officer);
  await settle();
  expect((await loadedScriptsKb(page)) - login).toBeLessThan(FIRST_SCREEN_KB);
});
