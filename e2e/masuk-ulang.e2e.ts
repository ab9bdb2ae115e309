import type { Page } from 'playwright-core';

import { untilHome } from './support/home';
import { journey, type Journey } from './support/journey';
import { enterApp } from './support/steps';

/** What the app keeps for work without a signal. Signing out removes it. */
const COPY = 'file:///documents/offline-downloads/gardu.json';

/** Whether the browser holds that copy, which it can be told to store first. */
function hasCopy(page: Page, { store = false } = {}): Promise<boolean> {
  return page.evaluate(
    ([address, storeFirst]) =>
      new Promise<boolean>((resolve) => {
        const opening = indexedDB.open('files', 1);
        opening.onupgradeneeded = () => opening.result.createObjectStore('files');
        opening.onsuccess = () => {
          const transaction = opening.result.transaction('files', 'readwrite');
          const files = transaction.objectStore('files');
          if (storeFirst) files.put(new File(['{}'], ''), address);
          const counting = files.count(address);
          // Not before: a page that is left would take the file back.
          transaction.oncomplete = () => resolve(counting.result === 1);
        };
      }),
    [COPY, store] as const,
  );
}

async function answerTheSheet({ server, officer, page }: Journey): Promise<void> {
  const sheet = page.getByRole('heading', { name: 'Sambungkan ke server' });
  const answer = async (password: string) => {
    await page.getByLabel('Password', { exact: true }).fill(password);
    await page.getByRole('button', { name: 'Sambungkan' }).tap();
  };
  await enterApp(page, officer);
  await untilHome(page, officer);
  expect(await hasCopy(page, { store: true })).toBe(true);

  server.state.sessions.clear();
  await page.reload();
  await sheet.waitFor();

  await answer('salah-ketik');
  await page.getByText('Password salah, atau sudah diganti di server.').waitFor();
  await answer(officer.password);
  await sheet.waitFor({ state: 'hidden' });
  expect(server.state.sessions.size).toBe(1);
  expect(await hasCopy(page)).toBe(true);
}

journey('whom the server refuses goes on with the password', answerTheSheet, { refusals: true });
