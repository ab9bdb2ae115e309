import { v7 as uuidv7 } from 'uuid';

import { EditTertutup } from '@/components/form/layar/use-muat-edit';
import { AMBANG_BAWAAN } from '@/features/inspeksi-rutin/aturan/ukur';
import { hapusMutasi, ulangiMutasi } from '@/features/sync-status/perbaikan/antrean';
import { databaseFaults } from '@/platform/database/index.node';
import { files } from '@/platform/files';
import { useAuth } from '@/shared/auth/store';
import { getDb } from '@/shared/db/sqlite';
import { photosAt } from '@/shared/form/photos';
import { FOLDER } from '@/shared/foto-queue/queue/salinan';
import { bacaTerbaru } from '@/shared/laporan/baca-terbaru';
import { deleteLaporan } from '@/shared/laporan/hapus';
import { getMutations } from '@/shared/mutation-queue/queue/baca';
import { retryNow } from '@/shared/mutation-queue/queue/enqueue';
import { tickSekali } from '@/shared/mutation-queue/worker/worker';
import { nowIsoUtc } from '@/shared/util/wita';
import { semuaBaris } from '@/testing/foto-rows';
import { fotoBernama, kirimSemua, setSinyal } from '@/testing/laporan';
import { emptyPhone } from '@/testing/phone';
import { withStandIn } from '@/testing/stand-in';

import { temuanApi } from './api';
import { itemsDari, muatTemuan } from './form/dari-rekaman';
import { isianBaru, lengkapiItems, titikTerkunci, type IsianTemuan } from './form/isian';
import { simpanTemuan } from './kirim';

const standIn = withStandIn();
const { foto, namaDari } = fotoBernama();
let id: string;

const simpan = (isian: IsianTemuan, asli?: Parameters<typeof simpanTemuan>[1]) =>
  simpanTemuan({ isian, asal: { id, draftId: null, progress() {} }, ambangUkur: AMBANG_BAWAAN }, asli);

beforeEach(async () => {
  await emptyPhone();
  standIn.signIn('fajar');
  setSinyal(false);
  id = uuidv7();
  const baru = isianBaru('2026-01-05', 'JARINGAN');
  await simpan({
    ...baru,
    up3: 'Lawaro',
    ulp: 'Lawaro Kota',
    segmen: 'S12',
    latitude: '-3,3',
    longitude: '114.6',
    deskripsi: 'Panas',
    tier: 2,
    ukur: { ...baru.ukur, alat: ['THERMOVISION'], titikUkur: 'Isolator', suhuTitik: '72,5' },
    photos: { kondisi: await foto('k'), eviden: await foto('e1', 'e2'), termal: await foto('t') },
  });
});
afterEach(() => databaseFaults.clear());

/** Opens the form of an edit as the officer finds it. */
async function buka() {
  const hasil = await bacaTerbaru({ modul: 'temuan', get: temuanApi.get }, id);
  const terbaca = await muatTemuan(hasil.data!, hasil);
  if (terbaca instanceof EditTertutup) throw new Error(terbaca.pesan);
  return { isian: terbaca, asli: hasil.data };
}

const tanpaEvidenPertama = (isian: IsianTemuan) => ({ ...isian.photos, eviden: photosAt(isian, 'eviden').slice(1) });

async function diServer() {
  setSinyal(true);
  await kirimSemua();
  const temuan = standIn.server.state.temuan.get(id)!;
  const termal = temuan.pengukuran?.[0]?.fotoUrls;
  return { ...temuan, foto: [temuan.fotoUrls, temuan.fotoEvidenUrls, termal].map(namaDari) };
}

const UTUH = {
  status: 'OPEN',
  klasifikasi: 'NON_VEGETASI',
  segmen: 'S12',
  latitude: -3.3,
  tier: 2,
  tingkatUkur: 'WASPADA',
  items: [{ jenis: 'Isolator 72,5 °C' }],
};

test('a measured finding arrives whole, and can be seen before', async () => {
  const { data } = await bacaTerbaru({ modul: 'temuan', get: temuanApi.get }, id);
  expect(data).toMatchObject({ status: 'OPEN', tier: 2, tingkatUkur: 'WASPADA', fotoUrls: [expect.any(String)] });
  expect(await diServer()).toMatchObject({ ...UTUH, foto: [['k'], ['e1', 'e2'], ['t']] });
});

test('changed before it leaves, it arrives once with the last values and exactly the last photos', async () => {
  const { isian } = await buka();
  const photos = { ...tanpaEvidenPertama(isian), kondisi: await foto('k2') };
  await simpan({ ...isian, deskripsi: 'Lebih panas', photos });
  expect(await files.list(FOLDER)).toHaveLength(3);
  expect(await diServer()).toMatchObject({ ...UTUH, deskripsi: 'Lebih panas', foto: [['k2'], ['e2'], ['t']] });
  expect(standIn.server.ledger.applied.map(({ type }) => type)).toEqual(['temuan.create']);
});

test('of two forms of a waiting finding, the one saved last undoes nothing of the other and keeps its photos', async () => {
  const [pertama, kedua] = [(await buka()).isian, (await buka()).isian];
  const items = itemsDari([{ kategori: 'Tiang', jenis: 'Miring' }]);
  const photos = { ...tanpaEvidenPertama(pertama), kondisi: await foto('k2') };
  await simpan({ ...pertama, deskripsi: 'Lebih panas', latitude: '-3,4', items, photos });
  const eviden = [...photosAt(kedua, 'eviden'), ...(await foto('e3'))];
  await simpan({ ...kedua, segmen: 'S13', photos: { ...kedua.photos, eviden } });
  expect(await diServer()).toMatchObject({
    deskripsi: 'Lebih panas',
    latitude: -3.4,
    segmen: 'S13',
    items: [{ jenis: 'Miring' }],
    foto: [['k2'], ['e2', 'e3'], ['t']],
  });
});

test('what the master data completes in the defects of a waiting finding goes with a new text', async () => {
  const { isian } = await buka();
  await simpan({ ...isian, items: itemsDari([{ kategori: 'Tiang', jenis: 'Miring' }]) });
  const { isian: lagi } = await buka();
  const lengkap = lagi.items.map((item) => ({ ...item, masterTemuanId: 'm1', prioritas: 'P2' }));
  await simpan({ ...lagi, ...lengkapiItems(lengkap)(lagi), deskripsi: 'Benar' });
  expect(await diServer()).toMatchObject({ deskripsi: 'Benar', items: [{ masterTemuanId: 'm1', prioritas: 'P2' }] });
});

describe('a finding that is deleted while its form is open isn’t called saved,', () => {
  const hapusDariMenu = () => deleteLaporan({ modul: 'temuan', laporanId: id });
  test.each<[string, () => Promise<unknown>, () => Promise<unknown>]>([
    ['when it was waiting', async () => {}, hapusDariMenu],
    ['when it had no photos', () => getDb().run('DELETE FROM foto_upload_queue'), hapusDariMenu],
    ['when it was refused', tolak, async () => hapusMutasi((await getMutations())[0]!.id)],
  ])('%s', async (_keadaan, siapkan, hapus) => {
    await siapkan();
    const { isian, asli } = await buka();
    await hapus();
    await expect(simpan({ ...isian, deskripsi: 'Lebih panas' }, asli)).rejects.toThrow('sudah dihapus');
    expect(await getMutations()).toEqual([]);
  });
});

test('a waiting finding on a substation opens with the substation’s point still locked', async () => {
  id = uuidv7();
  const gardu = { id: 'g1', kodeGardu: 'A1', ulp: 'Lawaro Kota', penyulang: null, zona: null, alamat: 'Jl. Melati' };
  const titik = { latitude: -3.5, longitude: 114.5 };
  await simpan({
    ...isianBaru('2026-01-05', 'GARDU'),
    up3: 'Lawaro',
    ulp: 'Lawaro Kota',
    klasifikasi: 'NON_VEGETASI',
    latitude: '-3.5',
    longitude: '114.5',
    gardu: { ...gardu, ...titik },
  });
  const { isian } = await buka();
  expect(isian.gardu).toMatchObject({ id: 'g1', alamat: 'Jl. Melati', ...titik });
  expect(titikTerkunci(isian)).toBe(true);
});

/** Lets the server refuse the finding, as that of another unit. */
async function tolak(): Promise<void> {
  const akun = [...standIn.server.state.accounts.values()].find(({ username }) => username === 'fajar')!;
  const { ulp } = akun;
  akun.ulp = 'Tompeha';
  setSinyal(true);
  await tickSekali();
  expect((await getMutations()).map(({ status }) => status)).toEqual(['failed_permanent']);
  akun.ulp = ulp;
}

test('a refused finding is corrected, and goes again', async () => {
  await tolak();
  const { isian } = await buka();
  await simpan({ ...isian, deskripsi: 'Benar' });
  expect(await diServer()).toMatchObject({ ...UTUH, deskripsi: 'Benar', foto: [['k'], ['e1', 'e2'], ['t']] });
});

test('a refused finding is corrected as its author’s when somebody else has signed in while its photos were stamped', async () => {
  const { id: userId } = useAuth.getState().user!;
  await tolak();
  const { isian } = await buka();
  standIn.signIn('joko');
  const asal = { id, userId, draftId: null, progress() {} };
  await simpanTemuan({ isian: { ...isian, deskripsi: 'Benar' }, asal, ambangUkur: AMBANG_BAWAAN });
  expect(await getMutations({ userId })).toMatchObject([{ type: 'temuan.create', status: 'pending' }]);
});

describe('sent while its form was open', () => {
  test('it takes the text also when it was refused before, and the outbox has forgotten it', async () => {
    await tolak();
    const { isian, asli } = await buka();
    await ulangiMutasi((await getMutations())[0]!.id);
    await diServer();
    await getDb().run('DELETE FROM mutation_queue');
    setSinyal(false);
    await simpan({ ...isian, deskripsi: 'Susulan' }, asli);
    expect(await diServer()).toMatchObject({ deskripsi: 'Susulan' });
  });

  test('it takes the text and the items as an edit', async () => {
    const { isian, asli } = await buka();
    await diServer();
    setSinyal(false);
    await simpan({ ...isian, deskripsi: 'Susulan', items: itemsDari([{ kategori: 'Tiang', jenis: 'Miring' }]) }, asli);
    const foto = [['k'], ['e1', 'e2'], ['t']];
    expect(await diServer()).toMatchObject({ deskripsi: 'Susulan', items: [{ jenis: 'Miring' }], foto });
  });

  test('its text leaves what a colleague has corrected since', async () => {
    const { isian, asli } = await buka();
    await diServer();
    setSinyal(false);
    Object.assign(standIn.server.state.temuan.get(id)!, { segmen: 'S13', items: [{ kategori: 'Tiang' }] });
    await simpan({ ...isian, deskripsi: 'Susulan' }, asli);
    expect(await diServer()).toMatchObject({ deskripsi: 'Susulan', segmen: 'S13', items: [{ kategori: 'Tiang' }] });
  });

  test('its text doesn’t take the place of a colleague’s later one', async () => {
    const { isian, asli } = await buka();
    await diServer();
    setSinyal(false);
    await simpan({ ...isian, deskripsi: 'Susulan' }, asli);
    standIn.server.state.temuan.get(id)!.deskripsi = 'Dari TL';
    expect(await diServer()).toMatchObject({ deskripsi: 'Dari TL' });
    expect((await getMutations()).at(-1)).toMatchObject({ status: 'failed_permanent', error_category: 'conflict' });
  });

  test('its defects come with their class when they are retried over those of a colleague', async () => {
    const { isian, asli } = await buka();
    await diServer();
    setSinyal(false);
    await simpan({ ...isian, items: itemsDari([{ kategori: 'Tiang', jenis: 'Miring' }]) }, asli);
    const rekan = { klasifikasi: 'VEGETASI', items: [{ kategori: 'Vegetasi', jenis: 'Pohon' }] };
    Object.assign(standIn.server.state.temuan.get(id)!, rekan);
    expect(await diServer()).toMatchObject(rekan);
    await ulangiMutasi((await getMutations()).at(-1)!.id);
    expect(await diServer()).toMatchObject({ klasifikasi: 'NON_VEGETASI', items: [{ jenis: 'Miring' }] });
  });

  test.each<[string, (isian: IsianTemuan) => Partial<IsianTemuan>, RegExp]>([
    ['photo', (isian) => ({ photos: tanpaEvidenPertama(isian) }), /unit dan fotonya tidak bisa diubah/],
    ['unit', () => ({ ulp: 'Tompeha' }), /unit dan fotonya tidak bisa diubah/],
    ['measurement', ({ ukur }) => ({ ukur: { ...ukur, suhuTitik: '90' } }), /angka ukur & foto alat tidak bisa/],
  ])('another %s is refused, and nothing is stored', async (_nama, ubah, pesan) => {
    const { isian, asli } = await buka();
    await diServer();
    setSinyal(false);
    await expect(simpan({ ...isian, ...ubah(isian) }, asli)).rejects.toThrow(pesan);
    expect((await getMutations()).filter(({ status }) => status === 'pending')).toEqual([]);
  });
});

test('an edited text leaves a colleague’s defects, also when the master data has completed those in the form', async () => {
  await diServer();
  const temuan = standIn.server.state.temuan.get(id)!;
  Object.assign(temuan, { items: [{ kategori: 'Tiang', jenis: 'Miring', jumlah: 1 }] });
  const { isian, asli } = await buka();
  setSinyal(false);
  const lengkap = isian.items.map((item) => ({ ...item, masterTemuanId: 'm1', prioritas: 'P2' }));
  await simpan({ ...isian, ...lengkapiItems(lengkap)(isian), deskripsi: 'Susulan' }, asli);
  Object.assign(temuan, {
    items: [{ kategori: 'Tiang', jenis: 'Retak', jumlah: 2 }],
    updatedAt: nowIsoUtc(Date.now() + 1000),
  });
  expect(await diServer()).toMatchObject({ deskripsi: 'Susulan', items: [{ jenis: 'Retak', jumlah: 2 }] });
});

test('after a lost answer only an edit can follow', async () => {
  setSinyal(true);
  standIn.server.fail({ path: '/api/mutations/batch', how: 'drop-after' });
  await tickSekali();
  setSinyal(false);
  const { isian, asli } = await buka();
  expect(isian.dimuat?.ubahSemua).toBe(false);
  await simpan({ ...isian, deskripsi: 'Tetap sampai' }, asli);
  await retryNow((await getMutations())[0]!.id);
  expect(await diServer()).toMatchObject({ ...UTUH, deskripsi: 'Tetap sampai', foto: [['k'], ['e1', 'e2'], ['t']] });
});

test.each<[string, 'drop-after' | null, string[], string]>([
  ['its answer was lost', 'drop-after', [], 'Miring'],
  ['it arrived, and wasn’t read again', null, [], 'Miring'],
  ['its answer was lost, and a colleague added one too', 'drop-after', ['Retak'], 'Retak'],
])('a defect meets the item that the server makes of the measurement: %s', async (_kapan, how, rekan, jenis) => {
  setSinyal(true);
  if (how) standIn.server.fail({ path: '/api/mutations/batch', how });
  await tickSekali();
  setSinyal(false);
  const { isian, asli } = await buka();
  await simpan({ ...isian, items: itemsDari([{ kategori: 'Tiang', jenis: 'Miring' }]) }, asli);

  const temuan = standIn.server.state.temuan.get(id)!;
  expect(temuan.items).toMatchObject(UTUH.items);
  temuan.items.push(...rekan.map((satu) => ({ ...temuan.items[0]!, kategori: 'Tiang', jenis: satu })));
  await retryNow((await getMutations())[0]!.id);
  expect((await diServer()).items.at(-1)).toMatchObject({ jenis });
  expect(temuan.items).toHaveLength(1 + rekan.length);
});

test('a full phone leaves the waiting finding and all its photos as they were', async () => {
  const { isian } = await buka();
  const isiHp = async () => [await getMutations(), await semuaBaris(), await files.list(FOLDER)];
  const sebelumnya = await isiHp();
  databaseFaults.add(/INSERT INTO mutation_queue/);
  const photos = { ...tanpaEvidenPertama(isian), kondisi: await foto('k2') };
  await expect(simpan({ ...isian, photos })).rejects.toThrow();
  expect(await isiHp()).toEqual(sebelumnya);
});

test('an instrument’s photo that can’t be stored says so in its own words, and no finding is made', async () => {
  const { isian } = await buka();
  const [termal] = await foto('hilang');
  await files.remove(termal!.uri);
  id = uuidv7();
  const baru = { ...isian, dimuat: null, photos: { termal: [termal!] } };
  await expect(simpan(baru)).rejects.toThrow('Foto alat ukur gagal diproses — ambil ulang fotonya.');
  expect(await getMutations({ resourceId: id })).toEqual([]);
});
