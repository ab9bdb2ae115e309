import type { Locator, Page } from 'playwright-core';

import type { StandIn } from '../../server';
import type { Role } from '../../server/accounts/roles';
import { fokusWajib, jenisFokus } from '../../src/features/fokus/peran';

export const MASUK = 'Masuk ke akun Anda';

/** The first demo account of a role. */
export const accountOf = (server: StandIn, role: Role) => server.accounts.find((account) => account.role === role)!;

/** Taps the button that has exactly this name. */
export const press = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true }).tap();

/**
 * Taps the button, and waits for a notice of it that goes by itself after some seconds. The wait begins before the tap, since a busy
 * machine would come too late.
 */
export async function pressUntil(page: Page, name: string, notice: Locator): Promise<void> {
  await Promise.all([notice.waitFor(), press(page, name)]);
}

/**
 * Does what closes or leaves something by this button, and tells on which button a second tap there lands as soon as it is gone; null for
 * none.
 */
export async function secondTap(button: Locator, leave = () => button.tap()): Promise<string | null> {
  const place = await button.boundingBox();
  const [below] = await Promise.all([
    button.evaluate((element, { x, y, width, height }) => {
      return new Promise<string | null>((resolve) => {
        const observer = new MutationObserver(() => {
          if (element.isConnected) return;
          observer.disconnect();
          // A little low, where most forms have their button.
          const hit = document.elementFromPoint(x + width / 2, y + height * 0.75);
          const found = hit?.closest('[role=button]');
          resolve(found ? (found.getAttribute('aria-label') ?? found.textContent) : null);
        });
        observer.observe(document, { subtree: true, childList: true });
      });
    }, place!),
    leave(),
  ]);
  return below;
}

/** Chooses one of a screen's periods, such as "2 Tahun", which is full of the demo's records on any day of a year. */
export async function pilihPeriode(page: Page, nama: string): Promise<void> {
  await press(page, /^Periode: /);
  await press(page, new RegExp(`^${nama},`));
  await page.getByRole('heading', { name: 'Periode', exact: true }).waitFor({ state: 'detached' });
}

/** The browser's own back button. Unlike `page.goBack`, this doesn't wait for a navigation that the app may hold. */
export async function browserBack(page: Page): Promise<void> {
  const session = await page.context().newCDPSession(page);
  const { currentIndex, entries } = await session.send('Page.getNavigationHistory');
  await session.send('Page.navigateToHistoryEntry', { entryId: entries[currentIndex - 1]!.id });
  await session.detach();
}

export async function signIn(page: Page, { username, password }: StandIn['accounts'][number]): Promise<void> {
  await page.getByLabel('Email atau username').fill(username);
  await page.getByLabel('Password', { exact: true }).fill(password);
  await press(page, 'Masuk');
}

/** Waits until the browser has stored the app: from then on it opens without a network. */
export async function untilStored(page: Page): Promise<void> {
  // It fetches every file of the app meanwhile, beside all that the first screen asks for.
  await page.waitForFunction(() => navigator.serviceWorker.controller !== null);
}

/** The addresses of the files that the app has stored in the browser. */
export function storedFiles(page: Page): Promise<string[]> {
  return page.evaluate(async () => {
    const answer = <Result>(request: IDBRequest<Result>) =>
      new Promise<Result>((resolve) => (request.onsuccess = () => resolve(request.result)));
    const database = await answer(indexedDB.open('files'));
    const addresses = await answer(database.transaction('files').objectStore('files').getAllKeys());
    database.close();
    return addresses as string[];
  });
}

/** Waits until the first-sync gate has let the user in. */
export async function untilInApp(page: Page): Promise<void> {
  await page.getByTestId('aplikasi').waitFor();
}

/**
 * Signs in on a phone that shows the login, and waits until the replica is filled and the app is shown and stored. Who is
 * invited to the focus mode keeps the home with all modules.
 */
export async function enterApp(page: Page, account: StandIn['accounts'][number]): Promise<void> {
  await signIn(page, account);
  await untilInApp(page);
  if (jenisFokus(account.role) && !fokusWajib(account.role)) await press(page, 'Nanti');
  await untilStored(page);
}

/** Where a finger takes hold of the open sheet. */
export async function sheetGrabber(page: Page): Promise<{ y: number }> {
  const sheet = await page.getByRole('dialog').locator('[tabindex="-1"]').first().boundingBox();
  return { y: sheet!.y + 10 };
}
