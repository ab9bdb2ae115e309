import { drag } from './support/finger';
import { bukaKamera } from './support/form-eksekusi';
import { openModule } from './support/home';
import { journey } from './support/journey';
import { watchPage } from './support/settle';
import { browserBack, press, sheetGrabber } from './support/steps';

journey(
  'a sheet springs back from a short pull, closes on a long one, and opens again',
  async ({ page }) => {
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
  },
  { motion: true },
);

journey(
  "the browser's back button closes what lies on top, and only then leaves the screen",
  async (walk) => {
    const { page } = walk;
    await openModule(page, 'Eksekusi P0');
    await press(page, 'Buat baru');
    await page.waitForURL('/eksekusi-p0/create');

    const dialog = page.getByRole('dialog');
    await bukaKamera(page);
    await dialog.waitFor();
    await browserBack(page);
    await dialog.waitFor({ state: 'detached' });
    await press(page, 'Tap untuk pilih di peta');
    await dialog.waitFor();
    await browserBack(page);
    await dialog.waitFor({ state: 'detached' });

    const catatan = page.getByRole('textbox', { name: 'Catatan' });
    await catatan.fill('dekat parit');
    await browserBack(page);
    await dialog.getByText('Isian belum disimpan').waitFor();
    await browserBack(page);
    await dialog.waitFor({ state: 'detached' });
    expect(await catatan.inputValue()).toBe('dekat parit');
    expect(new URL(page.url()).pathname).toBe('/eksekusi-p0/create');

    await browserBack(page);
    await press(page, 'Buang');
    await page.waitForURL('/eksekusi-p0');
    await press(page, /^Periode: /);
    await page.getByText('Atau pilih tanggal').waitFor();
    await browserBack(page);
    await dialog.waitFor({ state: 'detached' });
    expect(new URL(page.url()).pathname).toBe('/eksekusi-p0');
  },
  { as: 'YANTEK', motion: true },
);
