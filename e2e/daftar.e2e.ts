import { drag } from './support/finger';
import { journey } from './support/journey';
import { watchPage } from './support/settle';
import { enterApp, press } from './support/steps';

journey('a list is read again by a long pull on either tab, and keeps its filter under a report', async (walk) => {
  const { server, officer, page } = walk;
  const settle = watchPage(page);
  const bacaan = () => server.ledger.received.filter(({ path }) => path === '/api/laporan-eksekusi-p0').length;
  await enterApp(page, officer);
  await page.goto('/eksekusi-p0');
  await page.getByText('Hari kerja').waitFor();
  await settle();

  await drag(page, { y: 300 }, 60);
  await settle();
  expect(bacaan()).toBe(1);
  await drag(page, { y: 300 }, 200);
  await settle();
  expect(bacaan()).toBe(2);

  await page.getByRole('tab', { name: 'Rekap Data' }).tap();
  await settle();
  await drag(page, { y: 300 }, 200);
  await settle();
  expect(bacaan()).toBe(3);

  await press(page, /^Pending \d+$/);
  await page.getByRole('button', { name: / × \d/ }).first().tap();
  await page.waitForURL(/eksekusi-p0\/./);
  await settle();
  await page.goBack();
  await page
    .getByRole('button', { name: /^Pending \d+$/ })
    .and(page.locator('[aria-selected=true]'))
    .waitFor();
});
