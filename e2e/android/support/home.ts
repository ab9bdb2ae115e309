import type { App } from './app';

// All journeys of the bundle pass the first screen through these steps only. Those of the browser are in
// e2e/support/home.ts, under the same names. Field officers begin with their own queue, everybody else with the map.

/** Waits until the first screen shows whose phone it is. */
export async function untilHome(app: App, { name }: { name: string }): Promise<void> {
  await untilButtons(app);
  await app.see(name);
}

const untilButtons = (app: App) => app.seeButton(/^(Profil|Menu lengkap)$/);

export async function openSettings(app: App): Promise<void> {
  await untilButtons(app);
  if (app.texts().includes('Profil')) return app.press('Profil');
  await app.press('Menu lengkap');
  await app.press(/^Pengaturan, /);
}

/** Opens an asset's list by its title in the asset menu: "Aset Gardu". */
export async function openAssets(app: App, title: string): Promise<void> {
  await app.press('Aset');
  await app.press(title);
}

/** Opens a module by its title in the module menu: "Eksekusi ROW". */
export async function openModule(app: App, title: string): Promise<void> {
  await app.press('Modul');
  await app.press(title);
}

export const openTaskBox = (app: App) => app.press('Work Order');

/** Opens the form of a new report by its title in the menu: "Eksekusi P0". */
export async function startReport(app: App, title: string): Promise<void> {
  await app.press('Buat laporan baru');
  await app.press(title);
}

export const untilUnsent = (app: App) => app.seeButton(/^(Menunggu|Sedang) .*: \d+ item$/);

export const untilAllSent = (app: App) => app.seeButton(/^(Semua tersinkron|Sinkronisasi selesai)$/);

export const untilNoSignal = (app: App) => app.see('OFFLINE');
