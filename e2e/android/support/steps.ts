import { randomUUID } from 'node:crypto';
import { writeFileSync } from 'node:fs';
import { pathToFileURL } from 'node:url';

import type { StandIn } from '../../../server';
import { CONTOH_ISIAN } from '../../../server/testing/laporan';
import type * as Buat from '../../../src/shared/laporan/buat';
import type * as FotoKirim from '../../../src/shared/laporan/foto-kirim';
import { createTestJpeg } from '../../../src/testing/jpeg';
import type { Device } from '../native/fake';
import type { App } from './app';
import { openSettings, untilHome } from './home';

export const LOGIN = 'Masuk ke akun Anda';

export const accountNamed = (server: StandIn, username: string) =>
  server.accounts.find((account) => account.username === username)!;

/** Signs in, and waits until the first sync has let the user through to the first screen. */
export async function enterApp(app: App, { username, password, name }: StandIn['accounts'][number]): Promise<void> {
  await app.type('Email atau username', username);
  await app.type('Password', password);
  await app.press('Masuk');
  await untilHome(app, { name });
}

export async function signOut(app: App): Promise<void> {
  await openSettings(app);
  await app.press('Keluar dari akun');
  await app.press('Keluar');
  await app.see(LOGIN);
}

/** Saves a ROW report with three photos as its form does. The form itself needs a camera. */
export async function saveRowWithPhotos(app: App, { home }: Device): Promise<void> {
  const id = randomUUID();
  const photos = (['sebelum', 'sesudah', 'collage'] as const).map((group) => {
    const file = `${home}/cache/${id}-${group}.jpg`;
    writeFileSync(file, createTestJpeg({ width: 4, height: 3 }, file));
    return { uri: pathToFileURL(file).href, label: group, group, index: 0 };
  });
  const { prepareLaporanFotoRefs } = app.load<typeof FotoKirim>('src/shared/laporan/foto-kirim.ts');
  const { createSingleParentLaporanV2 } = app.load<typeof Buat>('src/shared/laporan/buat.ts');
  const content = { header: CONTOH_ISIAN['eksekusi-row'], refs: await prepareLaporanFotoRefs(photos) };
  await createSingleParentLaporanV2('eksekusi_row', { id, draftId: null }, content);
}
