import { journey } from './support/journey';
import { MASUK } from './support/steps';

journey('a second tab waits until the first is closed', async ({ context, page }) => {
  await page.getByRole('heading', { name: MASUK }).waitFor();
  const second = await context.newPage();
  await second.goto('/');
  await second.getByRole('heading', { name: 'Aplikasi sudah terbuka di tab lain' }).waitFor();
  await page.close();
  await second.getByRole('heading', { name: MASUK }).waitFor();
});
