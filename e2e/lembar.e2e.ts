import { drag } from './support/finger';
import { journey } from './support/journey';
import { watchPage } from './support/settle';
import { press, sheetGrabber } from './support/steps';

journey('a sheet springs back from a short pull, closes on a long one, and opens again', async ({ page }) => {
  const settle = watchPage(page);
  const title = page.getByRole('heading', { name: 'Lupa Password' });
  await press(page, 'Lupa password?');
  await title.waitFor();
  await settle();
  const grabber = await sheetGrabber(page);

  await drag(page, grabber, 70);
  await settle();
  expect(await sheetGrabber(page)).toEqual({ y: expect.closeTo(grabber.y, -1) });

  await drag(page, grabber, 300);
  await title.waitFor({ state: 'detached' });
  await press(page, 'Lupa password?');
  await title.waitFor();
});
