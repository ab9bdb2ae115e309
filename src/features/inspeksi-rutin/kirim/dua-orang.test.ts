import { randomUUID } from 'node:crypto';

import { ulangiMutasi } from '@/features/sync-status/perbaikan/antrean';
import { useAuth } from '@/shared/auth/store';
import { getDb, resetDbConnection } from '@/shared/db/sqlite';
import type { FormPhoto } from '@/shared/form/photos';
import { artiPenolakan } from '@/shared/laporan/pesan-aksi';
import { failureMessage } from '@/shared/monitoring/log';
import { ikutiPenghapusan } from '@/shared/mutation-queue/catatan-fitur';
import { getMutations } from '@/shared/mutation-queue/queue/baca';
import { REFUSED, UNSETTLED } from '@/shared/mutation-queue/row';
import { photoHash } from '@/shared/offline/record-photos';
import { DAY_MS } from '@/shared/util/durasi';
import { tambahHari } from '@/shared/util/hari-teks';
import { todayWita } from '@/shared/util/wita';
import { hasilBaru, sesiBaru, testItem } from '@/testing/inspeksi-rutin';
import { testLine } from '@/testing/jtm';
import { fotoBernama, kirimSemua, rekanMenambah, setSinyal } from '@/testing/laporan';
import { emptyPhone } from '@/testing/phone';
import { signIn } from '@/testing/sign-in';
import { withStandIn } from '@/testing/stand-in';
import { until } from '@/testing/until';

import type { HasilRutin } from '../../../../server/features/inspeksi-rutin/sesi';
import { signIn as masukDiServer } from '../../../../server/testing/client';
import { inspeksiRutinApi } from '../api';
import { cariSesi } from '../aturan/sesi';
import { AMBANG_BAWAAN } from '../aturan/ukur';
import { tanyaServer } from '../data/antrean';
import { useSesiInspeksi } from '../data/sesi';
import { isianAwal, type IsianHasil } from '../form/isian';
import { kirimHasil } from '../form/kirim';
import { sasaranKoreksi } from '../form/sasaran';
import type { SesiInspeksi } from '../rekaman';
import { gabungDariServer } from './gabung';
import { catatanInspeksi } from './hapus-manual';
import { hapusHasil, tambahHasil } from './hasil';
import { ikutiHasilTerlambat } from './hasil-terlambat';
import { batalSesi, hapusSesi, lanjutkanSesi, pulihkanSesi, ubahSesi, ubahStatusSesiLain } from './kelola';
import { koreksiHasil } from './koreksi';
import type { KoreksiHasil } from './koreksi-muatan';
import { akhiriSesi, mulaiSesi, mutasiMulai, selesaiSesi } from './sesi';
import { catatSusulan } from './susulan';
import { susulkanHasil } from './susulkan-hasil';

const phone = withStandIn({
  shared: true,
  data: 'demo',
  jumlahGardu: 5,
  jumlahLaporan: 1,
  jumlahTemuan: 1,
  jumlahWorkOrder: 1,
});
const WILAYAH = { up3: 'Lawaro', ulp: 'Lawaro Kota' };
const { getState } = useSesiInspeksi;

let berhenti: () => void;
let userId: string;
let sesiId: string;

beforeEach(async () => {
  await emptyPhone();
  phone.server.state.inspeksiRutin.clear();
  phone.server.state.hasilInspeksiRutin.clear();
  berhenti = ikutiPenghapusan(catatanInspeksi);
  ({ id: userId } = phone.signIn('fajar'));
  ({ id: sesiId } = await mulaiSesi(sesiBaru({ userId, ...WILAYAH })));
});
afterEach(() => {
  berhenti();
  signIn(null);
});
afterAll(resetDbConnection);

const diServer = () => phone.server.state.inspeksiRutin.get(sesiId);
const diHp = (): SesiInspeksi => cariSesi(getState(), sesiId)!;

/** What the leader does at the server meanwhile. */
async function oleh(username: string) {
  const kirim = await masukDiServer(phone.server, username);
  return async (aksi: string, isi: object = {}, resourceId = sesiId) => {
    const resourceType = aksi.startsWith('hasil') ? 'inspeksi_rutin_hasil' : 'inspeksi_rutin';
    const dasar = { id: randomUUID(), type: `inspeksi_rutin.${aksi}`, resourceType, resourceId };
    const sesi = resourceType === 'inspeksi_rutin' && { inspeksiId: sesiId };
    const payload = aksi === 'mulai' ? isi : { ...sesi, ...(aksi !== 'hapus' && { alasan: 'oleh TL' }), ...isi };
    const { body } = await kirim('POST /api/mutations/batch', {
      mutations: [{ ...dasar, payload, clientActionAt: Date.now(), attempts: 0 }],
    });
    expect(body).toMatchObject({ results: [{ status: 'ok' }] });
  };
}
type Pemimpin = Awaited<ReturnType<typeof oleh>>;

async function kirimSampaiDiam(): Promise<void> {
  for (let kali = 0; kali < 20 && (await getMutations({ status: UNSETTLED })).length > 0; kali++) await kirimSemua();
  await kirimSemua();
}

/** Some minutes later the outbox has forgotten what was accepted. */
const lupakan = () => getDb().run("DELETE FROM mutation_queue WHERE status = 'sync_scheduled'");

async function catat(...ids: string[]): Promise<void> {
  for (const id of ids) {
    const isian = await hasilBaru(id, { sesiId, zona: 'Zona 1', segmen: 'Jl. Merdeka', catatan: id });
    await tambahHasil(isian);
  }
}

const kini = () => new Date().toISOString();
const koreksi = (catatan: string) => ({
  segmen: { penyulang: 'ANGGREK', zona: 'Zona 1', segmen: 'Jl. Merdeka' },
  catatan,
});

const PEMIMPIN: Record<string, (pemimpin: Pemimpin, titik: string) => Promise<void>> = {
  'ends it': (pemimpin) => pemimpin('selesai', { selesaiAt: kini() }),
  async 'ends it with a note'(pemimpin) {
    await pemimpin('ubah', { catatan: 'dari TL' });
    await pemimpin('selesai', { selesaiAt: kini() });
  },
  async 'ends and deletes it'(pemimpin) {
    await pemimpin('selesai', { selesaiAt: kini() });
    await pemimpin('hapus');
  },
  async 'cancels and restores it'(pemimpin) {
    await pemimpin('batal', { batalAt: kini() });
    await pemimpin('pulihkan');
  },
  'writes a note': (pemimpin) => pemimpin('ubah', { catatan: 'dari TL' }),
  'corrects a point': (pemimpin, titik) =>
    pemimpin('hasil_koreksi', { hasilId: titik, koreksiAt: kini(), ...koreksi('ganti') }, titik),
};

const PETUGAS: Record<string, () => Promise<unknown>> = {
  'is still patrolling': () => Promise.resolve(),
  'has finished': () => selesaiSesi(sesiId),
  'has finished with a note': () => selesaiSesi(sesiId, 'dari petugas'),
  async 'has gone on right after his finish'() {
    await selesaiSesi(sesiId, 'dari petugas');
    await lanjutkanSesi({ userId, lokal: diHp(), server: null });
  },
  async 'has gone on after his finish'() {
    await selesaiSesi(sesiId, 'dari petugas');
    await mulaiSesi(sesiBaru({ userId, ...WILAYAH })).then(({ id }) => selesaiSesi(id));
    await lanjutkanSesi({ userId, lokal: diHp(), server: null });
  },
};

const CERITA = Object.keys(PEMIMPIN).flatMap((pemimpin) => Object.keys(PETUGAS).map((petugas) => [pemimpin, petugas]));

test.each(CERITA)('the leader %s while the officer, without a signal, %s', async (pemimpin, petugas) => {
  const [titik, ...baru] = Array.from({ length: 4 }, () => randomUUID());
  const dihapus = pemimpin.includes('deletes');
  if (!dihapus) await catat(titik!);
  await kirimSampaiDiam();
  await lupakan();
  setSinyal(false);
  await catat(...baru);
  await PETUGAS[petugas]!();
  const berjalan = diHp().status;
  await PEMIMPIN[pemimpin]!(await oleh('eko'), titik!);
  setSinyal(true);
  await kirimSampaiDiam();

  const [ditolak] = await getMutations({ status: REFUSED });
  if (ditolak) await ulangiMutasi(ditolak.id);
  await kirimSampaiDiam();
  expect(
    (await getMutations({ status: [...REFUSED, ...UNSETTLED] })).map(({ type, last_error }) => [type, last_error]),
  ).toEqual([]);
  const server = diServer()!;
  expect(server.hasil.map(({ id }) => id).sort()).toEqual([...(dihapus ? [] : [titik!]), ...baru].sort());
  await gabungDariServer(await tanyaServer(() => inspeksiRutinApi.detail(sesiId)));
  // The phone's copy of an ended patrol isn't renewed: with a signal, screens show the server's.
  const baruDiServer = pemimpin === 'writes a note' && petugas === 'has finished';
  expect(diHp()).toMatchObject({ status: berjalan, catatan: baruDiServer ? null : server.catatan });
  expect(server.status).toBe(berjalan);
  if (pemimpin === 'ends it with a note' && !petugas.includes('right after')) expect(server.catatan).toBe('dari TL');
  else if (/note|gone on/.test(petugas)) expect(server.catatan).toBe('dari petugas');
  else if (pemimpin === 'writes a note') expect(server.catatan).toBe('dari TL');
});

async function koreksiOlehPetugas(hasilId: string, catatan: string, beda: Partial<KoreksiHasil> = {}): Promise<void> {
  const segmen = { penyulangKey: 'ANGGREK', zona: 'Zona 1', segmen: 'Jl. Merdeka' };
  const tetap = { alasan: null, fotoBaru: null, evidenBaruUris: [] };
  await koreksiHasil({ sesiId, hasilId, segmen, catatan, ...tetap, ...beda });
}

test('a correction takes the place of a refused one, with what that held and its photos', async () => {
  const titik = randomUUID();
  const temuan = { kondisi: 'TEMUAN', items: [testItem('Tiang')], eviden: 1 } as const;
  await tambahHasil(await hasilBaru(titik, { sesiId, zona: 'Zona 1', segmen: 'Jl. Merdeka', ...temuan }));
  await kirimSampaiDiam();
  const hasilServer = () => phone.server.state.hasilInspeksiRutin.get(titik)!;
  const fotoSemula = hasilServer().fotoUrl;

  const pemimpin = await oleh('eko');
  await pemimpin('batal', { batalAt: kini() });
  const { fotoUri, evidenUris, diambilAt } = await hasilBaru('ganti', { eviden: 2 });
  await koreksiOlehPetugas(titik, 'pertama', {
    items: [testItem('Isolator')],
    fotoBaru: { uri: fotoUri, diambilAt },
    evidenUrls: hasilServer().fotoEvidenUrls.map((alamat) => phone.server.url + alamat),
    evidenBaruUris: evidenUris.slice(1),
  });
  await kirimSampaiDiam();
  expect(await getMutations({ status: REFUSED })).toHaveLength(1);
  await pemimpin('pulihkan');
  await koreksiOlehPetugas(titik, 'kedua');
  expect(await getMutations({ status: REFUSED })).toEqual([]);

  await kirimSampaiDiam();
  expect(hasilServer()).toMatchObject({ catatan: 'kedua', items: [{ kategori: 'Isolator' }] });
  expect(hasilServer().fotoUrl).not.toBe(fotoSemula);
  expect(hasilServer().fotoEvidenUrls).toHaveLength(2);
  expect(diHp().hasil).toMatchObject([{ catatan: 'kedua', items: [{ kategori: 'Isolator' }] }]);
});

const ANGGREK = { penyulang: 'ANGGREK', zona: 'Zona 1', segmen: 'Jl. Merdeka' };

/** The correction form of a point, as it opens with a signal. */
async function bukaKoreksi(hasil: string): Promise<IsianHasil> {
  const sesi = await inspeksiRutinApi.detail(sesiId);
  const { user } = useAuth.getState();
  const sasaran = sasaranKoreksi(
    { sesi, segar: true, lokal: diHp(), online: true, hariIni: todayWita(), user },
    { hasil, denganAlasan: false, antrean: { menunggu: false, ditolak: false, koreksiDitolak: false, foto: [] } },
  );
  if (sasaran.jenis !== 'koreksi') throw new Error(sasaran.jenis);
  const jalur = testLine('ANGGREK|Zona 1|Jl. Merdeka', { ...ANGGREK, penyulangKey: 'ANGGREK' });
  return { ...isianAwal(sasaran), segmen: { jenis: 'jalur', jalur } };
}

const { foto, namaDari, namaPerHash } = fotoBernama();

test.each<[string, (lama: readonly FormPhoto[]) => readonly FormPhoto[] | Promise<readonly FormPhoto[]>, string[]]>([
  ['adds one', async (lama) => [...lama, ...(await foto('baru'))], ['a', 'b', 'baru', 'rekan']],
  ['takes one out', (lama) => lama.filter(({ uri }) => namaPerHash.get(photoHash(uri)!) !== 'a'), ['b', 'rekan']],
  ['takes out all', () => [], ['rekan']],
])('photos that reach a point after its correction was begun stay when that %s', async (_, ubah, akhirnya) => {
  await kirimSampaiDiam();
  ({ id: sesiId } = await mulaiSesi(sesiBaru({ userId, ...WILAYAH, tier: 2, alat: ['PD'] })));
  const titik = randomUUID();
  const alamat = async () => (await foto('a', 'b')).map(({ uri }) => uri);
  await tambahHasil({
    ...(await hasilBaru(titik, { sesiId, zona: 'Zona 1', segmen: 'Jl. Merdeka', kondisi: 'TEMUAN' })),
    pengukuran: [{ alat: 'PD', titikUkur: 'FCO', nilaiDb: 40 }],
    evidenUris: await alamat(),
    fotoUkurUris: { PD: await alamat() },
  });
  await kirimSampaiDiam();

  const isian = await bukaKoreksi(titik);
  const { eviden = [], pd = [] } = isian.photos;
  setSinyal(false);
  await kirimHasil({ ...isian, photos: { ...isian.photos, eviden: await ubah(eviden), pd: await ubah(pd) } }, titik);
  for (const group of ['eviden', 'pd']) {
    const tempat = { resourceType: 'inspeksi_rutin_hasil', resourceId: titik, group, index: 0 } as const;
    await rekanMenambah(await foto('rekan'), tempat);
  }
  setSinyal(true);
  await kirimSampaiDiam();
  const { fotoEvidenUrls, pengukuran } = phone.server.state.hasilInspeksiRutin.get(titik)!;
  expect(namaDari(fotoEvidenUrls).sort()).toEqual(akhirnya);
  expect(namaDari(pengukuran![0]!.fotoUrls).sort()).toEqual(akhirnya);
});

test('photos of an instrument whose measurement a correction takes out don’t go any more', async () => {
  await kirimSampaiDiam();
  ({ id: sesiId } = await mulaiSesi(sesiBaru({ userId, ...WILAYAH, tier: 2, alat: ['THERMOVISION', 'PD'] })));
  await kirimSampaiDiam();
  setSinyal(false);
  const titik = randomUUID();
  const alamat = async (nama: string) => (await foto(nama)).map(({ uri }) => uri);
  const termal = { alat: 'THERMOVISION', titikUkur: 'FCO', suhuTitikC: 30 } as const;
  await tambahHasil({
    ...(await hasilBaru(titik, { sesiId, ...ANGGREK })),
    pengukuran: [termal, { alat: 'PD', titikUkur: 'FCO', nilaiDb: 4 }],
    fotoUkurUris: { THERMOVISION: await alamat('a'), PD: await alamat('b') },
  });
  await koreksiOlehPetugas(titik, 'tanpa PD', { pengukuran: [termal], ambang: AMBANG_BAWAAN });
  setSinyal(true);
  await kirimSampaiDiam();
  const { pengukuran } = phone.server.state.hasilInspeksiRutin.get(titik)!;
  expect(pengukuran!.map(({ alat, fotoUrls }) => [alat, namaDari(fotoUrls)])).toEqual([['THERMOVISION', ['a']]]);
  expect(await getDb().all("SELECT * FROM foto_upload_queue WHERE status <> 'success'")).toEqual([]);
});

const OLEH_PEMIMPIN = {
  segmen: { penyulang: 'ANGGREK', zona: 'Zona 2', segmen: 'Jl. Baru' },
  tiangId: 't2',
  kodeTiang: 'T-2',
  latitude: -0.6,
  longitude: 117.2,
};
const TEMPAT_PEMIMPIN = { zona: 'Zona 2', segmen: 'Jl. Baru', tiangId: 't2', latitude: -0.6, longitude: 117.2 };

/** A point with a finding that the server has, open in its officer's form when the signal goes. */
async function koreksiTanpaSinyal() {
  const titik = randomUUID();
  const temuan = { kondisi: 'TEMUAN', items: [testItem('Tiang')], tiangId: 't1', kodeTiang: 'T-1' } as const;
  await tambahHasil({ ...(await hasilBaru(titik, { sesiId, ...temuan })), ...ANGGREK });
  await kirimSampaiDiam();
  const isian = await bukaKoreksi(titik);
  setSinyal(false);
  return { titik, isian };
}

test.each<[string, (isian: IsianHasil) => Partial<IsianHasil>, object]>([
  [
    'a note',
    () => ({ catatan: 'petugas' }),
    { ...TEMPAT_PEMIMPIN, catatan: 'petugas', items: [{ kategori: 'Isolator' }] },
  ],
  [
    'a finding',
    ({ items }) => ({ items: items.map((item) => ({ ...item, kategori: 'Kawat' })) }),
    { ...TEMPAT_PEMIMPIN, catatan: 'pemimpin', items: [{ kategori: 'Kawat' }] },
  ],
  [
    'a point',
    ({ titik }) => ({ titik: { ...titik, lokasi: { ...titik.lokasi!, latitude: -0.4 } } }),
    { ...ANGGREK, latitude: -0.4, longitude: 117.15, catatan: 'pemimpin', items: [{ kategori: 'Isolator' }] },
  ],
])(
  'who corrects %s that a leader has corrected since is told so, and a retry undoes nothing else',
  async (_, ubah, akhirnya) => {
    const { titik, isian } = await koreksiTanpaSinyal();
    await kirimHasil({ ...isian, ...ubah(isian) }, titik);
    const dariPemimpin = { ...OLEH_PEMIMPIN, kondisi: 'TEMUAN', items: [testItem('Isolator')], catatan: 'pemimpin' };
    await (
      await oleh('eko')
    )('hasil_koreksi', { hasilId: titik, koreksiAt: kini(), ...dariPemimpin }, titik);
    setSinyal(true);
    await kirimSampaiDiam();
    const diServerKini = () => phone.server.state.hasilInspeksiRutin.get(titik);
    expect(diServerKini()).toMatchObject({ ...TEMPAT_PEMIMPIN, items: dariPemimpin.items, catatan: 'pemimpin' });
    const [ditolak] = await getMutations({ status: REFUSED });
    expect(ditolak!.last_error).toMatch(/^Sudah diubah orang lain/);

    await ulangiMutasi(ditolak!.id);
    await kirimSampaiDiam();
    expect(await getMutations({ status: REFUSED })).toEqual([]);
    expect(diServerKini()).toMatchObject(akhirnya);
  },
);

test('who corrects a point twice is told of a leader’s correction also when his own first one has just arrived', async () => {
  const { titik, isian } = await koreksiTanpaSinyal();
  await kirimHasil({ ...isian, catatan: 'petugas' }, titik);
  await kirimHasil({ ...isian, items: isian.items.map((item) => ({ ...item, kategori: 'Kawat' })) }, titik);
  const dariPemimpin = { segmen: ANGGREK, kondisi: 'TEMUAN', items: [testItem('Isolator')], catatan: null };
  await (
    await oleh('eko')
  )('hasil_koreksi', { hasilId: titik, koreksiAt: kini(), ...dariPemimpin }, titik);
  setSinyal(true);
  await kirimSampaiDiam();
  const hasil = phone.server.state.hasilInspeksiRutin.get(titik);
  expect(hasil).toMatchObject({ catatan: 'petugas', items: dariPemimpin.items });
  expect(await getMutations({ status: REFUSED })).toMatchObject([
    { last_error: expect.stringMatching(/^Sudah diubah orang lain/) },
  ]);
});

test('a measurement that a leader has corrected meanwhile stays, and its officer is told so', async () => {
  await kirimSampaiDiam();
  ({ id: sesiId } = await mulaiSesi(sesiBaru({ userId, ...WILAYAH, tier: 2, alat: ['PD'] })));
  const titik = randomUUID();
  await tambahHasil({
    ...(await hasilBaru(titik, { sesiId, ...ANGGREK })),
    pengukuran: [{ alat: 'PD', titikUkur: 'FCO', nilaiDb: 4 }],
    fotoUkurUris: { PD: (await foto('a')).map(({ uri }) => uri) },
  });
  await kirimSampaiDiam();
  const isian = await bukaKoreksi(titik);
  setSinyal(false);
  await kirimHasil({ ...isian, ukur: { ...isian.ukur, nilaiDb: '5' } }, titik);
  const dariPemimpin = { segmen: ANGGREK, catatan: null, pengukuran: [{ alat: 'PD', titikUkur: 'FCO', nilaiDb: 40 }] };
  await (
    await oleh('eko')
  )('hasil_koreksi', { hasilId: titik, koreksiAt: kini(), ...dariPemimpin }, titik);
  setSinyal(true);
  await kirimSampaiDiam();
  const terukur = () => phone.server.state.hasilInspeksiRutin.get(titik)!.pengukuran;
  const [ditolak] = await getMutations({ status: REFUSED });
  expect([terukur(), ditolak?.last_error]).toMatchObject([
    [{ nilaiDb: 40 }],
    expect.stringMatching(/^Sudah diubah orang lain/),
  ]);

  await ulangiMutasi(ditolak!.id);
  await kirimSampaiDiam();
  expect([terukur(), await getMutations({ status: REFUSED })]).toMatchObject([[{ nilaiDb: 5 }], []]);
});

test('who moves a point whose finding was taken up meanwhile is told so, and a retry brings the rest of his correction', async () => {
  const { titik, isian } = await koreksiTanpaSinyal();
  const pindah = { titik: { ...isian.titik, lokasi: { ...isian.titik.lokasi!, latitude: -0.4 } } };
  await kirimHasil({ ...isian, ...pindah, catatan: 'petugas' }, titik);
  for (const satu of phone.server.state.temuan.values()) if (satu.inspeksiHasilId === titik) satu.status = 'DELEGASI';
  setSinyal(true);
  await kirimSampaiDiam();
  const [ditolak] = await getMutations({ status: REFUSED });
  expect(ditolak!.last_error).toMatch(/^Temuan sudah ditindaklanjuti/);

  await ulangiMutasi(ditolak!.id);
  await kirimSampaiDiam();
  expect(await getMutations({ status: REFUSED })).toEqual([]);
  const hasil = phone.server.state.hasilInspeksiRutin.get(titik);
  expect(hasil).toMatchObject({ latitude: -0.5, tiangId: 't1', catatan: 'petugas' });
});

const jenisDiterima = () => phone.server.ledger.applied.map(({ type }) => type.replace('inspeksi_rutin.', ''));

test.each([
  ['', false],
  [', also when the signal goes again right after the refusal', true],
])('a result that waited while its patrol was finished on another phone follows by itself%s', async (_, terputus) => {
  const berhentiMengikuti = ikutiHasilTerlambat();
  const [satu, dua] = [randomUUID(), randomUUID()];
  await catat(satu);
  await kirimSampaiDiam();
  setSinyal(false);
  await catat(dua);
  const hpLain = await oleh('fajar');
  await hpLain('selesai', { selesaiAt: kini() });
  if (terputus) phone.server.fail({ path: '/api/inspeksi-rutin', how: 'drop-before' });
  await until(() => {
    setSinyal(false);
    setSinyal(true);
    return kirimSemua().then(() => diServer()!.hasil.length === 2 && diServer()!.status === 'SELESAI');
  });
  berhentiMengikuti();
  expect(jenisDiterima()).toEqual(['mulai', 'hasil', 'selesai', 'lanjut', 'hasil', 'selesai']);
  expect(diHp()).toMatchObject({ status: 'SELESAI', hasil: [{ id: satu }, { id: dua }] });
});

test('a result that comes too late while its officer is on the next patrol follows once that has ended', async () => {
  const berhentiMengikuti = ikutiHasilTerlambat();
  await kirimSampaiDiam();
  setSinyal(false);
  const titik = randomUUID();
  await catat(titik);
  await (
    await oleh('eko')
  )('selesai', { selesaiAt: kini() });
  await selesaiSesi(sesiId);
  const berikut = await mulaiSesi(sesiBaru({ userId, ...WILAYAH }));
  setSinyal(true);
  await kirimSampaiDiam();
  expect(diServer()!.hasil).toEqual([]);

  await selesaiSesi(berikut.id);
  await until(() => kirimSemua().then(() => diServer()!.hasil.length === 1 && diServer()!.status === 'SELESAI'));
  berhentiMengikuti();
  expect(await getMutations({ status: REFUSED })).toEqual([]);
});

test('a result that was refused while nobody watched follows at the next start', async () => {
  await kirimSampaiDiam();
  setSinyal(false);
  const titik = randomUUID();
  await catat(titik);
  await PEMIMPIN['ends it']!(await oleh('eko'), titik);
  setSinyal(true);
  await kirimSampaiDiam();
  expect(await getMutations({ status: REFUSED })).toHaveLength(1);
  // The phone's patrols are no longer loaded.
  signIn(null);
  phone.signIn('fajar');
  const berhentiMengikuti = ikutiHasilTerlambat();
  await until(() => kirimSemua().then(() => diServer()!.hasil.length === 1 && diServer()!.status === 'SELESAI'));
  berhentiMengikuti();
});

test('a patrol that the server has closed overnight takes a late result, and has ended with that', async () => {
  const berhentiMengikuti = ikutiHasilTerlambat();
  await kirimSampaiDiam();
  setSinyal(false);
  const diambilAt = kini();
  await tambahHasil(await hasilBaru(randomUUID(), { sesiId, zona: 'Zona 1', segmen: 'Jl. Merdeka', diambilAt }));
  diServer()!.status = 'DITUTUP_OTOMATIS';
  setSinyal(true);
  await until(() => kirimSemua().then(() => diServer()!.status === 'SELESAI'));
  berhentiMengikuti();
  expect(diServer()).toMatchObject({ selesaiAt: diambilAt, hasil: [{}] });
});

test('a result that the server refuses for itself doesn’t make its finished patrol run again', async () => {
  const id = randomUUID();
  await tambahHasil({ ...(await hasilBaru(id, { sesiId })), ...ANGGREK, segmen: ' ' });
  await selesaiSesi(sesiId);
  await kirimSampaiDiam();
  await susulkanHasil(id);
  expect(await getMutations({ status: REFUSED })).toHaveLength(1);
  expect(jenisDiterima()).toEqual(['mulai', 'selesai']);
});

test('an edit of a session takes its fields out of the refused ones', async () => {
  await kirimSampaiDiam();
  const pemimpin = await oleh('eko');
  await pemimpin('batal', { batalAt: kini() });
  setSinyal(false);
  await ubahSesi({
    sesiId,
    isi: { catatan: 'pertama', penyulangTujuan: 'ANGGREK', zonaTujuan: null, segmenTujuan: null },
  });
  setSinyal(true);
  await kirimSampaiDiam();
  await pemimpin('pulihkan');
  setSinyal(false);
  await ubahSesi({ sesiId, isi: { catatan: 'kedua' } });
  setSinyal(true);
  await kirimSampaiDiam();
  const [ditolak] = await getMutations({ status: REFUSED });
  await ulangiMutasi(ditolak!.id);
  await kirimSampaiDiam();
  expect(diServer()).toMatchObject({ catatan: 'kedua', penyulangTujuan: 'ANGGREK' });
});

test('a patrol arrives whole once the one has ended that the crew’s other phone began first', async () => {
  const titik = [randomUUID(), randomUUID()];
  setSinyal(false);
  await catat(...titik);
  const lain = randomUUID();
  const hpLain = await oleh('fajar');
  const { payload } = mutasiMulai({ ...diHp(), id: lain });
  await hpLain('mulai', payload as object, lain);
  setSinyal(true);
  await kirimSampaiDiam();
  const cobaUlang = async () => {
    await ulangiMutasi((await getMutations({ status: REFUSED }))[0]!.id);
    await kirimSampaiDiam();
  };
  await cobaUlang();
  expect([diServer(), diHp().hasil.length]).toEqual([undefined, 2]);

  await hpLain('selesai', { inspeksiId: lain, selesaiAt: kini() }, lain);
  await cobaUlang();
  expect(diServer()).toMatchObject({ status: 'AKTIF', hasil: titik.map((id) => ({ id })) });
  expect(await getMutations({ status: REFUSED })).toEqual([]);
});

test('an officer whose last patrol was reopened while he was on the next one ends it, and the next one arrives whole', async () => {
  await catat(randomUUID());
  await selesaiSesi(sesiId);
  await kirimSampaiDiam();
  setSinyal(false);
  const baru = await mulaiSesi(sesiBaru({ userId, ...WILAYAH }));
  const titik = randomUUID();
  await tambahHasil(await hasilBaru(titik, { sesiId: baru.id, zona: 'Zona 1', segmen: 'Jl. Merdeka' }));
  await (
    await oleh('eko')
  )('lanjut', { lanjutAt: kini() });
  setSinyal(true);
  await kirimSampaiDiam();
  const [ditolak] = await getMutations({ status: REFUSED });
  expect(artiPenolakan(ditolak!.last_error!)).toMatch(/^Patroli lain masih berjalan/);

  await ubahStatusSesiLain({ sesiId, aksi: 'selesai', alasan: '', perluAlasan: false });
  await kirimSampaiDiam();
  await ulangiMutasi(ditolak!.id);
  await kirimSampaiDiam();
  expect(diServer()!.status).toBe('SELESAI');
  expect(phone.server.state.inspeksiRutin.get(baru.id)).toMatchObject({ status: 'AKTIF', hasil: [{ id: titik }] });
});

test.each<[string, string, string, string]>([
  ['ends it', 'dari petugas', 'tersimpan', 'dari petugas'],
  ['ends it with a note', 'dari petugas', 'catatan Anda belum tersimpan', 'dari TL'],
  ['ends it with a note', '', 'tersimpan', 'dari TL'],
])(
  'a leader %s while the officer has the sheet open that ends it with "%s": %s',
  async (pemimpin, catatan, kabar, akhirnya) => {
    await kirimSampaiDiam();
    await PEMIMPIN[pemimpin]!(await oleh('eko'), '');
    await gabungDariServer(await tanyaServer(() => inspeksiRutinApi.detail(sesiId)));
    const hasil = await akhiriSesi(sesiId, { catatan, semula: null }).then(() => 'tersimpan', failureMessage);
    expect(hasil).toContain(kabar);
    await kirimSampaiDiam();
    expect([diServer()!.catatan, diHp().catatan]).toEqual([akhirnya, akhirnya]);
  },
);

test.each<[string, () => Promise<unknown>, (pemimpin: Pemimpin) => Promise<void>]>([
  ['finish', () => selesaiSesi(sesiId), (pemimpin) => pemimpin('selesai', { selesaiAt: kini() })],
  ['cancel', () => batalSesi(sesiId, 'salah jalur'), (pemimpin) => pemimpin('batal', { batalAt: kini() })],
])(
  'of two people who %s the same patrol, neither is told that the server has refused him',
  async (_, akhiri, rekan) => {
    await catat(randomUUID());
    await kirimSampaiDiam();
    setSinyal(false);
    await akhiri();
    await rekan(await oleh('eko'));
    setSinyal(true);
    await kirimSampaiDiam();
    expect(await getMutations({ status: REFUSED })).toEqual([]);
    expect(diServer()!.status).toBe(diHp().status);
  },
);

test('an officer who goes on with a patrol that a leader has reopened isn’t told that the server has refused him', async () => {
  await selesaiSesi(sesiId);
  await kirimSampaiDiam();
  setSinyal(false);
  await lanjutkanSesi({ userId, lokal: diHp(), server: null });
  const titik = randomUUID();
  await catat(titik);
  await (
    await oleh('eko')
  )('lanjut', { lanjutAt: kini() });
  setSinyal(true);
  await kirimSampaiDiam();
  expect(await getMutations({ status: REFUSED })).toEqual([]);
  expect([diServer()!.status, diServer()!.hasil]).toMatchObject(['AKTIF', [{ id: titik }]]);
});

test('a leader who restores a patrol that a colleague has restored isn’t told that the server has refused him', async () => {
  await catat(randomUUID());
  await batalSesi(sesiId, 'salah jalur');
  await kirimSampaiDiam();
  phone.signIn('eko');
  setSinyal(false);
  await pulihkanSesi(sesiId);
  diServer()!.status = 'SELESAI';
  setSinyal(true);
  await kirimSampaiDiam();
  expect(await getMutations({ status: REFUSED })).toEqual([]);
});

test('an empty patrol that the officer has deleted on the other phone can be deleted on this one too', async () => {
  await kirimSampaiDiam();
  phone.server.state.inspeksiRutin.delete(sesiId);
  setSinyal(false);
  await hapusSesi(sesiId);
  setSinyal(true);
  await kirimSampaiDiam();
  expect(await getMutations({ status: REFUSED })).toEqual([]);
});

test('a point that the officer has deleted on the other phone can be deleted on this one too', async () => {
  const titik = randomUUID();
  await catat(titik);
  await kirimSampaiDiam();
  setSinyal(false);
  await hapusHasil(titik);
  diServer()!.hasil = [];
  phone.server.state.hasilInspeksiRutin.delete(titik);
  setSinyal(true);
  await kirimSampaiDiam();
  expect(await getMutations({ status: REFUSED })).toEqual([]);
});

test('an old refused finish ends nothing when the officer has gone on since', async () => {
  await kirimSampaiDiam();
  setSinyal(false);
  await selesaiSesi(sesiId, 'dari petugas');
  await (
    await oleh('eko')
  )('selesai', { selesaiAt: kini() });
  setSinyal(true);
  await kirimSampaiDiam();
  const [ditolak] = await getMutations({ status: REFUSED });
  await lanjutkanSesi({ userId, lokal: diHp(), server: null });
  await kirimSampaiDiam();
  await lupakan();
  // Without an answer, too.
  setSinyal(false);
  await ulangiMutasi(ditolak!.id);
  setSinyal(true);
  await kirimSampaiDiam();
  expect(diServer()!.status).toBe('AKTIF');
  await ulangiMutasi(ditolak!.id);
  await kirimSampaiDiam();
  expect([diServer()!.status, await getMutations({ status: REFUSED })]).toEqual(['AKTIF', []]);
});

test('a late result that is retried without a signal doesn’t let its patrol run on at the server', async () => {
  await selesaiSesi(sesiId);
  await kirimSampaiDiam();
  const hpLain = await oleh('fajar');
  const lain = randomUUID();
  await hpLain('mulai', mutasiMulai({ ...diHp(), id: lain }).payload as object, lain);
  setSinyal(false);
  await lanjutkanSesi({ userId, lokal: diHp(), server: null });
  const titik = randomUUID();
  await catat(titik);
  await selesaiSesi(sesiId);
  setSinyal(true);
  await kirimSampaiDiam();
  await hpLain('selesai', { inspeksiId: lain, selesaiAt: kini() }, lain);
  await lupakan();

  const ulangi = async () => ulangiMutasi((await getMutations({ status: REFUSED })).at(-1)!.id);
  setSinyal(false);
  await ulangi();
  setSinyal(true);
  await kirimSampaiDiam();
  expect(diServer()!.status).toBe('SELESAI');
  await ulangi();
  await kirimSampaiDiam();
  expect(diServer()).toMatchObject({ status: 'SELESAI', hasil: [{ id: titik }] });
  expect(await getMutations({ status: REFUSED })).toEqual([]);
});

test('a refused result of a patrol that its officer has cancelled can be sent once a leader has restored that', async () => {
  await kirimSampaiDiam();
  setSinyal(false);
  const titik = randomUUID();
  await catat(titik);
  await batalSesi(sesiId, 'salah jalur');
  const pemimpin = await oleh('eko');
  await pemimpin('selesai', { selesaiAt: kini() });
  setSinyal(true);
  await kirimSampaiDiam();
  await pemimpin('pulihkan');
  const [ditolak] = await getMutations({ status: REFUSED });
  await ulangiMutasi(ditolak!.id);
  await kirimSampaiDiam();
  expect([diServer()!.hasil, await getMutations({ status: REFUSED })]).toMatchObject([[{ id: titik }], []]);
  expect([diServer()!.status, diHp().status]).toEqual(['SELESAI', 'SELESAI']);
});

test('a result that was refused because the phone’s date was ahead can be sent once that is put right', async () => {
  await kirimSampaiDiam();
  const titik = randomUUID();
  await catat(titik);
  const hasil = "type = 'inspeksi_rutin.hasil'";
  await getDb().run(`UPDATE mutation_queue SET client_action_at = client_action_at + ? WHERE ${hasil}`, [4 * DAY_MS]);
  await kirimSampaiDiam();
  const [ditolak] = await getMutations({ status: REFUSED });
  await ulangiMutasi(ditolak!.id);
  await kirimSampaiDiam();
  expect([diServer()!.hasil, await getMutations({ status: REFUSED })]).toMatchObject([[{ id: titik }], []]);
});

test('a refused result of a late entry arrives with a retry, in a late entry of its own', async () => {
  const tempat = { zona: 'Zona 1', segmen: 'Jl. Merdeka' };
  const [diterima, ditolak] = [randomUUID(), randomUUID()];
  const hasil = [await hasilBaru(diterima, tempat), await hasilBaru(ditolak, tempat)];
  const { hasilInspeksiRutin, inspeksiRutin } = phone.server.state;
  const tolak = () => hasilInspeksiRutin.set(ditolak, {} as HasilRutin);
  tolak();
  const tanggalInspeksi = tambahHari(todayWita(), -3);
  const { id } = await catatSusulan({ ...sesiBaru({ userId, ...WILAYAH }), tanggalInspeksi, catatan: 'lupa', hasil });
  const kirimLagi = async () => {
    await kirimSampaiDiam();
    const [row] = await getMutations({ status: REFUSED });
    if (row) await ulangiMutasi(row.id);
    await kirimSampaiDiam();
  };
  // Once more in vain.
  await kirimLagi();
  hasilInspeksiRutin.delete(ditolak);
  await kirimLagi();

  expect(await getMutations({ status: [...REFUSED, ...UNSETTLED] })).toEqual([]);
  const susulan = [...inspeksiRutin.values()].filter(({ sumber }) => sumber === 'WEB');
  const isi = (
    semua: readonly { id: string; hasil: readonly { id: string }[]; status: string; catatan: string | null }[],
  ) => semua.map((satu) => [satu.hasil.map((titik) => titik.id), satu.status, satu.catatan]);
  expect(isi(susulan)).toEqual([
    [[diterima], 'DITUTUP_OTOMATIS', 'lupa'],
    [[ditolak], 'DITUTUP_OTOMATIS', 'lupa'],
  ]);
  expect(susulan[0]!.id).toBe(id);
  expect(isi(getState().riwayat)).toEqual(isi(susulan).reverse());
});

test('a result that was removed while it might have arrived doesn’t stay behind when it is then refused', async () => {
  await kirimSampaiDiam();
  await lupakan();
  setSinyal(false);
  const titik = randomUUID();
  await catat(titik);
  await getDb().run("UPDATE mutation_queue SET error_category = 'transient'");
  await hapusHasil(titik);
  await PEMIMPIN['ends it']!(await oleh('eko'), titik);
  setSinyal(true);
  await kirimSampaiDiam();
  const [ditolak] = await getMutations({ status: REFUSED });
  await ulangiMutasi(ditolak!.id);
  await kirimSampaiDiam();
  expect([await getMutations({ status: REFUSED }), diServer()!.hasil, diServer()!.status]).toEqual([[], [], 'AKTIF']);
});

test('a point whose deletion the server has refused is in the running patrol again, until the deletion is retried', async () => {
  const [titik, lain] = [randomUUID(), randomUUID()];
  await catat(titik, lain);
  await kirimSampaiDiam();
  await lupakan();
  setSinyal(false);
  await hapusHasil(titik);
  const pemimpin = await oleh('eko');
  await pemimpin('batal', { batalAt: kini() });
  setSinyal(true);
  await kirimSampaiDiam();
  diServer()!.status = 'AKTIF';
  const gabung = async () => gabungDariServer(await tanyaServer(() => inspeksiRutinApi.detail(sesiId)));
  const daftar = () => diHp().hasil.map(({ id }) => id);
  await gabung();
  expect(daftar()).toEqual([titik, lain]);

  const [ditolak] = await getMutations({ status: REFUSED });
  await ulangiMutasi(ditolak!.id);
  expect(daftar()).toEqual([lain]);
  await kirimSampaiDiam();
  await gabung();
  expect([daftar(), diServer()!.hasil.map(({ id }) => id)]).toEqual([[lain], [lain]]);
});
