/*
 * Saves one small finding with a single photo through simpanBersama, for a caller that reaches it
 * from outside as a global. The global is set only after the database and the auth bootstrap are
 * both done, so waiting for it is enough before calling.
 */
import { files } from '@/platform/files';
import { useAuth } from '@/shared/auth/store';
import { initDatabase } from '@/shared/db/sqlite';
import { simpanBersama } from '@/shared/sync/simpan-bersama';

declare global {
  /** What the form does when the officer saves. Resolves when they are told that it's saved. */
  var simpanTemuan: () => Promise<string>;
}

async function simpan(): Promise<string> {
  const sourceUri = `${files.cache}foto.jpg`;
  await files.writeText(sourceUri, 'foto temuan');
  const payload = { catatan: 'Kabel rantas' };
  const { id } = await simpanBersama({
    mutation: { type: 'uji.create', resourceType: 'temuan', resourceId: 'temuan-baru', payload },
    laporanType: 'temuan',
    fotos: [{ group: 'kondisi', index: 0, sourceUri }],
  });
  return id;
}

void Promise.all([initDatabase(), useAuth.getState().bootstrap()]).then(() => {
  globalThis.simpanTemuan = simpan;
});
