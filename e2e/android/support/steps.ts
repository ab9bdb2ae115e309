import { randomUUID } from 'node:crypto';
import { writeFileSync } from 'node:fs';
import { pathToFileURL } from 'node:url';

import type { StandIn } from '../../../server';
import { CONTOH_ISIAN } from '../../../server/testing/laporan';
import { fokusWajib, jenisFokus } from '../../../src/features/fokus/peran';
import type * as Hasil from '../../../src/features/inspeksi-rutin/kirim/hasil';
import type * as Sesi from '../../../src/features/inspeksi-rutin/kirim/sesi';
import type * as Auth from '../../../src/shared/auth/store';
import type * as Buat from '../../../src/shared/laporan/buat';
import type * as FotoKirim from '../../../src/shared/laporan/foto-kirim';
import { createTestJpeg } from '../../../src/testing/jpeg';
import type { Device } from '../native/fake';
import type { App } from './app';
import { openSettings, untilHome } from './home';

export const LOGIN = 'Masuk ke akun Anda';

export const accountNamed = (server: StandIn, username: string) =>
  server.accounts.find((account) => account.username === username)!;

/**
 * Signs in, and waits until the first sync has let the user through to the first screen. Who is invited to the focus mode
 * keeps the home with all modules.
 */
export async function enterApp(app: App, account: StandIn['accounts'][number]): Promise<void> {
  const { username, password, role } = account;
  await app.type('Email atau username', username);
  await app.type('Password', password);
  await app.press('Masuk');
  if (jenisFokus(role) && !fokusWajib(role)) await app.press('Nanti');
  await untilHome(app, account);
}

export async function signOut(app: App): Promise<void> {
  await openSettings(app);
  await app.press('Keluar dari akun');
  await app.press('Keluar');
  await app.see(LOGIN);
}

function takePhoto({ home }: Device, name: string): string {
  const file = `${home}/cache/${name}.jpg`;
  writeFileSync(file, createTestJpeg({ width: 4, height: 3 }, file));
  return pathToFileURL(file).href;
}

/** Saves a ROW report with three photos as its form does. The form itself needs a camera. */
export async function saveRowWithPhotos(app: App, device: Device): Promise<void> {
  const id = randomUUID();
  const photos = (['sebelum', 'sesudah', 'collage'] as const).map((group) => ({
    uri: takePhoto(device, `${id}-${group}`),
    label: group,
    group,
    index: 0,
  }));
  const { prepareLaporanFotoRefs } = app.load<typeof FotoKirim>('src/shared/laporan/foto-kirim.ts');
  const { createSingleParentLaporanV2 } = app.load<typeof Buat>('src/shared/laporan/buat.ts');
  const content = { header: CONTOH_ISIAN['eksekusi-row'], refs: await prepareLaporanFotoRefs(photos) };
  await createSingleParentLaporanV2('eksekusi_row', { id, draftId: null }, content);
}

/** Walks a patrol with two points as its screens do, from the start to the end, and returns its id. */
export async function walkPatrol(app: App, device: Device): Promise<string> {
  const { useAuth } = app.load<typeof Auth>('src/shared/auth/store.ts');
  const { id: userId, up3, ulp } = useAuth.getState().user!;
  const { mulaiSesi, selesaiSesi } = app.load<typeof Sesi>('src/features/inspeksi-rutin/kirim/sesi.ts');
  const { tambahHasil } = app.load<typeof Hasil>('src/features/inspeksi-rutin/kirim/hasil.ts');
  const target = { penyulangTujuan: 'Anggrek', zonaTujuan: null, segmenTujuan: null };
  const { id: sesiId } = await mulaiSesi({ userId, up3: up3!, ulp: ulp!, ...target, tier: 1, alat: [] });
  for (const latitude of [-0.975, -0.976]) {
    const id = randomUUID();
    await tambahHasil({
      id,
      sesiId,
      kondisi: 'BAIK',
      penyulang: 'ANGGREK',
      zona: 'Zona 1',
      segmen: 'Jl. Merdeka',
      segmenTerdaftar: true,
      tiangId: null,
      kodeTiang: null,
      jarakTiangM: null,
      latitude,
      longitude: 122.75,
      catatan: null,
      items: [],
      fotoUri: takePhoto(device, id),
      evidenUris: [],
      diambilAt: new Date().toISOString(),
      gardu: null,
    });
  }
  await selesaiSesi(sesiId, '');
  return sesiId;
}
