import { v7 as uuidv7 } from 'uuid';

import { materialDari, pekerjaanDari } from '@/components/laporan/form/rincian/baris';
import { hapusMutasi, ulangiMutasi } from '@/features/sync-status/perbaikan/antrean';
import { getDb } from '@/shared/db/sqlite';
import { photosAt, type FormPhoto } from '@/shared/form/photos';
import { purgeSuccessful } from '@/shared/foto-queue/queue/rawat';
import { resumeAllForNetworkRecovery, retryFailed } from '@/shared/foto-queue/queue/ulang';
import { tickSekali as kirimFoto } from '@/shared/foto-queue/worker/worker';
import { runLaporanAction } from '@/shared/laporan/aksi';
import { bacaTerbaru } from '@/shared/laporan/baca-terbaru';
import { seenBy, wholePayload } from '@/shared/mutation-queue/isian';
import { getMutations } from '@/shared/mutation-queue/queue/baca';
import { tickSekali as kirimPerubahan } from '@/shared/mutation-queue/worker/worker';
import { DAY_MS, MINUTE_MS } from '@/shared/util/durasi';
import { semuaBaris } from '@/testing/foto-rows';
import { fotoBernama, kirimSemua, rekanMenambah, setSinyal } from '@/testing/laporan';
import { emptyPhone } from '@/testing/phone';
import { withStandIn } from '@/testing/stand-in';

import { pelapor } from '../../../server/testing/laporan';
import { JENIS_FOTO, pemeliharaanJtmrApi, RUTE, type DetailJtmr } from './data';
import { muatIsian } from './form/dari-rekaman';
import { isianBaru, type IsianJtmr } from './form/isian';
import { createPemeliharaanJtmrV2, editPemeliharaanJtmr } from './kirim';

const standIn = withStandIn();
const { foto, namaDari, namaFoto } = fotoBernama();
const KOSONG = isianBaru('2026-01-05');
let id: string;

const baca = async () => (await bacaTerbaru(pemeliharaanJtmrApi, id)).data!;
const kiriman = (isian: IsianJtmr) => ({ isian, asal: { id, draftId: null, progress() {} }, master: [] });

beforeEach(async () => {
  await emptyPhone();
  // A team lead may edit a report that waits for its review.
  standIn.signIn('eko');
  setSinyal(false);
  id = uuidv7();
  const isian = {
    ...KOSONG,
    up3: 'Lawaro',
    ulp: 'Lawaro Kota',
    segmen: ' S12 ',
    latitude: '-3.3',
    longitude: '114.6',
    items: pekerjaanDari([{ item: 'Tiang 12 m', jumlah: '1,5' }]),
    materials: materialDari([{ kategori: 'Konektor', item: 'Baut', jumlah: '4' }]),
    photos: { sebelum: await foto('a', 'b'), sementara: await foto('c') },
  };
  await createPemeliharaanJtmrV2(kiriman(isian), 'TL_ULP');
});

/** Opens the edit form, changes it and saves it without a signal. */
async function edit(ubah: (isian: IsianJtmr) => Partial<IsianJtmr> | Promise<Partial<IsianJtmr>>): Promise<void> {
  const asli = await baca();
  const terbaca = await muatIsian(asli);
  if (typeof terbaca === 'string') throw new Error(terbaca);
  const isian = { ...KOSONG, ...terbaca };
  setSinyal(false);
  await editPemeliharaanJtmr(kiriman({ ...isian, ...(await ubah(isian)) }), { asli });
}

async function gantiFotoPertama(nama: string): Promise<void> {
  const baru = await foto(nama);
  await edit((isian) => ({ photos: { ...isian.photos, sebelum: [...photosAt(isian, 'sebelum').slice(1), ...baru] } }));
}

async function tambahFoto(...nama: string[]): Promise<void> {
  const baru = await foto(...nama);
  await edit(({ photos }) => ({ photos: { ...photos, sebelum: [...photos.sebelum!, ...baru] } }));
}

/** Sends all that waits, but for some photos: these have failed, and wait for their next try. */
async function kirimKecualiFoto(syarat: string): Promise<void> {
  setSinyal(true);
  await kirimPerubahan();
  await getDb().run(`UPDATE foto_upload_queue SET next_retry_at = ? WHERE ${syarat}`, [Date.now() + MINUTE_MS]);
  await kirimFoto();
}

async function diServer() {
  setSinyal(true);
  await kirimSemua();
  const laporan = standIn.server.state.laporan[RUTE].get(id)!;
  return { ...laporan, sebelum: namaDari(laporan.fotoSebelumUrls), sementara: namaDari(laporan.fotoSementaraUrls) };
}

const UTUH = {
  status: 'PENDING',
  penyulang: null,
  segmen: 'S12',
  latitude: -3.3,
  sementara: ['c'],
  items: [{ urutan: 1, item: 'Tiang 12 m', jumlah: 1.5 }],
  materials: [{ item: 'Baut', jumlah: 4, pemilik: 'JMK' }],
};

test('a new report arrives whole', async () => {
  expect(await diServer()).toMatchObject({ ...UTUH, sebelum: ['a', 'b'] });
});

test('edited twice before it is delivered, it keeps the first edit and sends no photo twice', async () => {
  await edit(() => ({ catatan: 'Selesai', materials: [] }));
  await gantiFotoPertama('d');
  expect(await diServer()).toMatchObject({ ...UTUH, keterangan: 'Selesai', materials: [], sebelum: ['d', 'b'] });
  expect(standIn.server.ledger.photos).toHaveLength(3);
});

test('a new photo takes the place of the one that was taken out, and not of a kept one', async () => {
  await diServer();
  await gantiFotoPertama('d');
  expect(await diServer()).toMatchObject({ ...UTUH, sebelum: ['d', 'b'] });
});

describe.each([
  ['have arrived', true],
  ['still wait', false],
])('of photos that %s, none is lost when all are picked again,', (_, sampai) => {
  test.each<[string, ...[string[], string[]][]]>([
    ['in another order', [['b', 'a'], ['c']]],
    ['in each other’s lists', [['a', 'c'], ['b']]],
    ['with one that was replaced before', [['a', 'c'], ['c']], [['b', 'c', 'a'], ['c']]],
    ['with a new one, which gives way later', [['a', 'd'], ['c']], [['a', 'e'], ['c']]],
    ['with one whose place a waiting one was to take', [['d', 'b'], ['c']], [['d', 'b', 'a'], ['c']]],
    [
      'in place of one that was there twice',
      [
        ['a', 'b'],
        ['d', 'd'],
      ],
      [
        ['a', 'b'],
        ['e', 'f'],
      ],
    ],
    [
      'when another list has the same one',
      [['a', 'b'], ['a']],
      [['a', 'b'], ['d']],
      [
        ['a', 'b'],
        ['a', 'e'],
      ],
    ],
  ])('%s', async (...[, ...semua]) => {
    await diServer();
    for (const [sebelum, sementara] of semua) {
      const photos = { sebelum: await foto(...sebelum), sementara: await foto(...sementara) };
      await edit(() => ({ photos }));
      if (sampai) await diServer();
    }
    const hasil = await diServer();
    const [sebelum, sementara] = semua.at(-1)!;
    expect([hasil.sebelum.sort(), hasil.sementara.sort()]).toEqual([sebelum.sort(), sementara.sort()]);
  });
});

test('a photo stays out that was replaced by a picture picked twice, also when the report is edited before that is sent', async () => {
  await diServer();
  const kembar = await foto('d', 'd');
  await edit(({ photos }) => ({ photos: { ...photos, sebelum: kembar } }));
  const [e] = await foto('e');
  await edit(({ photos }) => ({ photos: { ...photos, sebelum: [...photos.sebelum!, e!] } }));
  expect((await diServer()).sebelum).toEqual(['d', 'd', 'e']);
});

test('a photo that was replaced, and added again, can be replaced once more while the first replacement still waits', async () => {
  await gantiFotoPertama('d');
  await tambahFoto('a');
  await kirimKecualiFoto("replaces <> '[]'");
  const baru = await foto('e');
  await edit(({ photos }) => ({ photos: { ...photos, sebelum: [...photos.sebelum!.slice(0, -1), ...baru] } }));
  expect((await diServer()).sebelum.sort()).toEqual(['b', 'd', 'e']);
});

test('a photo that was replaced, added again, and replaced once more without a signal, doesn’t cost its first replacement', async () => {
  await diServer();
  await gantiFotoPertama('d');
  for (const nama of ['a', 'e']) {
    const baru = await foto(nama);
    await edit(({ photos }) => ({ photos: { ...photos, sebelum: [...photos.sebelum!.slice(0, 2), ...baru] } }));
  }
  expect((await diServer()).sebelum.sort()).toEqual(['b', 'd', 'e']);
});

test('a photo that was replaced doesn’t come back when its replacement and a photo beside it, which both still wait, give way to one', async () => {
  await diServer();
  await tambahFoto('p');
  await gantiFotoPertama('d');
  const baru = await foto('e');
  await edit(({ photos }) => ({ photos: { ...photos, sebelum: [photos.sebelum![1]!, ...baru] } }));
  expect((await diServer()).sebelum.sort()).toEqual(['b', 'e']);
});

test('of two photos that give way to one, the one that has arrived leaves the report, and the other never goes', async () => {
  await kirimKecualiFoto("foto_group = 'sebelum' AND photo_index = 0");
  setSinyal(false);
  const sebelum = await foto('d');
  await edit(({ photos }) => ({ photos: { ...photos, sebelum } }));
  expect((await diServer()).sebelum).toEqual(['d']);
});

test('a photo that is taken out before it was sent leaves no gap, behind which a later one would take another one’s place', async () => {
  const baru = await foto('d', 'e');
  const ubah = (isi: (lama: readonly FormPhoto[]) => FormPhoto[]) =>
    edit(({ photos }) => ({ photos: { ...photos, sebelum: isi(photos.sebelum!) } }));
  await ubah((lama) => [...lama, ...baru]);
  await ubah((lama) => lama.filter((_, ke) => ke !== 1));
  expect((await diServer()).sebelum).toEqual(['a', 'd', 'e']);
  const terkirim = standIn.server.ledger.photos.filter(({ group }) => group === 'sebelum');
  expect(terkirim.map(({ index }) => index).sort()).toEqual([0, 1, 2]);
});

/** The phone has seen its delivered photos in their places, and clears them away days later. */
async function empatHariKemudian(): Promise<void> {
  await getDb().run("UPDATE foto_upload_queue SET seen_in_place = 1 WHERE status = 'success'");
  await purgeSuccessful(Date.now() + 4 * DAY_MS);
}

test('photos that have waited for days replace none that had arrived before them', async () => {
  await tambahFoto('d', 'e');
  await kirimKecualiFoto("foto_group = 'sebelum' AND photo_index % 2");
  await empatHariKemudian();
  await edit(() => ({ catatan: 'Selesai' }));
  expect((await diServer()).sebelum.sort()).toEqual(['a', 'b', 'd', 'e']);
});

test('photos that are added to an old copy of the report replace none that have arrived since', async () => {
  setSinyal(true);
  await kirimPerubahan();
  await rekanMenambah(await foto('rekan'), { resourceType: JENIS_FOTO, resourceId: id, group: 'sebelum', index: 0 });
  await kirimFoto();
  await empatHariKemudian();
  setSinyal(false);
  await tambahFoto('d', 'e');
  expect((await diServer()).sebelum.sort()).toEqual(['a', 'b', 'd', 'e', 'rekan']);
});

test.each([
  ['a colleague’s', ['rekan']],
  ['older ones that an old copy of the report doesn’t name', []],
])('of photos that went behind %s, none is replaced by one that is added weeks later', async (_, rekan) => {
  const jam = jest.spyOn(performance, 'now');
  async function minggu(): Promise<void> {
    const nanti = performance.now() + 3 * MINUTE_MS;
    jam.mockImplementation(() => nanti);
    await diServer();
    await purgeSuccessful(Date.now() + 30 * DAY_MS);
  }
  setSinyal(true);
  await kirimPerubahan();
  const tempat = { resourceType: JENIS_FOTO, resourceId: id, group: 'sebelum', index: 0 };
  if (rekan.length > 0) await rekanMenambah(await foto(...rekan), tempat);
  await kirimFoto();
  await minggu();
  setSinyal(false);
  await tambahFoto('d', 'e');
  await diServer();
  await minggu();
  // Another list has the same pictures for a while.
  for (const nama of ['abde', 'xyz']) {
    const baru = await foto(...nama);
    await edit(({ photos }) => ({ photos: { ...photos, sementara: baru } }));
    await diServer();
  }
  await minggu();
  await tambahFoto('f', 'g');
  jam.mockRestore();
  expect((await diServer()).sebelum.sort()).toEqual(['a', 'b', 'd', 'e', 'f', 'g', ...rekan]);
});

test('photos that arrive late replace none that somebody has added to the report meanwhile', async () => {
  setSinyal(true);
  await kirimPerubahan();
  const tempat = { resourceType: JENIS_FOTO, resourceId: id, group: 'sebelum', index: 0 };
  await rekanMenambah(await foto('rekan'), tempat);
  // The answer to one of them is lost, so it goes twice.
  standIn.server.fail({ path: '/api/photos/upload', how: 'drop-after' });
  await kirimSemua();
  await resumeAllForNetworkRecovery();
  expect((await diServer()).sebelum.sort()).toEqual(['a', 'b', 'rekan']);
  expect((await diServer()).sementara).toEqual(['c']);
});

test('a photo that goes behind a colleague’s doesn’t take its place when another one arrives before it', async () => {
  await tambahFoto('d', 'e');
  await kirimKecualiFoto("foto_group = 'sebelum' AND photo_index % 2");
  await rekanMenambah(await foto('rekan'), { resourceType: JENIS_FOTO, resourceId: id, group: 'sebelum', index: 2 });
  const pengganti = await foto('f');
  await edit(({ photos }) => ({
    photos: { ...photos, sebelum: [...photos.sebelum!.filter((_, ke) => ke !== 1), ...pengganti] },
  }));
  expect((await diServer()).sebelum.sort()).toEqual(['a', 'd', 'e', 'f', 'rekan']);
});

test('a photo that is added to a list with gaps goes into none that a colleague’s may have filled', async () => {
  await tambahFoto('d');
  await kirimKecualiFoto("foto_group = 'sebelum' AND photo_index < 2");
  await rekanMenambah(await foto('rekan'), { resourceType: JENIS_FOTO, resourceId: id, group: 'sebelum', index: 1 });
  await resumeAllForNetworkRecovery();
  expect((await diServer()).sebelum).toEqual(['rekan', 'd', 'a', 'b']);
  await tambahFoto('e');
  expect((await diServer()).sebelum).toEqual(['rekan', 'd', 'a', 'b', 'e']);
});

test('a photo that still waits leaves the one alone that it was to replace, and that was picked again since', async () => {
  await diServer();
  await gantiFotoPertama('d');
  await tambahFoto('a');
  expect((await diServer()).sebelum.sort()).toEqual(['a', 'b', 'd']);
});

test('a photo whose answer was lost doesn’t also replace a colleague’s that shows the same as the one before it', async () => {
  await diServer();
  await gantiFotoPertama('d');
  await rekanMenambah(await foto('a'), { resourceType: JENIS_FOTO, resourceId: id, group: 'sebelum', index: 2 });
  standIn.server.fail({ path: '/api/photos/upload', how: 'drop-after' });
  await diServer();
  await resumeAllForNetworkRecovery();
  expect((await diServer()).sebelum).toEqual(['d', 'b', 'a']);
});

test('a photo that was replaced and added again comes back when a colleague’s takes its place at the same moment', async () => {
  await diServer();
  await gantiFotoPertama('d');
  await diServer();
  await tambahFoto('a');
  await diServer();
  await rekanMenambah(await foto('rekan'), { resourceType: JENIS_FOTO, resourceId: id, group: 'sebelum', index: 2 });
  const nanti = performance.now() + 3 * MINUTE_MS;
  const jam = jest.spyOn(performance, 'now').mockImplementation(() => nanti);
  await diServer();
  const { sebelum } = await diServer();
  jam.mockRestore();
  expect(sebelum).toEqual(['d', 'b', 'rekan', 'a']);
});

test('a picture that a colleague has added too takes the place of none of his others', async () => {
  setSinyal(true);
  await kirimPerubahan();
  const tempat = { resourceType: JENIS_FOTO, resourceId: id, group: 'sebelum' };
  for (const [index, nama] of ['rekan', 'a'].entries()) await rekanMenambah(await foto(nama), { ...tempat, index });
  const { sebelum } = await diServer();
  expect([...new Set(sebelum)].sort()).toEqual(['a', 'b', 'rekan']);
});

test('a photo that went behind a colleague’s is replaced by none that is added after its old place was filled', async () => {
  await kirimKecualiFoto("foto_group = 'sebelum' AND photo_index = 0");
  await rekanMenambah(await foto('rekan'), { resourceType: JENIS_FOTO, resourceId: id, group: 'sebelum', index: 1 });
  await resumeAllForNetworkRecovery();
  for (const nama of ['d', 'e']) {
    await diServer();
    await tambahFoto(nama);
  }
  expect((await diServer()).sebelum.sort()).toEqual(['a', 'b', 'd', 'e', 'rekan']);
});

test('a photo that takes the place of two, one of which was picked again, replaces no colleague’s', async () => {
  setSinyal(true);
  await kirimPerubahan();
  await rekanMenambah(await foto('rekan'), { resourceType: JENIS_FOTO, resourceId: id, group: 'sebelum', index: 0 });
  setSinyal(false);
  const [d, e] = await foto('d', 'e');
  await edit(({ photos }) => ({ photos: { ...photos, sebelum: [d!] } }));
  standIn.server.fail({ path: '/api/photos/upload', how: 'drop-after', times: 2 });
  await diServer();
  setSinyal(false);
  await tambahFoto('a');
  await edit(({ photos }) => ({ photos: { ...photos, sebelum: [e!] } }));
  expect((await diServer()).sebelum).toEqual(['rekan', 'e']);
});

test('a photo that was replaced behind a gap leaves the report also when that has the new picture already', async () => {
  await diServer();
  await tambahFoto('d', 'e');
  await kirimKecualiFoto('photo_index = 2');
  const lagi = await foto('a');
  await edit(({ photos }) => ({ photos: { ...photos, sebelum: [...photos.sebelum!.slice(0, -1), ...lagi] } }));
  expect((await diServer()).sebelum.sort()).toEqual(['a', 'a', 'b', 'd']);
});

test('a photo that has moved behind two of a colleague’s is replaced by none that is added then', async () => {
  await diServer();
  const tempat = { resourceType: JENIS_FOTO, resourceId: id, group: 'sebelum' };
  await rekanMenambah(await foto('rekan'), { ...tempat, index: 3 });
  await tambahFoto('d');
  await diServer();
  await tambahFoto('e');
  setSinyal(true);
  await rekanMenambah(await foto('terlambat'), { ...tempat, index: 2 });
  expect((await diServer()).sebelum).toEqual(['a', 'b', 'terlambat', 'rekan', 'd', 'e']);
});

test('an officer who has replaced his photo isn’t told that a colleague has done so too, while his edit still waits', async () => {
  await diServer();
  await gantiFotoPertama('d');
  setSinyal(true);
  await rekanMenambah(await foto('rekan'), { resourceType: JENIS_FOTO, resourceId: id, group: 'sebelum', index: 0 });
  const nanti = performance.now() + 70 * MINUTE_MS;
  const jam = jest.spyOn(performance, 'now').mockImplementation(() => nanti);
  await kirimFoto();
  jam.mockRestore();
  expect((await semuaBaris()).filter(({ status }) => status === 'failed')).toEqual([]);
});

test('a new photo replaces none that the phone has cleared away while the form was open', async () => {
  await diServer();
  await edit(async ({ photos }) => {
    await getDb().run('DELETE FROM foto_upload_queue');
    return { photos: { ...photos, sebelum: [...photos.sebelum!, ...(await foto('baru'))] } };
  });
  expect((await diServer()).sebelum).toEqual(['a', 'b', 'baru']);
});

test.each([
  ['added', (foto: readonly FormPhoto[]) => foto, ['a', 'b', 'baru', 'rekan']],
  [
    'put in the place of a waiting one',
    (foto: readonly FormPhoto[]) => foto.filter((_, ke) => ke !== 1),
    ['b', 'baru', 'rekan'],
  ],
])('a photo that is %s replaces no other when these have moved while the form was open', async (_, tetap, hasil) => {
  setSinyal(true);
  await kirimPerubahan();
  await rekanMenambah(await foto('rekan'), { resourceType: JENIS_FOTO, resourceId: id, group: 'sebelum', index: 0 });
  const baru = await foto('baru');
  await edit(async ({ photos }) => {
    setSinyal(true);
    standIn.server.fail({ path: '/api/photos/upload', how: 'drop-before', times: 3 });
    await kirimSemua();
    setSinyal(false);
    return { photos: { ...photos, sebelum: [...tetap(photos.sebelum!), ...baru] } };
  });
  await resumeAllForNetworkRecovery();
  await diServer();
  expect((await diServer()).sebelum.sort()).toEqual(hasil);
});

test.each([
  ['alone', { adaRekan: false, terbaca: false }, ['b', 'd']],
  ['behind a colleague’s', { adaRekan: true, terbaca: false }, ['b', 'd', 'rekan']],
  ['behind a colleague’s, and was seen there', { adaRekan: true, terbaca: true }, ['b', 'd', 'rekan']],
])('a waiting photo that is replaced leaves the report also if it had arrived %s', async (_, saat, hasil) => {
  setSinyal(true);
  await kirimPerubahan();
  const tempat = { resourceType: JENIS_FOTO, resourceId: id, group: 'sebelum', index: 0 };
  if (saat.adaRekan) await rekanMenambah(await foto('rekan'), tempat);
  standIn.server.fail({ path: '/api/photos/upload', how: 'drop-after', times: 3 });
  await kirimSemua();
  setSinyal(saat.terbaca);
  const baru = await foto('d');
  await edit(async ({ photos }) => {
    const nama = await Promise.all(photos.sebelum!.map(namaFoto));
    return { photos: { ...photos, sebelum: [...photos.sebelum!.filter((_, ke) => nama[ke] !== 'a'), ...baru] } };
  });
  await resumeAllForNetworkRecovery();
  expect((await diServer()).sebelum.sort()).toEqual(hasil);
});

test('a photo that arrived behind a colleague’s, and stayed when it was taken out, can still be replaced', async () => {
  await diServer();
  const [d, e, f, ...rekan] = await foto('d', 'e', 'f', 'rekan');
  const ubahFoto = (ubah: (lama: readonly FormPhoto[]) => FormPhoto[]) =>
    edit(({ photos }) => ({ photos: { ...photos, sebelum: ubah(photos.sebelum!) } }));
  await ubahFoto((lama) => [...lama, d!]);
  setSinyal(true);
  await rekanMenambah(rekan, { resourceType: JENIS_FOTO, resourceId: id, group: 'sebelum', index: 2 });
  await edit(async ({ photos }) => {
    await diServer();
    setSinyal(false);
    return { photos: { ...photos, sebelum: [...photos.sebelum!, e!] } };
  });
  standIn.server.fail({ path: '/api/photos/upload', how: 'drop-after' });
  await diServer();
  await ubahFoto((lama) => lama.slice(0, -1));
  await diServer();
  await ubahFoto((lama) => [...lama.slice(0, -1), f!]);
  expect((await diServer()).sebelum).toEqual(['a', 'b', 'rekan', 'd', 'f']);
});

test('two photos that are replaced one after the other without a signal both go, whatever a colleague adds meanwhile', async () => {
  await diServer();
  await gantiFotoPertama('d');
  await edit(async ({ photos }) => ({ photos: { ...photos, sebelum: [photos.sebelum![0]!, ...(await foto('e'))] } }));
  const tempat = { resourceType: JENIS_FOTO, resourceId: id, group: 'sebelum', index: 2 };
  setSinyal(true);
  await rekanMenambah(await foto('rekan'), tempat);
  expect((await diServer()).sebelum).toEqual(['d', 'e', 'rekan']);
});

test('a photo that its author brings back takes the place of none that he has picked again since', async () => {
  await diServer();
  await gantiFotoPertama('d');
  await diServer();
  await tambahFoto('a');
  await diServer();
  await rekanMenambah(await foto('rekan'), { resourceType: JENIS_FOTO, resourceId: id, group: 'sebelum', index: 0 });
  const nanti = performance.now() + 70 * MINUTE_MS;
  const jam = jest.spyOn(performance, 'now').mockImplementation(() => nanti);
  await diServer();
  jam.mockRestore();
  await retryFailed((await semuaBaris()).find(({ status }) => status === 'failed')!.id);
  expect((await diServer()).sebelum).toEqual(['rekan', 'b', 'a', 'd']);
});

test('a photo that was replaced right after its delivery stays out when the new one is taken out too, on its way', async () => {
  await diServer();
  await gantiFotoPertama('d');
  setSinyal(true);
  await kirimPerubahan();
  standIn.server.fail({ path: '/api/photos/upload', how: 'drop-after' });
  await kirimSemua();
  await edit((isian) => ({ photos: { ...isian.photos, sebelum: photosAt(isian, 'sebelum').slice(1) } }));
  await diServer();
  const nanti = performance.now() + 3 * MINUTE_MS;
  const jam = jest.spyOn(performance, 'now').mockImplementation(() => nanti);
  await diServer();
  const { sebelum } = await diServer();
  jam.mockRestore();
  expect(sebelum).toEqual(['d', 'b']);
});

test.each([
  ['takes it out', [], ['a', 'b'], ['a', 'b', 'd']],
  ['puts another one in its place', ['e'], ['a', 'b', 'e'], ['a', 'b', 'e', 'd']],
])(
  'on a shared phone, the author of a waiting photo is told when a colleague %s, and can bring it back',
  async (...kasus) => {
    const [, pengganti, hasil, akhirnya] = kasus;
    await diServer();
    const menunggu = await foto('d');
    await edit((isian) => ({ photos: { ...isian.photos, sebelum: [...isian.photos.sebelum!, ...menunggu] } }));

    standIn.signIn('kiki');
    standIn.server.state.laporan[RUTE].get(id)!.status = 'DRAFT';
    setSinyal(true);
    const baru = await foto(...pengganti);
    await edit(({ photos }) => ({ photos: { ...photos, sebelum: [...photos.sebelum!.slice(0, 2), ...baru] } }));
    await diServer();

    standIn.signIn('eko');
    expect((await diServer()).sebelum).toEqual(hasil);
    const [ditolak, ...lain] = (await semuaBaris()).filter(({ status }) => status !== 'success');
    expect([ditolak, lain]).toMatchObject([
      { status: 'failed', last_error: expect.stringMatching(/^Diganti atau/) },
      [],
    ]);
    await retryFailed(ditolak!.id);
    expect((await diServer()).sebelum).toEqual(akhirnya);
  },
);

test.each<[string, boolean, string[]]>([
  ['still waits', false, ['a', 'b', 'd', 'e']],
  ['was refused', true, ['a', 'b', 'd']],
])('on a shared phone, a photo doesn’t wait for a colleague’s edit that %s', async (_, ditolak, akhirnya) => {
  await diServer();
  const menunggu = await foto('d');
  await edit((isian) => ({ photos: { ...isian.photos, sebelum: [...isian.photos.sebelum!, ...menunggu] } }));
  setSinyal(true);
  await kirimPerubahan();

  standIn.signIn('kiki');
  standIn.server.state.laporan[RUTE].get(id)!.status = 'DRAFT';
  const pengganti = await foto('e');
  await edit(({ photos }) => ({
    items: pekerjaanDari([{ item: 'Tiang 12 m', jumlah: '2' }]),
    photos: { ...photos, sebelum: [...photos.sebelum!.slice(0, 2), ...pengganti] },
  }));
  if (ditolak) {
    const rekan = await pelapor(standIn.server, 'adi', RUTE);
    await rekan.ubah(id, {}, { children: { items: [{ item: 'Dari rekan' }] } });
    await diServer();
  }

  standIn.signIn('eko');
  await diServer();
  // He is told of what she has done with it, unless that was refused, and decides.
  const [diambil] = (await semuaBaris()).filter(({ last_error }) => last_error?.startsWith('Diganti atau'));
  expect(diambil === undefined).toBe(ditolak);
  if (diambil) await retryFailed(diambil.id);
  expect((await diServer()).sebelum).toEqual(['a', 'b', 'd']);
  standIn.signIn('kiki');
  expect((await diServer()).sebelum).toEqual(akhirnya);
});

describe.each([
  ['waits', false],
  ['has arrived', true],
])('a photo that another form of the report has added, and that %s, stays when this one', (_, sampai) => {
  test.each<[string, (lama: readonly FormPhoto[]) => FormPhoto[] | Promise<FormPhoto[]>, string[]]>([
    ['changes only the note', (lama) => [...lama], ['a', 'b', 'lain']],
    ['adds one too', async (lama) => [...lama, ...(await foto('baru'))], ['a', 'b', 'lain', 'baru']],
    ['takes an older one out', async (lama) => [lama[1]!, ...(await foto('baru'))], ['baru', 'b', 'lain']],
  ])('%s', async (_, ubah, hasil) => {
    await edit(async ({ photos }) => {
      const lain = await foto('lain');
      await edit((isian) => ({ photos: { ...isian.photos, sebelum: [...isian.photos.sebelum!, ...lain] } }));
      if (sampai) await diServer();
      setSinyal(false);
      return { catatan: 'Selesai', photos: { ...photos, sebelum: await ubah(photos.sebelum!) } };
    });
    expect(await diServer()).toMatchObject({ ...UTUH, keterangan: 'Selesai', sebelum: hasil });
  });
});

test('an edit of the note alone goes through beside a colleague’s new work item, though it links an old material', async () => {
  await diServer();
  const laporan = standIn.server.state.laporan[RUTE].get(id)!;
  laporan.materials = laporan.materials!.map((baris) => ({ ...baris, pemilik: null }));
  const asli = await baca();
  const terbaca = (await muatIsian(asli)) as IsianJtmr;
  setSinyal(false);
  const master = [{ id: uuidv7(), kategori: 'Konektor', item: 'Baut', satuan: 'buah' }];
  await editPemeliharaanJtmr({ ...kiriman({ ...KOSONG, ...terbaca, catatan: 'Selesai' }), master }, { asli });
  const items = [...(laporan.items as object[]), { urutan: 2, item: 'Dari rekan', jumlah: 1 }];
  Object.assign(laporan, { items, updatedAt: new Date(Date.now() + 1000).toISOString() });
  expect(await diServer()).toMatchObject({ keterangan: 'Selesai', items });
});

test.each<[string, boolean]>([
  ['goes through beside a colleague’s other materials', false],
  ['leaves a colleague’s other materials also when it is retried over his own items', true],
])('an edit of the work items %s', async (_, bentrok) => {
  await diServer();
  await edit(() => ({ items: pekerjaanDari([{ item: 'Tiang 12 m', jumlah: '2' }]) }));
  const rekan = await pelapor(standIn.server, 'adi', RUTE);
  const anak = { material: [{ item: 'Kawat', jumlah: 7 }], ...(bentrok && { items: [{ item: 'Dari rekan' }] }) };
  await rekan.ubah(id, {}, { children: anak });

  const materials = [{ item: 'Kawat', jumlah: 7 }];
  if (bentrok) {
    expect(await diServer()).toMatchObject({ items: [{ item: 'Dari rekan' }], materials });
    await ulangiMutasi((await getMutations({ status: 'failed_permanent' }))[0]!.id);
  }
  expect(await diServer()).toMatchObject({ items: [{ item: 'Tiang 12 m', jumlah: 2 }], materials });
});

test('a refused edit of the work items can still be retried after its author has corrected the materials', async () => {
  await diServer();
  await edit(() => ({ items: pekerjaanDari([{ item: 'Tiang 12 m', jumlah: '2' }]) }));
  await (await pelapor(standIn.server, 'adi', RUTE)).ubah(id, {}, { children: { items: [{ item: 'Dari rekan' }] } });
  await diServer();
  await edit(() => ({ materials: materialDari([{ item: 'Kawat', jumlah: '7' }]) }));
  const materials = [{ item: 'Kawat', jumlah: 7 }];
  expect(await diServer()).toMatchObject({ items: [{ item: 'Dari rekan' }], materials });
  await ulangiMutasi((await getMutations({ status: 'failed_permanent' }))[0]!.id);
  expect(await diServer()).toMatchObject({ items: [{ item: 'Tiang 12 m', jumlah: 2 }], materials });
});

test('work items that their author throws away don’t arrive with his next edit, whose form showed them', async () => {
  await diServer();
  const pindah = (action: 'withdraw' | 'submit_new', from: string) =>
    runLaporanAction({ modul: 'pemeliharaan_jtmr', laporanId: id, action, from, noWait: true });
  await edit(() => ({ items: pekerjaanDari([{ item: 'Salah', jumlah: '2' }]) }));
  await pindah('withdraw', 'PENDING');
  await edit(() => ({ materials: materialDari([{ item: 'Kawat', jumlah: '7' }]) }));
  await hapusMutasi((await getMutations({ status: 'pending' }))[0]!.id);
  expect(await diServer()).toMatchObject({ items: UTUH.items, materials: [{ item: 'Kawat', jumlah: 7 }] });
});

test.each([
  ['that has arrived', true],
  ['that goes together with its report’s create', false],
])('an edit of the materials alone %s names all lists of the report', async (_, sampai) => {
  if (sampai) await diServer();
  const pindah = () =>
    runLaporanAction({ modul: 'pemeliharaan_jtmr', laporanId: id, action: 'withdraw', from: 'PENDING', noWait: true });
  const children = { items: [{ item: 'Tiang 12 m' }], material: [{ item: 'Kawat' }] };
  const dikirim = async () => {
    await diServer();
    return standIn.server.ledger.applied.filter(({ type }) => type === 'pemeliharaan_jtmr.edit').at(-1)!.payload;
  };
  await edit(() => ({ items: pekerjaanDari([{ item: 'Salah', jumlah: '2' }]) }));
  await pindah();
  await edit(() => ({ materials: materialDari([{ item: 'Kawat', jumlah: '7' }]) }));
  await hapusMutasi((await getMutations()).find(({ type }) => type.endsWith('.edit'))!.id);
  expect(await dikirim()).toMatchObject({ children });

  await edit(() => ({ materials: materialDari([{ item: 'Baut', jumlah: '7' }]) }));
  expect(await dikirim()).toMatchObject({
    changes: { segmen: 'S12' },
    children: { ...children, material: [{ item: 'Baut' }] },
  });
});

/** Stores the edits that wait or were refused as the app did when an edit held its whole form. */
async function sepertiDulu(asli: DetailJtmr): Promise<void> {
  for (const row of (await getMutations()).filter(({ type, rest }) => type.endsWith('.edit') && rest)) {
    const seen = { ...seenBy(row), children: { items: asli.items, material: asli.materials } };
    await getDb().run('UPDATE mutation_queue SET payload = ?, seen = ?, rest = NULL WHERE id = ?', [
      JSON.stringify(wholePayload(row)),
      JSON.stringify(seen),
      row.id,
    ]);
  }
}

test('edits that an earlier version of the app has stored with their whole forms arrive, also a refused one', async () => {
  await diServer();
  const asli = await baca();
  await edit(() => ({ items: pekerjaanDari([{ item: 'Tiang 12 m', jumlah: '2' }]) }));
  await (await pelapor(standIn.server, 'adi', RUTE)).ubah(id, {}, { children: { items: [{ item: 'Dari rekan' }] } });
  await sepertiDulu(asli);
  await diServer();
  const kini = await baca();
  await edit(() => ({ materials: materialDari([{ item: 'Kawat', jumlah: '7' }]) }));
  await sepertiDulu(kini);
  const materials = [{ item: 'Kawat', jumlah: 7 }];
  expect(await diServer()).toMatchObject({ items: [{ item: 'Dari rekan' }], materials });
  await ulangiMutasi((await getMutations({ status: 'failed_permanent' }))[0]!.id);
  expect(await diServer()).toMatchObject({ items: [{ item: 'Tiang 12 m', jumlah: 2 }], materials });
});

test('a colleague’s work items are not overwritten by the second of two edits, although the first has brought them along', async () => {
  await diServer();
  const pindah = (action: 'withdraw' | 'submit_new', from: string) =>
    runLaporanAction({ modul: 'pemeliharaan_jtmr', laporanId: id, action, from, noWait: true });
  await edit(() => ({ materials: materialDari([{ item: 'Kawat', jumlah: '7' }]) }));
  await pindah('withdraw', 'PENDING');
  await edit(() => ({ items: pekerjaanDari([{ item: 'Milik saya', jumlah: '2' }]) }));
  const rekan = await pelapor(standIn.server, 'adi', RUTE);
  await rekan.ubah(id, {}, { children: { items: [{ item: 'Dari rekan', jumlah: 1 }] } });
  expect(await diServer()).toMatchObject({
    items: [{ item: 'Dari rekan' }],
    materials: [{ item: 'Kawat', jumlah: 7 }],
  });
});

describe('of a report’s rows, each keeps what its last author has made it:', () => {
  const baris = (sekring: number, kabel: number, ...lain: object[]) => [
    { item: 'NH fuse', jumlah: sekring },
    { item: 'Kabel', jumlah: kabel },
    ...lain,
  ];
  const isi = (...rows: Parameters<typeof baris>) =>
    pekerjaanDari(baris(...rows).map((satu) => ({ ...satu, jumlah: String((satu as { jumlah: number }).jumlah) })));
  const rekan = async (items: object[]) =>
    (await pelapor(standIn.server, 'adi', RUTE)).ubah(id, {}, { children: { items } });
  const ditolak = () => getMutations({ status: ['conflict', 'failed_permanent', 'dropped'] });

  beforeEach(async () => {
    await edit(() => ({ items: isi(2, 10) }));
    await diServer();
  });

  test('he corrects one and adds one, while a colleague corrects another and adds one too', async () => {
    await edit(() => ({ items: isi(3, 10, { item: 'Milik saya', jumlah: 1 }) }));
    await rekan(baris(2, 99, { item: 'Dari rekan', jumlah: 1 }));
    const items = baris(3, 99, { item: 'Dari rekan' }, { item: 'Milik saya' });
    expect(await diServer()).toMatchObject({ items });
    expect(await ditolak()).toEqual([]);
    // The outbox forgets the edit some minutes later. Without a signal, only the copy shows the report then.
    await getDb().run('DELETE FROM mutation_queue');
    setSinyal(false);
    expect((await baca()).items).toMatchObject(items);
  });

  test('both correct one, which he is asked about by its name, and his retry leaves the others', async () => {
    await edit(() => ({ items: isi(3, 10) }));
    await rekan(baris(4, 99));
    expect(await diServer()).toMatchObject({ items: baris(4, 99) });
    const [row] = await ditolak();
    expect(row!.last_error).toBe(
      'Sudah diubah orang lain atau Anda di HP lain: NH fuse. Coba ulang hanya bila yang ini benar.',
    );
    await ulangiMutasi(row!.id);
    expect(await diServer()).toMatchObject({ items: baris(3, 99) });
  });

  test('he has two forms open, and corrects one in each', async () => {
    await edit(async () => {
      await edit(() => ({ items: isi(2, 11) }));
      return { items: isi(3, 10) };
    });
    expect((await baca()).items).toMatchObject(baris(3, 11));
    expect(await getMutations({ status: 'pending' })).toHaveLength(1);
    expect(await diServer()).toMatchObject({ items: baris(3, 11) });
  });

  test('a refused correction of one can still be retried after he has corrected another', async () => {
    await edit(() => ({ items: isi(3, 10) }));
    await rekan(baris(4, 10));
    await diServer();
    await edit(() => ({ items: isi(4, 11) }));
    expect(await diServer()).toMatchObject({ items: baris(4, 11) });
    await ulangiMutasi((await ditolak())[0]!.id);
    expect(await diServer()).toMatchObject({ items: baris(3, 11) });
  });

  test('a correction that he throws away doesn’t arrive with that of another', async () => {
    await edit(() => ({ items: isi(3, 10) }));
    await runLaporanAction({
      modul: 'pemeliharaan_jtmr',
      laporanId: id,
      action: 'withdraw',
      from: 'PENDING',
      noWait: true,
    });
    await edit(() => ({ items: isi(3, 11), materials: [] }));
    await hapusMutasi((await getMutations({ status: 'pending' }))[0]!.id);
    expect(await diServer()).toMatchObject({ items: baris(2, 11), materials: [] });
  });

  test('a colleague corrects one while a form is open, and another form has shown that already', async () => {
    await edit(async () => {
      await rekan(baris(2, 99));
      setSinyal(true);
      await edit(() => ({ catatan: 'Selesai' }));
      return { items: isi(3, 10) };
    });
    expect(await diServer()).toMatchObject({ items: baris(3, 99), keterangan: 'Selesai' });
    expect(await ditolak()).toEqual([]);
  });

  test('his other form has corrected the same row and note, and the outbox has forgotten that', async () => {
    await edit(async () => {
      await edit(() => ({ items: isi(4, 10), catatan: 'dulu' }));
      await diServer();
      setSinyal(false);
      await getDb().run('DELETE FROM mutation_queue');
      return { items: isi(3, 10), catatan: 'Selesai' };
    });
    expect(await diServer()).toMatchObject({ items: baris(3, 10), keterangan: 'Selesai' });
    expect(await ditolak()).toEqual([]);
  });
});

test('a copy without its rows opens no form', async () => {
  const { laporan } = await baca();
  expect(await muatIsian({ laporan })).toBe('tidak-lengkap');
});
