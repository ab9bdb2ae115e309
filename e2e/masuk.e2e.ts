import { journey } from './support/journey';
import { MASUK, signIn, untilStored } from './support/steps';

journey('an officer stays signed in, also without a network, until signing out', async ({ officer, context, page }) => {
  const name = page.getByText(officer.name).first();
  await signIn(page, officer);
  await name.waitFor();

  await page.reload();
  await name.waitFor();

  await untilStored(page);
  await context.setOffline(true);
  await page.reload();
  await name.waitFor();
  await page.getByText('Tidak ada sinyal').waitFor();

  await context.setOffline(false);
  await page.getByRole('button', { name: 'Keluar dari akun' }).tap();
  await page.getByRole('button', { name: 'Keluar', exact: true }).tap();
  await page.getByRole('heading', { name: MASUK }).waitFor();

  await page.reload();
  await page.getByRole('heading', { name: MASUK }).waitFor();
});
