import { databaseFaults } from '@/platform/database/index.node';
import { files } from '@/platform/files';
import { fileFaults } from '@/platform/files/index.node';
import { keyValueFaults, keyValueStore } from '@/platform/key-value/index.node';
import { getDb, resetDbConnection } from '@/shared/db/sqlite';
import { sisipkanTandaTerima } from '@/shared/sync/tanda-terima';
import { hasilBaru } from '@/testing/inspeksi-rutin';
import { emptyPhone } from '@/testing/phone';
import { signIn } from '@/testing/sign-in';

import type { HasilSusulan } from '../aturan/susulan';
import { useSusulanDraft } from './draf-susulan';

const { getState } = useSusulanDraft;

beforeEach(async () => {
  await emptyPhone();
  signIn('u1');
});
afterEach(() => {
  keyValueFaults.clear();
  signIn(null);
});
afterAll(resetDbConnection);

async function hasil(id: string, eviden = 0): Promise<HasilSusulan> {
  const { fotoUri, evidenUris, ...isi } = await hasilBaru(id, { eviden });
  const tambahan = { up3Segmen: null, ulpSegmen: 'Kota', titik: null, fotoUkuran: null, fotoUrl: null, temuan: [] };
  return { ...isi, ...tambahan, fotoUri, evidenUris } as unknown as HasilSusulan;
}

async function mulaiUlangAplikasi(): Promise<void> {
  signIn(null);
  signIn('u1');
  await getState().muat('u1');
}

test('a draft outlives the app with its photos, and its results keep their places', async () => {
  const [draf, lagi] = await Promise.all([getState().pastikan('u1'), getState().pastikan('u1')]);
  expect(lagi.id).toBe(draf.id);
  for (const id of ['a', 'b', 'c']) await getState().simpanHasil(await hasil(id, 1));
  await getState().simpanHasil({ ...(await hasil('a')), catatan: 'baru' });
  await getState().hapusHasil('b');
  await files.remove(files.cache);
  await mulaiUlangAplikasi();
  const isi = getState().draft!.hasil;
  expect(isi.map(({ id, urutan, catatan }) => [id, urutan, catatan])).toEqual([
    ['a', 0, 'baru'],
    ['c', 1, null],
  ]);
  const foto = isi.flatMap(({ fotoUri, evidenUris }) => [fotoUri!, ...evidenUris!]);
  for (const uri of foto) expect(await files.info(uri)).not.toBeNull();
  // Photos that no result has any more are gone.
  const folder = foto[0]!.slice(0, foto[0]!.lastIndexOf('/') + 1);
  expect(await files.list(folder)).toHaveLength(foto.length);

  await getState().buang();
  expect(await files.list(folder)).toEqual([]);
  await expect(getState().simpanHasil(await hasil('d'))).rejects.toThrow('buka lagi Catat susulan');
});

test.each([
  ['the draft', () => keyValueFaults.add(/^set/)],
  ['a photo', () => fileFaults.add(/copy/)],
])('a result isn’t called saved when %s can’t be written', async (_, gagalkan) => {
  await getState().pastikan('u1');
  const isi = await hasil('a');
  gagalkan();
  await expect(getState().simpanHasil(isi)).rejects.toThrow();
  expect(getState().draft!.hasil).toEqual([]);
});

test('a draft that can’t be read for the moment isn’t replaced by a new one', async () => {
  const { id } = await getState().pastikan('u1');
  signIn(null);
  signIn('u1');
  keyValueFaults.add(/^get/);
  await expect(getState().pastikan('u1')).rejects.toThrow();
  keyValueFaults.clear();
  expect(await getState().pastikan('u1')).toMatchObject({ id });
});

test('a draft isn’t replaced by a new one when its user signs out while it is loaded', async () => {
  const { id } = await getState().pastikan('u1');
  signIn(null);
  signIn('u1');
  const berhenti = useSusulanDraft.subscribe(({ userId, siap }) => userId && !siap && signIn(null));
  expect(await getState().pastikan('u1')).toMatchObject({ id });
  berhenti();
  await mulaiUlangAplikasi();
  expect(getState().draft).toMatchObject({ id });
});

test('a draft that was sent before the app ended is not there again', async () => {
  const { id } = await getState().pastikan('u1');
  await getDb().transaction((tx) => sisipkanTandaTerima(tx, { laporanId: id, draftId: id }));
  await mulaiUlangAplikasi();
  expect(getState()).toMatchObject({ siap: true, draft: null });
  expect(await keyValueStore.get('dorirur.inspeksi-rutin.susulan.u1')).toBeNull();
});

test('while nobody can tell whether a draft was sent, nothing is added to it that would be lost', async () => {
  const { id } = await getState().pastikan('u1');
  await getDb().transaction((tx) => sisipkanTandaTerima(tx, { laporanId: id, draftId: id }));
  signIn(null);
  signIn('u1');
  databaseFaults.add(/FROM laporan_terkirim/);
  await expect(getState().pastikan('u1')).rejects.toThrow();
  databaseFaults.clear();
  expect((await getState().pastikan('u1')).id).not.toBe(id);
});

test('a draft belongs to its user, and an unreadable one counts as none', async () => {
  await getState().pastikan('u1');
  signIn('u2');
  expect(getState().draft).toBeNull();
  await keyValueStore.set('dorirur.inspeksi-rutin.susulan.u2', '{rusak');
  await getState().muat('u2');
  expect(getState()).toMatchObject({ userId: 'u2', siap: true, draft: null });
});
