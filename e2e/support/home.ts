import type { Page } from 'playwright-core';

import { MASUK, press } from './steps';

// All journeys pass the first screen through these steps only, so that a change of that screen is made here once. Field
// officers begin with their own queue, everybody else with the map of all work, which has a bar at its foot.

const MENU_ANTREAN = 'Menu lengkap';

/** Waits for the first screen, and tells whether it is somebody's own queue. */
async function hasQueue(page: Page): Promise<boolean> {
  const menu = page.getByRole('button', { name: new RegExp(`^(${MENU_ANTREAN}|Modul)$`) });
  return (await menu.first().getAttribute('aria-label')) === MENU_ANTREAN;
}

/** Waits until the first screen shows whose phone it is. */
export const untilHome = (page: Page, { name }: { name: string }) => page.getByText(name).first().waitFor();

/** The first button on the way to the settings. */
export const settingsButton = (page: Page) => page.locator(`[aria-label="Profil"], [aria-label="${MENU_ANTREAN}"]`);

export async function openSettings(page: Page): Promise<void> {
  if (!(await hasQueue(page))) return press(page, 'Profil');
  await press(page, MENU_ANTREAN);
  await press(page, /^Pengaturan, /);
}

/** Goes from the first screen to the settings, signs out there, and waits for the login. */
export async function signOut(page: Page): Promise<void> {
  await openSettings(page);
  await press(page, 'Keluar dari akun');
  await press(page, 'Keluar');
  await page.getByRole('heading', { name: MASUK }).waitFor();
}

export const openAssetMenu = (page: Page) => press(page, 'Aset');

/** Opens an asset's list by its title in the asset menu: "Aset Gardu". */
export async function openAssets(page: Page, title: string): Promise<void> {
  await openAssetMenu(page);
  await chooseTile(page, title);
}

export const openModuleMenu = async (page: Page) => press(page, (await hasQueue(page)) ? MENU_ANTREAN : 'Modul');

/** Opens a module by its title in the module menu: "Eksekusi ROW". */
export async function openModule(page: Page, title: string): Promise<void> {
  await openModuleMenu(page);
  await chooseTile(page, title);
}

export async function openReportMenu(page: Page): Promise<void> {
  await press(page, (await hasQueue(page)) ? 'Laporan baru di luar Work Order' : 'Buat laporan baru');
}

/**
 * Opens the form of a new report by its title in the menu: "Eksekusi P0". One from the queue's own menu would return to the
 * queue, and not lead to the report: officers take the way over the module's list.
 */
export async function startReport(page: Page, title: string): Promise<void> {
  if (await hasQueue(page)) {
    await openModule(page, title);
    await press(page, 'Buat baru');
  } else {
    await openReportMenu(page);
    await chooseTile(page, title);
  }
}

/** A tile's name can go on after its title, with a badge. */
export const chooseTile = (page: Page, title: string) => press(page, new RegExp(`^${title}(,|$)`));

/** Opens the list of all drafts, of which there must be so many. */
export const openDrafts = (page: Page, count: number) => press(page, `${count} draf belum dikirim, lihat`);

export const showsDrafts = async (page: Page) =>
  (await page.getByRole('button', { name: /draf belum dikirim, lihat$/ }).count()) > 0;

export const openNotices = (page: Page, unread: number) => press(page, `Notifikasi, ${unread} belum dibaca`);

export const untilNoUnreadNotice = (page: Page) =>
  page.getByRole('button', { name: 'Notifikasi', exact: true }).waitFor();

/** Opens the sync status of a user of whom nothing waits. */
export const openSyncStatus = (page: Page) => press(page, 'Semua tersinkron');

/** The sync button says what of the user's work is still on the phone. */
const syncButton = (page: Page, name: RegExp) => page.getByRole('button', { name });

/** Waits until the first screen says that something is still unsent: so much, or anything. */
export async function untilUnsent(page: Page, count?: { changes: number; photos: number }): Promise<void> {
  const items = count ? count.changes + count.photos : '\\d+';
  await syncButton(page, new RegExp(`^(Menunggu|Sedang) .*: ${items} item$`)).waitFor();
}

/** Waits until it says that all of it has arrived, which it says in other words for a moment. */
export const untilAllSent = (page: Page) => syncButton(page, /^(Semua tersinkron|Sinkronisasi selesai)$/).waitFor();

export const untilNoSignal = (page: Page) => page.getByText(/^offline$/i).waitFor();
