import { drag } from './support/finger';
import { holdTimers } from './support/hold-timers';
import { journey } from './support/journey';
import { watchPage } from './support/settle';

journey(
  'a list is read again by a long pull on either tab, and keeps its filter under a report',
  async (walk) => {
    const { server, page } = walk;
    const settle = watchPage(page);
    const bacaan = () => server.ledger.received.filter(({ path }) => path === '/api/laporan-eksekusi-p0').length;
    await page.getByText('Hari kerja').waitFor();
    await settle();

    /** Pulls far enough, and waits until the list has been read and the spinner is gone. */
    async function tarik(): Promise<void> {
      await Promise.all([page.waitForResponse(/\/api\/laporan-eksekusi-p0\?/), drag(page, { y: 300 }, 200)]);
      await settle();
    }

    await drag(page, { y: 300 }, 60);
    await settle();
    expect(bacaan()).toBe(1);
    await tarik();
    expect(bacaan()).toBe(2);

    const laporan = page.getByRole('button', { name: / × \d/ }).first();
    await page.getByRole('tab', { name: 'Rekap Data' }).tap();
    await laporan.waitFor();
    await settle();
    await tarik();
    expect(bacaan()).toBe(3);

    const pilPending = page.getByRole('button', { name: /^Pending \d+$/ });
    const terpilih = pilPending.and(page.locator('[aria-pressed=true]'));
    await pilPending.tap();
    await terpilih.waitFor();
    await laporan.tap();
    await page.waitForURL(/eksekusi-p0\/./);
    await settle();
    await page.goBack();
    await terpilih.waitFor();
    await settle();

    // Who scrolls as soon as the report is there, with the thumb where it lies, isn't held up.
    await page.evaluate(holdTimers, 350);
    await laporan.tap();
    await page.getByText('Kondisi pekerjaan', { exact: true }).waitFor();
    await drag(page, { y: 800 }, -200);
    const tergulir = () => [...document.querySelectorAll('*')].some(({ scrollTop }) => scrollTop > 0);
    expect(await page.evaluate(tergulir)).toBe(true);
  },
  { as: 'YANTEK', at: '/eksekusi-p0', motion: true },
);
