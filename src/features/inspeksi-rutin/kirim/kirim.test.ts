import { hapusMutasi } from '@/features/sync-status/perbaikan/antrean';
import { databaseFaults } from '@/platform/database/index.node';
import { files } from '@/platform/files';
import { fileFaults } from '@/platform/files/index.node';
import { getDb, resetDbConnection } from '@/shared/db/sqlite';
import { failureMessage } from '@/shared/monitoring/log';
import { ikutiPenghapusan } from '@/shared/mutation-queue/catatan-fitur';
import { getMutations } from '@/shared/mutation-queue/queue/baca';
import type { MutationQueueRow } from '@/shared/mutation-queue/row';
import { DAY_MS } from '@/shared/util/durasi';
import { isiSalinan, semuaBaris } from '@/testing/foto-rows';
import { hasilBaru, sesiBaru, testItem } from '@/testing/inspeksi-rutin';
import { emptyPhone } from '@/testing/phone';
import { signIn } from '@/testing/sign-in';

import { PESAN_HASIL_TEMUAN } from '../aturan/hasil';
import { useSesiInspeksi } from '../data/sesi';
import { tutupSesiBasi } from './gabung';
import { catatanInspeksi } from './hapus-manual';
import { hapusHasil, tambahHasil } from './hasil';
import { batalSesi, lanjutkanSesi } from './kelola';
import { koreksiHasil } from './koreksi';
import { mulaiSesi, selesaiSesi } from './sesi';
import { catatSusulan } from './susulan';

const MULAI = Date.parse('2025-04-10T01:00:00Z');
const PENUH = new Error('database or disk is full');

beforeEach(async () => {
  jest.spyOn(Date, 'now').mockReturnValue(MULAI);
  await emptyPhone();
  signIn('u1');
});
afterEach(() => signIn(null));
afterAll(resetDbConnection);

const { getState } = useSesiInspeksi;
const tipe = async () => (await getMutations()).map(({ type }) => type.replace('inspeksi_rutin.', ''));
const muatan = async (nomor: number) => JSON.parse((await getMutations())[nomor]!.payload) as Record<string, unknown>;
const setel = (id: string, isi: Partial<MutationQueueRow>) =>
  getDb().run(
    `UPDATE mutation_queue SET ${Object.keys(isi)
      .map((kolom) => `${kolom} = ?`)
      .join()} WHERE resource_id = ?`,
    [...Object.values(isi), id],
  );

/** Starts the app anew: only what was stored is left. */
async function mulaiUlangAplikasi(): Promise<void> {
  signIn(null);
  signIn('u1');
  await getState().muat('u1');
}

test('a patrol outlives the app: its session, its results and their photos', async () => {
  const { id } = await mulaiSesi(sesiBaru());
  await tambahHasil(await hasilBaru('h1', { sesiId: id }));
  await tambahHasil(
    await hasilBaru('h2', { sesiId: id, kondisi: 'TEMUAN', items: [testItem('Tiang'), testItem(' ')], eviden: 2 }),
  );
  await files.remove(files.cache);
  await mulaiUlangAplikasi();

  const hasil = getState().aktifTier[1]!.hasil;
  expect(hasil.map((satu) => [satu.id, satu.urutan, satu.items.length, satu.evidenUris?.length])).toEqual([
    ['h1', 0, 0, 0],
    ['h2', 1, 1, 2],
  ]);
  for (const uri of hasil.flatMap((satu) => [satu.fotoUri!, ...(satu.evidenUris ?? [])])) {
    expect(await files.info(uri)).not.toBeNull();
  }
  expect(await tipe()).toEqual(['mulai', 'hasil', 'hasil']);
  expect((await muatan(2)).fotoRefs).toMatchObject([
    { group: 'foto', index: 0 },
    { group: 'eviden', index: 0 },
    { group: 'eviden', index: 1 },
  ]);
  // Each photo waits for its own result.
  const mutasi = new Map((await getMutations()).map((row) => [row.id, row.resource_id]));
  for (const foto of await semuaBaris()) expect(mutasi.get(foto.added_by_mutation!)).toBe(foto.resource_client_id);
});

test('two taps begin one session, and save a point once', async () => {
  const mulai = await Promise.allSettled([mulaiSesi(sesiBaru()), mulaiSesi(sesiBaru())]);
  expect(mulai.map(({ status }) => status)).toEqual(['fulfilled', 'rejected']);
  const sesiId = getState().aktifTier[1]!.id;
  const isian = await hasilBaru('h1', { sesiId });
  const simpan = await Promise.allSettled([tambahHasil(isian), tambahHasil(isian)]);
  expect(simpan.map(({ status }) => status).sort()).toEqual(['fulfilled', 'rejected']);
  expect(await tipe()).toEqual(['mulai', 'hasil']);
  expect(await isiSalinan()).toEqual(['h1']);
});

test('tier 2 needs an instrument, and takes only its first five photos', async () => {
  await expect(mulaiSesi(sesiBaru({ tier: 2 }))).rejects.toThrow('Pilih alat yang dibawa');
  const { id, alat } = await mulaiSesi(sesiBaru({ tier: 2, alat: ['PD', 'THERMOVISION', 'PD', 'X'] }));
  expect(alat).toEqual(['THERMOVISION', 'PD']);
  const pengukuran = [{ alat: 'PD' as const, titikUkur: 'FCO', nilaiDb: 3 }];
  await tambahHasil(await hasilBaru('h1', { sesiId: id, pengukuran, ukur: { PD: 6, THERMOVISION: 1 } }));
  expect((await semuaBaris()).map(({ foto_group, photo_index }) => `${foto_group}${photo_index}`)).toEqual([
    'foto0',
    'pd0',
    'pd1',
    'pd2',
    'pd3',
    'pd4',
  ]);
  expect(getState().aktifTier[2]!.hasil[0]).toMatchObject({ pengukuran: [{ tingkat: 'WASPADA' }] });
  // Its level makes it a finding, whatever the officer chose.
  await setel('h1', { status: 'in_flight' });
  await expect(hapusHasil('h1')).rejects.toThrow('Hasil dengan temuan tidak bisa dihapus');
});

test.each([
  ['a copy of a photo', () => fileFaults.add(/copy/, PENUH), 'Foto gagal disimpan di HP'],
  ['a photo’s row', () => databaseFaults.add(/INSERT INTO foto_upload_queue/, PENUH), 'memori penuh'],
  ['the change', () => databaseFaults.add(/INSERT INTO mutation_queue/, PENUH), 'memori penuh'],
  ['the session', () => databaseFaults.add(/simpanan_teks/, PENUH), 'memori penuh'],
  ['the commit', () => databaseFaults.add(/COMMIT/, PENUH), 'memori penuh'],
])('when the phone is too full for %s, nothing is saved and the officer is told', async (_, penuhi, pesan) => {
  const { id } = await mulaiSesi(sesiBaru());
  const isian = await hasilBaru('h1', { sesiId: id });
  penuhi();
  await expect(tambahHasil(isian)).rejects.toThrow(pesan);
  fileFaults.clear();
  databaseFaults.clear();
  expect([await tipe(), await semuaBaris(), await isiSalinan()]).toEqual([['mulai'], [], []]);
  expect(getState().aktifTier[1]!.hasil).toEqual([]);
  // The same form can be saved once there is room.
  await tambahHasil(isian);
  expect(await isiSalinan()).toEqual(['h1']);
});

test.each<[string, Partial<MutationQueueRow>, string[]]>([
  ['that never left', { status: 'pending' }, ['mulai']],
  ['that was refused', { status: 'failed_permanent', error_category: 'validation' }, ['mulai']],
  ['that fell with its session’s start', { status: 'dropped', error_category: 'deleted_record' }, ['mulai']],
  ['that may have arrived', { error_category: 'transient' }, ['mulai', 'hasil', 'hasil_hapus']],
  ['that is in conflict', { status: 'conflict', error_category: 'conflict' }, ['mulai', 'hasil', 'hasil_hapus']],
])('a result %s is removed', async (_, keadaan, sisa) => {
  const { id } = await mulaiSesi(sesiBaru());
  await tambahHasil(await hasilBaru('h1', { sesiId: id }));
  await setel('h1', keadaan);
  await hapusHasil('h1');
  expect(await tipe()).toEqual(sisa);
  expect(getState().aktifTier[1]!.hasil).toEqual([]);
  const foto = await semuaBaris();
  expect(foto.every((satu) => satu.removed_by_mutation !== null)).toBe(true);
  expect(foto).toHaveLength(sisa.length > 1 ? 1 : 0);
});

test.each<[string, Partial<MutationQueueRow>, boolean]>([
  ['never left', { status: 'pending' }, true],
  ['was refused', { status: 'failed_permanent', error_category: 'validation' }, true],
  ['is on its way', { status: 'in_flight' }, false],
  ['may have arrived', { error_category: 'transient' }, false],
])('a result with a finding that %s can be removed: %j', async (_, keadaan, bisa) => {
  const { id } = await mulaiSesi(sesiBaru());
  const temuan = { kondisi: 'TEMUAN', items: [testItem('Tiang')], eviden: 1 } as const;
  await tambahHasil(await hasilBaru('h1', { sesiId: id, ...temuan }));
  await setel('h1', keadaan);
  const galat = await hapusHasil('h1').then(() => null, failureMessage);
  const sisa = [(await tipe()).length, getState().aktifTier[1]!.hasil.length, (await semuaBaris()).length];
  expect([galat, ...sisa]).toEqual(bisa ? [null, 1, 0, 0] : [PESAN_HASIL_TEMUAN, 2, 1, 2]);
});

test('an ended session runs on without its finish, but only as the last act of its own day', async () => {
  const { id } = await mulaiSesi(sesiBaru());
  const selesai = () => selesaiSesi(id, ' ');
  const lanjut = (lokal = getState().riwayat[0]!) => lanjutkanSesi({ userId: 'u1', lokal, server: null });

  await selesai();
  expect(getState()).toMatchObject({ aktifTier: { 1: null }, riwayat: [{ id, status: 'SELESAI', catatan: null }] });
  await lanjut();
  expect(await tipe()).toEqual(['mulai']);
  expect(getState()).toMatchObject({ aktifTier: { 1: { id, status: 'AKTIF', selesaiAt: null } }, riwayat: [] });

  // Another patrol was begun and ended since.
  await selesai();
  const { id: lain } = await mulaiSesi(sesiBaru());
  await expect(lanjut()).rejects.toThrow('Masih ada sesi Inspeksi Tier 1 yang aktif — selesaikan dulu.');
  await selesaiSesi(lain);
  await lanjut(getState().riwayat.find((satu) => satu.id === id));
  expect(await tipe()).toEqual(['mulai', 'selesai', 'mulai', 'selesai', 'lanjut']);

  await selesai();
  jest.spyOn(Date, 'now').mockReturnValue(MULAI + DAY_MS);
  await lanjut(getState().riwayat.find((satu) => satu.id === id));
  expect((await tipe()).slice(5)).toEqual(['selesai', 'lanjut']);

  await batalSesi(id, 'salah jalur', { batalkanTemuan: true });
  expect(await muatan(7)).toMatchObject({ inspeksiId: id, alasan: 'salah jalur', batalkanTemuan: true });
  await expect(lanjut(getState().riwayat[0])).rejects.toThrow('Sesi ini sudah terlalu lama untuk dilanjutkan.');
});

async function semuaTiba(): Promise<void> {
  await getDb().run("UPDATE mutation_queue SET status = 'sync_scheduled'");
  await getDb().run("UPDATE foto_upload_queue SET status = 'success'");
}

test.each([
  ['nothing has closed it', () => Promise.resolve()],
  ['the phone has closed it under the open form', tutupSesiBasi],
  ['all that was recorded before has arrived', () => semuaTiba().then(tutupSesiBasi)],
])('a result that is saved after the session’s last day lets it run on, when %s', async (_, tutup) => {
  const { id } = await mulaiSesi(sesiBaru());
  await tambahHasil(await hasilBaru('h1', { sesiId: id }));
  jest.spyOn(Date, 'now').mockReturnValue(MULAI + 3.1 * DAY_MS);
  await tutup();
  await tambahHasil(await hasilBaru('h2', { sesiId: id }));
  await tambahHasil(await hasilBaru('h3', { sesiId: id }));
  expect(await tipe()).toEqual(['mulai', 'hasil', 'lanjut', 'hasil', 'hasil']);
  expect(getState()).toMatchObject({ aktifTier: { 1: { id, hasil: [{}, { urutan: 1 }, {}] } }, riwayat: [] });

  await selesaiSesi(id);
  await expect(tambahHasil(await hasilBaru('h4', { sesiId: id }))).rejects.toThrow('Sesi ini sudah tidak aktif.');
});

test.each([
  ['nothing has closed it', () => Promise.resolve()],
  ['all that was recorded before has arrived', () => semuaTiba().then(tutupSesiBasi)],
])(
  'a point in the open form goes into a patrol of today when the clock was months behind, and %s',
  async (_, tutup) => {
    const { id } = await mulaiSesi(sesiBaru({ tier: 2, alat: ['PD'], penyulangTujuan: 'MAWAR' }));
    await tambahHasil(await hasilBaru('h1', { sesiId: id }));
    jest.spyOn(Date, 'now').mockReturnValue(MULAI + 90 * DAY_MS);
    await tutup();
    const isian = await hasilBaru('h2', { sesiId: id });
    databaseFaults.add(/INSERT INTO foto_upload_queue/, PENUH);
    await expect(tambahHasil(isian)).rejects.toThrow('memori penuh');
    databaseFaults.clear();
    await tambahHasil(isian);
    expect(await tipe()).toEqual(['mulai', 'hasil', 'mulai', 'hasil']);
    const baru = getState().aktifTier[2]!;
    expect(baru).toMatchObject({ tanggalInspeksi: '2025-07-09', penyulangTujuan: 'MAWAR', hasil: [{ id: 'h2' }] });
    expect(await muatan(3)).toMatchObject({ inspeksiId: baru.id });
  },
);

test('a correction replaces what it names, and keeps evidence that hasn’t left the phone', async () => {
  const { id } = await mulaiSesi(sesiBaru());
  await tambahHasil(
    await hasilBaru('h1', { sesiId: id, kondisi: 'TEMUAN', items: [testItem('Tiang')], eviden: 2, tiangId: 't1' }),
  );
  const [disimpan] = getState().aktifTier[1]!.hasil[0]!.evidenUris!;
  const baru = await hasilBaru('baru', { sesiId: id, eviden: 1 });
  await koreksiHasil({
    sesiId: id,
    hasilId: 'h1',
    segmen: { penyulangKey: 'MAWAR', zona: 'Z1', segmen: 'Seksi 2' },
    catatan: ' miring ',
    alasan: null,
    fotoBaru: { uri: baru.fotoUri, diambilAt: baru.diambilAt },
    evidenUrls: ['https://server/foto/a.jpg', disimpan!],
    evidenBaruUris: baru.evidenUris,
  });

  expect(await muatan(2)).toMatchObject({
    hasilId: 'h1',
    segmen: { penyulang: 'MAWAR', zona: 'Z1', segmen: 'Seksi 2' },
    catatan: 'miring',
    evidenUrls: ['https://server/foto/a.jpg'],
    fotoRefs: [
      { group: 'foto', index: 0 },
      { group: 'eviden', index: 0 },
      { group: 'eviden', index: 1 },
    ],
  });
  expect(await muatan(2)).not.toHaveProperty('objek');
  const hasil = getState().aktifTier[1]!.hasil[0]!;
  expect(hasil).toMatchObject({ segmen: 'Seksi 2', tiangId: null, kondisi: 'TEMUAN', items: [{ kategori: 'Tiang' }] });
  expect(hasil.evidenUris).toHaveLength(3);
  for (const uri of [hasil.fotoUri!, ...hasil.evidenUris!.slice(1)]) expect(await files.info(uri)).not.toBeNull();
  // Both old evidence photos make way: one was taken out, the other goes with the correction.
  const foto = (await semuaBaris()).map(
    (satu) => `${satu.foto_group}${satu.photo_index}${satu.removed_by_mutation ? '-' : '+'}`,
  );
  expect(foto).toEqual(['foto0+', 'eviden0-', 'eviden1-', 'foto0+', 'eviden0+', 'eviden1+']);
});

test('evidence that a correction keeps goes after it, also when its result has arrived already', async () => {
  const { id } = await mulaiSesi(sesiBaru());
  const temuan = { kondisi: 'TEMUAN', items: [testItem('Tiang')], eviden: 1 } as const;
  await tambahHasil(await hasilBaru('h1', { sesiId: id, ...temuan }));
  await setel('h1', { status: 'sync_scheduled' });
  await koreksiHasil({
    sesiId: id,
    hasilId: 'h1',
    segmen: { zona: null, segmen: 'Seksi 1' },
    catatan: null,
    alasan: null,
    fotoBaru: null,
    evidenUrls: getState().aktifTier[1]!.hasil[0]!.evidenUris!,
    evidenBaruUris: [],
  });
  const koreksi = (await getMutations()).at(-1)!.id;
  const eviden = (await semuaBaris()).filter(({ foto_group }) => foto_group === 'eviden');
  expect(eviden.map((satu) => [satu.removed_by_mutation, satu.added_by_mutation])).toEqual([
    [koreksi, null],
    [null, koreksi],
  ]);
});

test('a correction of a refused result sends it once more as it is now, in its old place and with its photos', async () => {
  const { id: sesiId } = await mulaiSesi(sesiBaru({ tier: 2, alat: ['PD'] }));
  const pengukuran = [{ alat: 'PD' as const, titikUkur: 'FCO', nilaiDb: 3 }];
  await tambahHasil(
    await hasilBaru('h1', { sesiId, kondisi: 'TEMUAN', catatan: 'lama', pengukuran, eviden: 2, ukur: { PD: 1 } }),
  );
  await setel(sesiId, { status: 'sync_scheduled' });
  const hasil = () => getState().aktifTier[2]!.hasil[0]!;
  const koreksi = async (catatan: string, evidenUrls?: string[]) => {
    const { fotoUri: uri, diambilAt } = await hasilBaru(`foto ${catatan}`);
    const segmen = { zona: null, segmen: 'Seksi 2' };
    const tetap = { sesiId, hasilId: 'h1', segmen, alasan: null, evidenBaruUris: [], evidenUrls };
    await koreksiHasil({ ...tetap, catatan, fotoBaru: { uri, diambilAt } });
  };
  // Made without a signal, it fell with the result that was then refused.
  await koreksi('pertama', hasil().evidenUris!.slice(1));
  const [, semula] = await getMutations();
  await setel('h1', { status: 'dropped', error_category: 'deleted_record' });
  await selesaiSesi(sesiId);
  await mulaiUlangAplikasi();
  await koreksi('kedua');

  expect(await tipe()).toEqual(['mulai', 'hasil', 'selesai']);
  expect((await getMutations())[1]).toMatchObject({ id: semula!.id, status: 'pending', error_category: null });
  expect(await muatan(1)).toMatchObject({
    inspeksiId: sesiId,
    hasil: { id: 'h1', kondisi: 'TEMUAN', segmen: 'Seksi 2', catatan: 'kedua', pengukuran },
    fotoRefs: [{ group: 'foto' }, { group: 'eviden', index: 0 }, { group: 'pd', index: 0 }],
  });
  await setel('h1', { status: 'sync_scheduled' });
  const foto = await semuaBaris();
  expect(await Promise.all(foto.map(({ local_path }) => files.readText(local_path)))).toEqual([
    'foto kedua',
    'h1 eviden1',
    'h1 PD0',
  ]);
  const { fotoUri, evidenUris, fotoUkurUris } = getState().riwayat[0]!.hasil[0]!;
  expect([fotoUri, ...evidenUris!, ...fotoUkurUris!.PD!]).toEqual(foto.map(({ local_path }) => local_path));
});

test('the correction of a result whose patrol was refused sends the whole patrol again', async () => {
  const { id: sesiId } = await mulaiSesi(sesiBaru());
  for (const id of ['h1', 'h2']) await tambahHasil(await hasilBaru(id, { sesiId }));
  await getDb().run("UPDATE mutation_queue SET status = 'failed_permanent', error_category = 'business_rule'");
  const segmen = { zona: 'Z1', segmen: 'Seksi 1' };
  const isian = { sesiId, hasilId: 'h2', segmen, catatan: 'baru', alasan: null, fotoBaru: null, evidenBaruUris: [] };
  databaseFaults.add(/INSERT INTO foto_upload_queue/, PENUH);
  await expect(koreksiHasil(isian)).rejects.toThrow('memori penuh');
  databaseFaults.clear();
  expect((await getMutations()).map(({ status }) => status)).toEqual(Array(3).fill('failed_permanent'));
  await koreksiHasil(isian);
  expect((await getMutations()).map(({ type, status }) => `${type} ${status}`)).toEqual([
    'inspeksi_rutin.mulai pending',
    'inspeksi_rutin.hasil pending',
    'inspeksi_rutin.hasil pending',
  ]);
});

test('a late entry is saved whole and once', async () => {
  const { fotoUri, evidenUris, ...hasil } = await hasilBaru('h1', {
    kondisi: 'TEMUAN',
    items: [testItem('Tiang')],
    eviden: 1,
  });
  const isian = {
    ...sesiBaru(),
    sesiId: 'draf1',
    tanggalInspeksi: '2025-04-09',
    catatan: null,
    hasil: [
      { ...hasil, fotoUri, evidenUris },
      { ...hasil, id: 'h2', fotoUri: null, evidenUris: [] },
    ],
  };
  databaseFaults.add(/INSERT INTO foto_upload_queue/, PENUH);
  await expect(catatSusulan(isian)).rejects.toThrow('memori penuh');
  databaseFaults.clear();
  expect([await tipe(), getState().riwayat]).toEqual([[], []]);

  await catatSusulan(isian);
  await expect(catatSusulan(isian)).rejects.toThrow('sudah pernah dikirim');
  expect(await tipe()).toEqual(['mulai', 'hasil', 'hasil', 'selesai']);
  expect(getState().riwayat).toMatchObject([
    { id: 'draf1', status: 'DITUTUP_OTOMATIS', sumber: 'WEB', hasil: [{}, {}] },
  ]);
  await expect(catatSusulan({ ...isian, tanggalInspeksi: '2025-04-11' })).rejects.toThrow('masa depan');
});

test('the next user of the phone sees nothing of the last one', async () => {
  await mulaiSesi(sesiBaru());
  signIn('u2');
  expect(getState()).toMatchObject({ userId: null, siap: false, aktifTier: { 1: null } });
  await getState().muat('u2');
  expect(getState()).toMatchObject({ userId: 'u2', siap: true, aktifTier: { 1: null } });
  await expect(mulaiSesi(sesiBaru())).rejects.toThrow('Akun sudah berganti');
  await mulaiUlangAplikasi();
  expect(getState().aktifTier[1]).not.toBeNull();
});

test('a result that is deleted from the outbox by hand leaves its owner’s session, whoever is signed in', async () => {
  const berhenti = ikutiPenghapusan(catatanInspeksi);
  const { id: sesiId } = await mulaiSesi(sesiBaru());
  for (const id of ['h1', 'h2', 'h3']) await tambahHasil(await hasilBaru(id, { sesiId }));
  const hapus = async (id: string) =>
    hapusMutasi((await getMutations({ userId: 'u1' })).find((row) => row.resource_id === id)!.id);
  const hasil = () => getState().aktifTier[1]?.hasil.map(({ id }) => id);

  await hapus('h1');
  expect(hasil()).toEqual(['h2', 'h3']);
  signIn('u2');
  await hapus('h2');
  await mulaiUlangAplikasi();
  expect(hasil()).toEqual(['h3']);
  // A session that the server will never have can't run on without any result, whichever goes first.
  await hapus(sesiId);
  expect(hasil()).toEqual(['h3']);
  await hapus('h3');
  expect(hasil()).toBeUndefined();
  berhenti();
});
