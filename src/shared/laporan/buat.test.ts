import { v7 as uuidv7 } from 'uuid';

import { databaseFaults } from '@/platform/database/index.node';
import { files } from '@/platform/files';
import { fileFaults } from '@/platform/files/index.node';
import { useAuth } from '@/shared/auth/store';
import { getDb } from '@/shared/db/sqlite';
import { FOLDER } from '@/shared/foto-queue/queue/salinan';
import { getMutations, getOptimisticSnapshot } from '@/shared/mutation-queue/queue/baca';
import { tickSekali as kirimPerubahan } from '@/shared/mutation-queue/worker/worker';
import { drafSudahDibuang, drafTerkirim, purgeTandaTerima, SudahTerkirimError } from '@/shared/sync/tanda-terima';
import { semuaBaris } from '@/testing/foto-rows';
import { fotoBernama, fotoKirim, HEADER_ROW, kirimSemua, rekanMenambah, simpanRow, tigaFoto } from '@/testing/laporan';
import { emptyPhone } from '@/testing/phone';
import { withStandIn } from '@/testing/stand-in';

import { CONTOH_ISIAN } from '../../../server/testing/laporan';
import { createLaporanWithChildrenV2, createSingleParentLaporanV2, simpanBaru } from './buat';
import { prepareLaporanFotoRefs } from './foto-kirim';

const standIn = withStandIn();
const diServer = (id: string) => standIn.server.state.laporan['eksekusi-row'].get(id);
const isiHp = async () => [await getMutations(), await semuaBaris(), await files.list(FOLDER)];
const asalBaru = () => ({ id: uuidv7(), draftId: null });

async function createDiAntrean() {
  const { id, payload } = (await getMutations())[0]!;
  return {
    payload: JSON.parse(payload) as { fotoRefs: { group: string }[] },
    snapshot: await getOptimisticSnapshot(id),
  };
}

/** Lets a step of the file system fail at these of its coming calls, counted from 1. */
function gagalKe(langkah: string, ...kali: number[]): void {
  let nomor = 0;
  jest.spyOn(fileFaults, 'check').mockImplementation((operasi) => {
    const gagal = operasi.startsWith(langkah) && kali.includes(++nomor);
    return gagal ? Promise.reject(new Error('No space left on device')) : Promise.resolve();
  });
}

afterEach(() => jest.restoreAllMocks());
beforeEach(async () => {
  await emptyPhone();
  standIn.signIn('joko');
});

test('a new report shows with the queue’s photos, and reaches the server submitted and with all of them', async () => {
  const id = await simpanRow([await fotoKirim('kedua', { index: 1 }), ...(await tigaFoto())]);
  await files.remove(files.cache);

  const [kedua, sebelum, sesudah, collage] = (await semuaBaris()).map(({ local_path }) => local_path);
  const { payload, snapshot } = await createDiAntrean();
  expect(JSON.stringify(payload)).not.toContain('file:');
  expect(snapshot).toMatchObject({
    id,
    status: 'DRAFT',
    ...HEADER_ROW,
    createdByName: 'Joko Susilo',
    fotoSebelumUrls: [sebelum, kedua],
    fotoSesudahUrls: [sesudah],
    collageUrl: collage,
    workflowHistory: [{ seq: 1, action: 'create', via: 'mobile-offline', byRole: 'HAR_ROW', from: null, to: 'DRAFT' }],
  });

  await kirimSemua();
  expect(diServer(id)).toMatchObject({ status: 'PENDING', jumlah: 3 });
  expect(standIn.server.ledger.photos).toHaveLength(4);
});

test('a new report shows as its author’s when somebody else has signed in while its photos were prepared', async () => {
  const { id: userId } = useAuth.getState().user!;
  const refs = await prepareLaporanFotoRefs(await tigaFoto());
  standIn.signIn('eko');
  await createSingleParentLaporanV2('eksekusi_row', { ...asalBaru(), userId }, { header: HEADER_ROW, refs });
  const [create] = await getMutations({ userId });
  expect(JSON.parse(create!.optimistic_snapshot!)).toMatchObject({
    createdBy: userId,
    createdByName: null,
    workflowHistory: [{ by: userId, byName: null, byRole: null }],
  });
});

test('the photos of a new report replace none that a leader has put into it before they arrive', async () => {
  const id = await simpanRow(await tigaFoto());
  await kirimPerubahan();
  const { foto, namaDari } = fotoBernama();
  const tempat = { resourceType: 'laporan_eksekusi_row', resourceId: id, index: 0 };
  await rekanMenambah(await foto('yang benar'), { ...tempat, group: 'sebelum' });
  await rekanMenambah(await foto('collage baru'), { ...tempat, group: 'collage' });
  await kirimSemua();
  const { fotoSebelumUrls, fotoSesudahUrls, collageUrl } = diServer(id)!;
  expect(namaDari(fotoSebelumUrls)).toEqual(['yang benar', undefined]);
  expect(namaDari([collageUrl])).toEqual(['collage baru']);
  expect(fotoSesudahUrls).toHaveLength(1);
  expect((await semuaBaris()).map(({ status }) => status)).toEqual(['success', 'success']);
});

test('a report with children keeps the photos of its evidence with their row', async () => {
  standIn.signIn('indra');
  const asal = asalBaru();
  const refs = await prepareLaporanFotoRefs([
    await fotoKirim('gardu'),
    await fotoKirim('fco', { parentChildTempId: 'e1' }),
  ]);
  await createLaporanWithChildrenV2('pemeliharaan_gardu', asal, {
    parent: CONTOH_ISIAN['pemeliharaan-gardu'],
    children: {
      material: [{ item: 'Fuse', jumlah: 2 }],
      eviden: [{ tempClientId: 'e1', jenis: 'FCO', fotoSebelumUrls: [] }],
    },
    refs,
  });

  const [gardu, fco] = (await semuaBaris()).map(({ local_path }) => local_path);
  expect((await createDiAntrean()).snapshot).toMatchObject({
    laporan: { id: asal.id, fotoSebelumUrls: [gardu] },
    items: [],
    materials: [{ laporan_id: asal.id, urutan: 0, item: 'Fuse' }],
    eviden: [{ id: 'e1', fotoSebelumUrls: [fco] }],
  });

  await kirimSemua();
  expect(standIn.server.state.laporan['pemeliharaan-gardu'].get(asal.id)).toMatchObject({
    status: 'PENDING',
    fotoSebelumUrls: [expect.any(String)],
    materials: [{ item: 'Fuse' }],
    eviden: [{ jenis: 'FCO', fotoSebelumUrls: [expect.any(String)] }],
  });
});

test('what a snapshot keeps by the address of a photo follows it into the queue', async () => {
  const refs = await prepareLaporanFotoRefs([await fotoKirim('a', { group: 'eviden_gardu' })]);
  const snapshot = { laporan: {}, fotoEvidenAntrean: { [refs[0]!.uri]: 'hash' } };
  await simpanBaru('penyeimbangan_gardu', asalBaru(), { refs, susun: () => ({ payload: {}, snapshot }) });
  expect((await createDiAntrean()).snapshot).toMatchObject({
    fotoEvidenAntrean: { [(await semuaBaris())[0]!.local_path]: 'hash' },
  });
});

describe('a receipt', () => {
  const asal = { id: uuidv7(), draftId: 'd_1_a' };

  test('keeps a report from being queued twice, also long after it has left the outbox', async () => {
    const fotos = await tigaFoto();
    const hasil = await Promise.allSettled([simpanRow(fotos, asal), simpanRow(fotos, asal)]);
    expect(hasil.map(({ status }) => status).sort()).toEqual(['fulfilled', 'rejected']);
    expect((await isiHp()).map(({ length }) => length)).toEqual([2, 3, 3]);

    await getDb().run('DELETE FROM mutation_queue');
    await expect(simpanRow([], asal)).rejects.toThrow(SudahTerkirimError);
    expect(await getMutations()).toEqual([]);
  });

  test('goes after thirty days, but never before its draft', async () => {
    await simpanRow([], asal);
    await simpanRow();
    expect(await purgeTandaTerima()).toBe(0);
    await getDb().run('UPDATE laporan_terkirim SET created_at = created_at - 31 * 86400000');
    expect(await purgeTandaTerima()).toBe(1);
    expect(await drafTerkirim(['d_1_a', 'd_2_b'])).toEqual(new Set(['d_1_a']));
    await drafSudahDibuang('d_1_a');
    expect(await purgeTandaTerima()).toBe(1);
  });
});

describe('on a full phone', () => {
  test.each<[string, () => unknown, RegExp]>([
    ['the first photo', () => gagalKe('copy', 1), /^sebelum: Foto gagal disimpan di HP/],
    ['the second photo', () => gagalKe('copy', 2), /^sesudah: Foto gagal disimpan di HP/],
    ['a photo’s row', () => databaseFaults.add(/INSERT INTO foto_upload_queue/), /./],
    ['the report', () => databaseFaults.add(/INSERT INTO mutation_queue/), /./],
  ])('a failure at %s leaves nothing, and the same form can be saved later', async (_, penuh, pesan) => {
    const [fotos, asal] = [await tigaFoto(), asalBaru()];
    penuh();
    await expect(simpanRow(fotos, asal)).rejects.toThrow(pesan);
    databaseFaults.clear();
    expect(await isiHp()).toEqual([[], [], []]);
    await expect(simpanRow(fotos, asal)).resolves.toBe(asal.id);
  });

  test('only the collage is left out, and then the report doesn’t name it', async () => {
    const fotos = await tigaFoto();
    gagalKe('copy', 3);
    await simpanRow(fotos);
    const { payload, snapshot } = await createDiAntrean();
    expect(payload.fotoRefs.map(({ group }) => group)).toEqual(['sebelum', 'sesudah']);
    expect(snapshot).not.toHaveProperty('collageUrl');
    expect(await files.list(FOLDER)).toHaveLength(2);
  });
});

describe('a photo that can’t be hashed', () => {
  test.each([
    [[1], 'v2', ['sebelum']],
    [[1, 2], null, []],
  ])('at the tries %j still reaches the server', async (kali, endpoint, disebut) => {
    const foto = await fotoKirim('a');
    gagalKe('read', ...kali);
    const id = await simpanRow([foto]);
    expect(await semuaBaris()).toMatchObject([{ endpoint }]);
    expect((await createDiAntrean()).payload.fotoRefs.map(({ group }) => group)).toEqual(disebut);
    await kirimSemua();
    expect(diServer(id)?.fotoSebelumUrls).toHaveLength(1);
  });

  test('goes under the point of its measurement', async () => {
    const foto = await fotoKirim('a', { group: 'phasa', phasa: 'r', whenSlot: 'sesudah', parentChildId: 'j1' });
    gagalKe('read', 1, 2);
    const refs = await prepareLaporanFotoRefs([foto]);
    await simpanBaru('penyeimbangan_gardu', asalBaru(), { refs, susun: () => ({ payload: {}, snapshot: {} }) });
    expect(await semuaBaris()).toMatchObject([{ foto_group: 'r_sesudah', phasa: null, parent_child_id: 'j1' }]);
  });

  test('fails the save when it is gone or empty, belongs to a row of evidence, or has no other way to the server', async () => {
    const pesan = 'a: Foto gagal diproses — ambil ulang fotonya.';
    const foto = await fotoKirim('a');
    await expect(prepareLaporanFotoRefs([{ ...foto, uri: `${files.cache}hilang.jpg` }])).rejects.toThrow(pesan);
    await files.writeText(`${files.cache}kosong.jpg`, '');
    await expect(prepareLaporanFotoRefs([{ ...foto, uri: `${files.cache}kosong.jpg` }])).rejects.toThrow(pesan);
    gagalKe('read', 1, 2);
    await expect(prepareLaporanFotoRefs([{ ...foto, parentChildTempId: 'e1' }])).rejects.toThrow(pesan);
    gagalKe('read', 1, 2);
    await expect(prepareLaporanFotoRefs([foto], { wajibHash: true })).rejects.toThrow(pesan);
  });
});
