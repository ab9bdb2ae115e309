import { expo as appConfig } from '../app.json';
import { openSettings, settingsButton } from './support/home';
import { journey } from './support/journey';
import { enterApp, press } from './support/steps';

// Far from the app's own, which is raised with each release.
const RILIS = { latestVersion: '99.0.0', minVersion: '0.1.0', downloadUrl: 'https://127.0.0.1/dorirur.apk' };

function canBeTapped(button: Element): boolean {
  const { x, y, width, height } = button.getBoundingClientRect();
  return button.contains(document.elementFromPoint(x + width / 2, y + height / 2));
}

journey('a new version is offered, and one that is required blocks the app', async ({ server, officer, page }) => {
  server.state.rilis = RILIS;
  await enterApp(page, officer);
  const banner = page.getByRole('status').filter({ hasText: 'Update tersedia · v99.0.0' });
  await banner.getByRole('button', { name: 'Tutup' }).tap();
  await openSettings(page);
  await press(page, /^Periksa pembaruan/);
  await page.getByRole('alertdialog', { name: 'Versi 99.0.0 tersedia' }).getByRole('button', { name: 'Nanti' }).tap();

  server.state.rilis = { ...RILIS, minVersion: '98.5.0' };
  await page.goto('/');
  await press(page, 'Update Sekarang');
  await page.getByRole('alertdialog', { name: 'Cara memasang pembaruan' }).getByRole('button', { name: 'Batal' }).tap();
  await page.keyboard.press('Escape');
  await page.waitForTimeout(1000);
  expect(await settingsButton(page).evaluate(canBeTapped)).toBe(false);
  await page.getByText(`Terinstall: v${appConfig.version} · Min. wajib: v98.5.0`).waitFor();
});

journey("the app doesn't wait for a version check that gets no answer", async ({ server, officer, page }) => {
  server.fail({ path: '/api/app/version-check', how: 'no-answer' });
  const asked = page.waitForRequest(/version-check/);
  await enterApp(page, officer);
  await asked;
  await openSettings(page);
  await page.getByText(officer.email).waitFor();
});
