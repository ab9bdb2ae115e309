/*
 * Tests how photos that a saved request still lacks are kept on the phone, read back, sent later
 * and finally dropped. The first three tests play a save by hand: `jagaFoto` copies the photos
 * into a draft, its callbacks report what became of each one, and `bacaFotoTertinggal` shows what
 * the next form would find. The fourth takes a stored photo through the form's own draft. The last
 * runs `rapikanFotoTertinggal` three times over one set of drafts, so each run starts from what
 * the one before has left.
 */
import { files } from '@/platform/files';
import { useAuth } from '@/shared/auth/store';
import { formDraft } from '@/shared/form/draft';
import { photosToDraft } from '@/shared/form/draft-data';
import type { NewPhoto } from '@/shared/form/photos';
import { secureStore } from '@/shared/secure/storage';
import { DAY_MS } from '@/shared/util/durasi';
import { fotoBernama } from '@/testing/laporan';
import { queueMutation } from '@/testing/outbox-rows';
import { emptyPhone } from '@/testing/phone';
import { signIn } from '@/testing/sign-in';
import { withStandIn } from '@/testing/stand-in';
import { until } from '@/testing/until';

import { perJenis } from '../aturan/model';
import { drafPengajuan } from './draf';
import { bacaFotoTertinggal, hitungFotoMenyusul, jagaFoto } from './foto-tertinggal';
import { fotoBaru, isianAwal } from './isian';
import { rapikanFotoTertinggal } from './rapikan-foto';

const standIn = withStandIn();

test('photos outlive their form and a save that was cut short, until all have arrived', async () => {
  await emptyPhone();
  // `bacaFotoTertinggal` looks the draft up under the signed-in user, so `jagaFoto` has to be
  // given that same id.
  signIn({ role: 'TL_ULP' });
  const { foto, namaFoto } = fotoBernama();
  const [satu, dua] = (await foto('satu', 'dua')) as [NewPhoto, NewPhoto];
  const jaga = (trafo: readonly NewPhoto[]) =>
    jagaFoto(
      'p1',
      perJenis((jenis) => (jenis === 'Trafo' ? trafo : [])),
      { userId: useAuth.getState().user?.id },
    );
  const terbaca = async () => {
    const { Trafo } = await bacaFotoTertinggal('p1');
    return Promise.all(Trafo.map(namaFoto));
  };

  const terputus = await jaga([satu, dua]);
  // With the camera's files gone, the next read can succeed only from the copies that `jagaFoto`
  // has made.
  await Promise.all([satu, dua].map(({ uri }) => files.remove(uri)));
  expect(await terbaca()).toEqual(['satu', 'dua']);
  terputus.sampai(satu);
  // `sampai` starts its write to the draft without waiting for it, so the test has to poll.
  await until(async () => (await terbaca()).length < 2);
  expect(await terbaca()).toEqual(['dua']);

  const [sisa] = (await bacaFotoTertinggal('p1')).Trafo;
  const lagi = await jaga([sisa!]);
  // The last photo leaves nothing in use, so `selesai` removes the whole draft instead of saving
  // an empty one.
  lagi.sampai(lagi.foto.Trafo[0]!);
  expect(await lagi.selesai()).toBe(true);
  expect(await terbaca()).toEqual([]);
  await until(async () => !(await files.info(sisa!.uri)));
});

test('after a failed save the phone keeps only what an earlier one has left', async () => {
  await emptyPhone();
  signIn({ role: 'TL_ULP' });
  const { foto, namaFoto } = fotoBernama();
  const { id: userId } = useAuth.getState().user!;
  const jaga = (...Trafo: NewPhoto[]) => jagaFoto('p3', { ...perJenis(() => []), Trafo }, { userId });
  const terbaca = async () => Promise.all((await bacaFotoTertinggal('p3')).Trafo.map(namaFoto));
  const [satu, dua, tiga] = (await foto('satu', 'dua', 'tiga')) as [NewPhoto, NewPhoto, NewPhoto];
  // There was no draft before this save, so `batal` has nothing to go back to and keeps no photo.
  await (await jaga(satu)).batal();
  expect(await terbaca()).toEqual([]);

  await (await jaga(satu, dua)).selesai();
  // The draft holds satu and dua, and this save adds tiga. `batal` starts from the two that were
  // there before and takes off satu, which has arrived. That leaves dua, while tiga remains the
  // form's to keep.
  const gagal = await jaga(...(await bacaFotoTertinggal('p3')).Trafo, tiga);
  gagal.sampai(gagal.foto.Trafo[0]!);
  await gagal.batal();
  expect(await terbaca()).toEqual(['dua']);
});

test('a photo of which the phone never heard is there again unless the request has got another one since', async () => {
  await emptyPhone();
  signIn({ role: 'TL_ULP' });
  const { foto, namaFoto } = fotoBernama();
  const jaga = (trafo: readonly NewPhoto[]) =>
    jagaFoto(
      'p2',
      perJenis((jenis) => (jenis === 'Trafo' ? trafo : [])),
      { userId: useAuth.getState().user?.id },
    );
  // The addresses stand for what the server has by now. Their number is what counts, not their
  // text.
  const terbaca = async (...fotoUrls: string[]) => {
    const { Trafo } = await bacaFotoTertinggal('p2', [{ jenis: 'Trafo', fotoUrls }]);
    return Promise.all(Trafo.map(namaFoto));
  };
  const terputus = await jaga((await foto('satu', 'dua')) as NewPhoto[]);
  const [satu, dua] = terputus.foto.Trafo as [NewPhoto, NewPhoto];
  // Notes that satu left while the server had one photo. One address later proves nothing, since 1
  // > 1 is false; two mean that satu has arrived, since 2 > 1.
  await terputus.berangkat(satu, { jenis: 'Trafo', diServer: 1 });
  expect(await terbaca('lama')).toEqual(['satu', 'dua']);
  expect(await terbaca('lama', 'baru')).toEqual(['dua']);

  // The save ends without an answer, and the next one finds no signal.
  await terputus.selesai();
  // Read without the server's photos, the draft yields both again. The note about satu must pass
  // from the old draft into this save, or the next check would offer satu once more.
  const lagi = await jaga((await bacaFotoTertinggal('p2')).Trafo);
  await lagi.selesai();
  expect(await terbaca('lama', 'baru')).toEqual(['dua']);
  expect(await lagi.berangkat(satu, { jenis: 'Trafo', diServer: 2 })).toBe(true);

  // Either of them may be the other one that the request has got.
  await lagi.berangkat(dua, { jenis: 'Trafo', diServer: null });
  expect(await terbaca('lama', 'baru')).toEqual(['satu', 'dua']);

  await lagi.berangkat(satu, { jenis: 'Trafo', diServer: 1 });
  // A known failure clears the note, so a second photo on the server no longer speaks for satu.
  // This changes memory alone; `selesai` writes it to the draft.
  lagi.takSampai('Trafo');
  await lagi.selesai();
  expect(await terbaca('lama', 'baru')).toEqual(['satu', 'dua']);
});

test('a photo that has arrived counts as there when a new request’s form is there again', () => {
  const awal = isianAwal(undefined, undefined, { alamat: (url) => url });
  const { toDraft, fromDraft } = drafPengajuan(awal, 'create ');
  const sampai = { key: 'a', stage: 'stored', uri: 'file:///a.jpg', index: 0 } as const;
  const lagi = { ...awal, ...fromDraft(toDraft({ ...awal, status: 'DRAFT', photos: { Trafo: [sampai] } })) };
  expect(lagi.photos.Trafo).toMatchObject([{ stage: 'stored', uri: sampai.uri }]);
  // A stored photo must not count as new, or the next save would send it twice.
  expect(fotoBaru(lagi).Trafo).toEqual([]);
});

test('photos go to the requests that take some, and in the end with those that were approved or deleted', async () => {
  await emptyPhone();
  const { id: submittedBy } = standIn.signIn('eko');
  const { create, update } = standIn.server.state.pengajuanGardu;
  const diServer = (id: string, status: string) => ({ id, status, submittedBy, eviden: [] }) as never;
  for (const status of ['DRAFT', 'PENDING', 'REVISION', 'REJECT']) create.set(status, diServer(status, status));
  create.set('baru disetujui', diServer('baru disetujui', 'CLOSED'));
  update.set('lama disetujui', diServer('lama disetujui', 'CLOSED'));
  update.set('perubahan', diServer('perubahan', 'REJECT'));
  // A change that was refused on this phone keeps its photos whatever their age: the clean-up
  // stops at it before it asks the server.
  await queueMutation(submittedBy, {
    resource_type: 'aset_gardu_create_request',
    resource_id: 'ditolak di sini',
    status: 'failed_permanent',
  });
  // Ages in days, on both sides of the 30 after which photos may go. Requests not named here get
  // 0.
  const umur = { 'lama disetujui': 31, 'baru hilang': 29, 'lama hilang': 31, 'ditolak di sini': 31, perubahan: 31 };
  const satu = (await fotoBernama().foto('satu')) as NewPhoto[];
  const tersimpan = async () =>
    (await formDraft.list('foto-pengajuan', submittedBy)).map(({ id }) => id).sort((a, b) => a.localeCompare(b));
  for (const id of new Set([...create.keys(), ...update.keys(), ...Object.keys(umur)])) {
    const savedAt = Date.now() - (umur[id as keyof typeof umur] ?? 0) * DAY_MS;
    await formDraft.save('foto-pengajuan', submittedBy, {
      id,
      title: '',
      data: { Trafo: photosToDraft(satu) },
      savedAt,
    });
  }

  const semua = await tersimpan();
  // The create address is asked first for each request. A 500 says nothing about whether the
  // request exists, so the clean-up leaves each draft as it was.
  const pulih = standIn.server.fail({ path: '/api/aset-gardu-create-request', how: { status: 500 }, times: 99 });
  await rapikanFotoTertinggal();
  expect(await tersimpan()).toEqual(semua);
  pulih();
  await rapikanFotoTertinggal();
  const terkirim = ['DRAFT', 'PENDING', 'REVISION'];
  expect([...create.values()].filter(({ eviden }) => eviden.length > 0).map(({ id }) => id)).toEqual(terkirim);
  // The phone's date may stand a month ahead for a moment.
  expect(await tersimpan()).toEqual(semua.filter((id) => !terkirim.includes(id)));
  // Only the refused change may still go. The others have a request that nobody can add to.
  expect(await hitungFotoMenyusul(submittedBy)).toEqual({ waiting: 1, held: 1, failed: 2 });
  // Lets the clean-up trust today's date, so that drafts of 31 days now count as old.
  await secureStore.setJSON(`dorirur.housekeeping.clock.${submittedBy}`, { before: Date.now(), last: Date.now() });
  await rapikanFotoTertinggal();
  // Age alone removes nothing: `perubahan` is 31 days old too, but a refused request can still be
  // revised. `baru hilang` stays because 29 days are within the limit.
  expect(await tersimpan()).toEqual(semua.filter((id) => ![...terkirim, 'lama hilang', 'lama disetujui'].includes(id)));
});
