import { randomUUID } from 'node:crypto';

import { QueryClient } from '@tanstack/react-query';

import { ulangiMutasi } from '@/features/sync-status/perbaikan/antrean';
import { useAuth } from '@/shared/auth/store';
import { getDb, resetDbConnection } from '@/shared/db/sqlite';
import { photosAt } from '@/shared/form/photos';
import { ikutiPenghapusan } from '@/shared/mutation-queue/catatan-fitur';
import { getMutations } from '@/shared/mutation-queue/queue/baca';
import { GIVEN_UP, UNSETTLED } from '@/shared/mutation-queue/row';
import { tambahHari } from '@/shared/util/hari-teks';
import { todayWita } from '@/shared/util/wita';
import { hasilBaru, sesiBaru, testItem } from '@/testing/inspeksi-rutin';
import { testLine } from '@/testing/jtm';
import { fotoBernama, kirimSemua, setSinyal } from '@/testing/laporan';
import { emptyPhone } from '@/testing/phone';
import { signIn } from '@/testing/sign-in';
import { withStandIn } from '@/testing/stand-in';

import type { HasilRutin } from '../../../../server/features/inspeksi-rutin/sesi';
import { cariSesi } from '../aturan/sesi';
import { useSesiInspeksi } from '../data/sesi';
import { isianAwal, lengkapiItems, type IsianHasil } from '../form/isian';
import { kirimHasil } from '../form/kirim';
import { muatSasaran } from '../form/use-sasaran';
import { catatanInspeksi } from './hapus-manual';
import { hapusHasil, tambahHasil } from './hasil';
import { mulaiSesi } from './sesi';
import { catatSusulan } from './susulan';

const standIn = withStandIn();
const { foto, namaDari } = fotoBernama();
const ANGGREK = { penyulang: 'ANGGREK', zona: 'Zona 1', segmen: 'Jl. Merdeka' };
let sesiId: string;
let titik: string;

beforeEach(async () => {
  await emptyPhone();
  const { id: userId } = standIn.signIn('fajar');
  ({ id: sesiId } = await mulaiSesi(sesiBaru({ userId, up3: 'Lawaro', ulp: 'Lawaro Kota' })));
  await kirimSampaiDiam();
  titik = randomUUID();
  const temuan = { kondisi: 'TEMUAN', items: [testItem('Tiang')], catatan: 'semula' } as const;
  const evidenUris = (await foto('a')).map(({ uri }) => uri);
  setSinyal(false);
  await tambahHasil({ ...(await hasilBaru(titik, { sesiId, ...temuan, ...ANGGREK })), evidenUris });
});
afterEach(() => signIn(null));
afterAll(resetDbConnection);

async function kirimSampaiDiam(): Promise<void> {
  setSinyal(true);
  for (let kali = 0; kali < 20 && (await getMutations({ status: UNSETTLED })).length > 0; kali++) await kirimSemua();
  await kirimSemua();
  await kirimSemua();
}

/** The correction form of the point, as its screen opens it. */
async function buka(): Promise<IsianHasil> {
  const param = { jenis: 'koreksi', tier: '1', sesi: sesiId, hasil: titik, denganAlasan: false } as const;
  const sasaran = await muatSasaran(new QueryClient(), param);
  if (sasaran.jenis !== 'koreksi') throw new Error(JSON.stringify(sasaran));
  const jalur = testLine('ANGGREK|Zona 1|Jl. Merdeka', { ...ANGGREK, penyulangKey: 'ANGGREK' });
  return { ...isianAwal(sasaran), segmen: { jenis: 'jalur', jalur } };
}

async function denganEviden(isian: IsianHasil, nama: string): Promise<IsianHasil> {
  const { sasaran, photos } = isian;
  if (sasaran.jenis !== 'koreksi' || sasaran.eviden.terkunci) return isian;
  return { ...isian, photos: { ...photos, eviden: [...photosAt(isian, 'eviden'), ...(await foto(nama))] } };
}

const diam = () => Promise.resolve();
const ditolak = () =>
  getDb().run(
    "UPDATE mutation_queue SET status = 'failed_permanent', error_category = 'validation' WHERE resource_id = ? AND status = 'pending'",
    [titik],
  );

test.each<[string, () => Promise<unknown>, () => Promise<unknown>, string[]]>([
  ['waits', diam, diam, ['a']],
  ['was refused', ditolak, diam, ['a', 'b', 'c']],
  ['has arrived', kirimSampaiDiam, diam, ['a', 'b', 'c']],
  ['has arrived, after a refusal of the first save', kirimSampaiDiam, ditolak, ['a', 'b', 'c']],
])(
  'of two open corrections of a point, the second save undoes nothing of the first: one that %s',
  async (_, jadi, sementaraItu, eviden) => {
    await jadi();
    const [pertama, kedua] = [await buka(), await buka()];
    setSinyal(false);
    await kirimHasil({ ...(await denganEviden(pertama, 'b')), catatan: 'baru' }, titik);
    await sementaraItu();
    const lokasi = { ...kedua.titik.lokasi!, latitude: -0.4 };
    await kirimHasil({ ...(await denganEviden(kedua, 'c')), titik: { ...kedua.titik, lokasi } }, titik);

    const akhirnya = { catatan: 'baru', latitude: -0.4, items: [{ kategori: 'Tiang' }] };
    expect(cariSesi(useSesiInspeksi.getState(), sesiId)!.hasil).toMatchObject([akhirnya]);
    await kirimSampaiDiam();
    const hasil = standIn.server.state.hasilInspeksiRutin.get(titik)!;
    expect(hasil).toMatchObject(akhirnya);
    expect(namaDari(hasil.fotoEvidenUrls).sort()).toEqual(eviden);
  },
);

test.each([
  ['waits', diam],
  ['has arrived', kirimSampaiDiam],
])('who corrects a point that %s and that he has just deleted is told that nothing was saved', async (_, jadi) => {
  titik = randomUUID();
  await tambahHasil(await hasilBaru(titik, { sesiId, ...ANGGREK }));
  await jadi();
  const isian = await buka();
  setSinyal(false);
  await hapusHasil(titik);
  const antrean = await getMutations();
  await expect(kirimHasil({ ...isian, catatan: 'baru' }, titik)).rejects.toThrow('sudah dihapus');
  expect(await getMutations()).toEqual(antrean);
});

const hasilServer = () => standIn.server.state.hasilInspeksiRutin.get(titik)!;

test('a point that a leader has added on the same phone can be corrected by the patrol’s officer', async () => {
  await kirimSampaiDiam();
  standIn.signIn('eko');
  titik = randomUUID();
  const sesiLain = { tier: 1, urutan: 1, alasan: 'Terlewat' } as const;
  await tambahHasil({ ...(await hasilBaru(titik, { sesiId, ...ANGGREK })), sesiLain });
  await kirimSampaiDiam();
  standIn.signIn('fajar');
  await kirimHasil({ ...(await buka()), catatan: 'baru' }, titik);
  await kirimSampaiDiam();
  expect(hasilServer()).toMatchObject({ catatan: 'baru' });
});

test('a correction leaves what a colleague has corrected since the last one, on the phone too', async () => {
  await kirimSampaiDiam();
  await kirimHasil({ ...(await buka()), catatan: 'pertama' }, titik);
  await kirimSampaiDiam();
  const rekan = { items: [{ ...hasilServer().items[0]!, kategori: 'Isolator' }] };
  Object.assign(hasilServer(), rekan);
  const isian = await buka();
  setSinyal(false);
  await kirimHasil({ ...isian, catatan: 'kedua' }, titik);
  const akhirnya = { catatan: 'kedua', items: [{ kategori: 'Isolator' }] };
  expect(cariSesi(useSesiInspeksi.getState(), sesiId)!.hasil).toMatchObject([akhirnya]);
  await kirimSampaiDiam();
  expect(hasilServer()).toMatchObject(akhirnya);
});

test('what the master data completes in the defects of a waiting point goes with the correction of its note', async () => {
  const isian = await buka();
  const lengkap = isian.items.map((item) => ({ ...item, masterTemuanId: 'm1', prioritas: 'P2' }));
  await kirimHasil({ ...isian, ...lengkapiItems(lengkap)(isian), catatan: 'baru' }, titik);
  await kirimSampaiDiam();
  expect(hasilServer()).toMatchObject({ catatan: 'baru', items: [{ masterTemuanId: 'm1', prioritas: 'P2' }] });
});

test('evidence of a leader’s refused correction on the same phone doesn’t go with that of the patrol’s officer', async () => {
  await kirimSampaiDiam();
  standIn.signIn('eko');
  // The server takes none without a reason.
  await kirimHasil(await denganEviden(await buka(), 'b'), titik);
  await kirimSampaiDiam();
  standIn.signIn('fajar');
  await kirimHasil(await denganEviden(await buka(), 'c'), titik);
  await kirimSampaiDiam();
  expect(namaDari(hasilServer().fotoEvidenUrls)).toEqual(['a', 'c']);
});

test('a late result that a retry has given a late entry of its own can still be corrected in its open form', async () => {
  const berhenti = ikutiPenghapusan(catatanInspeksi);
  const hasil = [await hasilBaru(randomUUID(), ANGGREK), await hasilBaru(titik, ANGGREK)];
  titik = hasil[1]!.id = randomUUID();
  const diServer = standIn.server.state.hasilInspeksiRutin;
  diServer.set(titik, {} as HasilRutin);
  const { id: userId } = useAuth.getState().user!;
  const sesi = { ...sesiBaru({ userId, up3: 'Lawaro', ulp: 'Lawaro Kota' }), catatan: null, hasil };
  ({ id: sesiId } = await catatSusulan({ ...sesi, tanggalInspeksi: tambahHari(todayWita(), -3) }));
  await kirimSampaiDiam();
  const isian = await buka();
  diServer.delete(titik);
  await ulangiMutasi((await getMutations({ status: GIVEN_UP }))[0]!.id);
  await kirimSampaiDiam();
  await kirimHasil({ ...isian, catatan: 'baru' }, titik);
  await kirimSampaiDiam();
  expect(hasilServer()).toMatchObject({ catatan: 'baru' });
  berhenti();
});
