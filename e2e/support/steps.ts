import type { Page } from 'playwright-core';

import type { StandIn } from '../../server';

export const MASUK = 'Masuk ke akun Anda';

export async function signIn(page: Page, { username, password }: StandIn['accounts'][number]): Promise<void> {
  await page.getByLabel('Email atau username').fill(username);
  await page.getByLabel('Password', { exact: true }).fill(password);
  await page.getByRole('button', { name: 'Masuk', exact: true }).tap();
}

/** Waits until the browser has stored the app: from then on it opens without a network. */
export async function untilStored(page: Page): Promise<void> {
  await page.waitForFunction(() => navigator.serviceWorker.controller !== null);
}
