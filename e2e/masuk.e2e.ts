import { signOut, untilHome, untilNoSignal } from './support/home';
import { journey, type Journey } from './support/journey';
import { enterApp, MASUK } from './support/steps';

async function staySignedIn({ officer, context, page }: Journey): Promise<void> {
  await enterApp(page, officer);
  await untilHome(page, officer);

  await page.reload();
  await untilHome(page, officer);

  await context.setOffline(true);
  await page.reload();
  await untilHome(page, officer);
  await untilNoSignal(page);

  await context.setOffline(false);
  await signOut(page);

  await page.reload();
  await page.getByRole('heading', { name: MASUK }).waitFor();
}

// A task may be on its way to the phone when the session ends.
journey('an officer stays signed in, also without a network, until signing out', staySignedIn, { refusals: true });

journey(
  "the browser's cache doesn't hand a user's record to whoever asks later",
  async ({ officer, page }) => {
    await enterApp(page, officer);
    // The app asks for the record some seconds after its start. What an earlier page was told is gone with that page.
    await page.reload({ waitUntil: 'commit' });
    const answer = await page.waitForResponse((response) => response.url().endsWith('/api/me'));
    expect(await answer.text()).toContain(officer.name);

    const withoutToken = await page.evaluate(async () => (await fetch('/api/me', { cache: 'force-cache' })).text());
    expect(withoutToken).not.toContain(officer.name);
  },
  { refusals: true },
);
