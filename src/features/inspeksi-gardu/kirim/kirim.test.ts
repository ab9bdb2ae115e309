import { AMBANG_BAWAAN } from '@/features/inspeksi-rutin/aturan/ukur';
import { ulangiMutasi } from '@/features/sync-status/perbaikan/antrean';
import { databaseFaults } from '@/platform/database/index.node';
import { useAuth } from '@/shared/auth/store';
import { getDb } from '@/shared/db/sqlite';
import { changePhotos } from '@/shared/form/photos';
import { getPendingFotoForLaporan, hitungFotoMasihDikirim } from '@/shared/foto-queue/queue/hitung';
import { tickSekali as kirimFoto } from '@/shared/foto-queue/worker/worker';
import { mutasiDariBaris } from '@/shared/laporan/antrean-rekaman';
import { bacaTerbaru } from '@/shared/laporan/baca-terbaru';
import { salinanTuntas } from '@/shared/laporan/jaga-salinan';
import { KOMPONEN_GARDU, type KomponenGardu } from '@/shared/master/komponen';
import { onRecordChanged } from '@/shared/mutation-queue/acara';
import { getMutations } from '@/shared/mutation-queue/queue/baca';
import { tickSekali as kirimPerubahan } from '@/shared/mutation-queue/worker/worker';
import { bacaSalinan } from '@/shared/offline/offline-cache';
import { listKind, writeCache } from '@/shared/offline/write-cache';
import { fotoBernama, kirimSemua, setSinyal } from '@/testing/laporan';
import { emptyPhone } from '@/testing/phone';
import { withStandIn } from '@/testing/stand-in';
import { until } from '@/testing/until';

import type { Gardu } from '../../../../server/features/gardu/gardu';
import { BACAAN_INSPEKSI_GARDU, inspeksiGarduApi } from '../api';
import { pilahFotoAntre, terapkanAntrean } from '../aturan/antrean';
import type { DraftKomponen } from '../aturan/daftar-periksa';
import { jagaSalinanInspeksi } from '../data/salinan';
import { isianBaru, isianKoreksi, ringkasGardu, ubahKomponen, type IsianInspeksi } from '../form/isian';
import { alasanBelum } from '../form/periksa';
import { grupFotoAlat, grupFotoKomponen } from '../komponen';
import { bacaBarisLaporan, bacaDetailLaporan, RESOURCE_LAPORAN_GARDU, type Tier } from '../rekaman';
import { fotoKomponen, keadaanDetail } from '../rincian';
import { batalLaporanGarduHp, simpanInspeksi } from './simpan';

const HARI = '2025-04-10';
const ID = '01961d2e-0000-7000-8000-000000000001';
const GARDU = {
  id: 'g1',
  kodeGardu: 'LWK0001',
  up3: 'Lawaro',
  ulp: 'Lawaro Kota',
  penyulang: 'Anggrek',
  zona: 'Zona 1',
  alamat: null,
  latitude: -0.875,
  longitude: 122.75,
} as Gardu;
const standIn = withStandIn();
const { foto, namaDari } = fotoBernama();
let hentikan = () => {};

beforeEach(async () => {
  jest.spyOn(Date, 'now').mockReturnValue(Date.parse(`${HARI}T02:00:00Z`));
  await emptyPhone();
  standIn.signIn('fajar');
  standIn.server.state.gardu.set(GARDU.id, GARDU);
  hentikan = jagaSalinanInspeksi();
});
afterEach(() => {
  hentikan();
  databaseFaults.clear();
  jest.restoreAllMocks();
});

const diServer = () => standIn.server.state.inspeksiGardu.get(ID)!;
const trafo = () => diServer().komponen!.find(({ komponen }) => komponen === 'TRAFO')!;
const temuan = () => [...standIn.server.state.temuan.values()];
const ITEM = { key: 'a', masterTemuanId: null, kategori: 'Trafo', jenis: 'Bocor', prioritas: 'P1', jumlah: '2' };

async function denganFoto(isian: IsianInspeksi, grup: string, ...nama: string[]): Promise<IsianInspeksi> {
  const baru = await foto(...nama);
  return { ...isian, ...changePhotos(grup, (lama) => [...lama, ...baru])(isian) };
}

const dengan = (isian: IsianInspeksi, kode: KomponenGardu, isi: Partial<DraftKomponen>): IsianInspeksi => ({
  ...isian,
  ...ubahKomponen(kode, () => isi)(isian),
});

const ukur = (isian: IsianInspeksi, kode: KomponenGardu, suhuTitik: string) =>
  dengan(isian, kode, { ukur: { ...isian.daftar[kode].ukur, alat: ['THERMOVISION'], suhuTitik } });

async function isianLengkap(tier: Tier): Promise<IsianInspeksi> {
  let isian: IsianInspeksi = { ...isianBaru(tier, HARI), gardu: ringkasGardu(GARDU) };
  for (const kode of KOMPONEN_GARDU) {
    isian = tier === 1 ? dengan(isian, kode, { kondisi: 'BAIK' }) : ukur(isian, kode, '40');
    const grup = tier === 1 ? grupFotoKomponen(kode) : grupFotoAlat('THERMOVISION', kode);
    isian = await denganFoto(isian, grup, kode);
  }
  return isian;
}

/** When the phone last knew its place, before the officer went into the substation's building. */
const TIBA = Date.now() - 1_200_000;

function simpan(isian: IsianInspeksi) {
  expect(alasanBelum(isian, HARI)).toBeNull();
  const lokasi = { latitude: GARDU.latitude!, longitude: GARDU.longitude!, timestamp: TIBA };
  return simpanInspeksi(isian, { asal: { id: ID }, lokasi, petugas: useAuth.getState().user });
}

async function diHp() {
  const antrean = (await getMutations({ resourceType: RESOURCE_LAPORAN_GARDU })).map(mutasiDariBaris);
  const terbaca = await bacaTerbaru(BACAAN_INSPEKSI_GARDU, ID);
  const detail = bacaDetailLaporan(terbaca.data)!;
  const baris = terapkanAntrean(
    terbaca.source === 'pending' ? [] : [{ ...detail.laporan, komponen: null }],
    antrean,
  )[0]!;
  return { detail, baris, keadaan: keadaanDetail(detail, baris, useAuth.getState().user!, HARI) };
}

test('an inspection is stored as its officer’s when somebody else has signed in while its photos were stamped', async () => {
  setSinyal(false);
  const userId = useAuth.getState().user!.id;
  const isian = await isianLengkap(1);
  standIn.signIn('gita');
  await simpanInspeksi(isian, { asal: { id: ID, userId }, lokasi: null, petugas: useAuth.getState().user });
  const [row] = await getMutations({ userId });
  expect([JSON.parse(row!.optimistic_snapshot!), await getMutations()]).toMatchObject([
    { laporan: { createdBy: userId } },
    [],
  ]);
});

test('an inspection without a signal shows at once, and arrives once with five photos and one finding', async () => {
  setSinyal(false);
  const isian = dengan(await isianLengkap(1), 'TRAFO', { kondisi: 'TEMUAN', items: [ITEM] });
  const [pertama, kedua] = await Promise.allSettled([simpan(isian), simpan(isian)]);
  expect([pertama.status, kedua.status].sort()).toEqual(['fulfilled', 'rejected']);

  const { detail, baris, keadaan } = await diHp();
  expect(baris).toMatchObject({ lokal: true, menunggu: 'simpan', kondisi: 'TEMUAN', jumlahTemuan: 1 });
  expect(keadaan).toMatchObject({ pending: true, bisaKoreksi: false, bisaBatal: false });
  const antre = pilahFotoAntre(await getPendingFotoForLaporan(RESOURCE_LAPORAN_GARDU, ID));
  expect(detail.laporan.komponen!.map((hasil) => fotoKomponen(hasil, antre).map((satu) => satu.antre))).toEqual(
    Array(5).fill([true]),
  );

  setSinyal(true);
  await kirimSemua();
  expect(standIn.server.state.inspeksiGardu.size).toBe(1);
  expect(diServer()).toMatchObject({ buktiHadir: 'DI_LOKASI', idLaporan: expect.stringMatching(/^IGD-/) });
  expect(Date.parse(diServer().diambilAt!)).toBe(TIBA);
  expect(namaDari(diServer().komponen!.map(({ fotoUrl }) => fotoUrl))).toEqual([...KOMPONEN_GARDU]);
  expect(temuan()).toMatchObject([
    { komponen: 'TRAFO', items: [{ jenis: 'Bocor', jumlah: 2 }], fotoUrls: [expect.any(String)] },
  ]);
  await until(async () => (await bacaSalinan(RESOURCE_LAPORAN_GARDU, ID)) !== null);
  expect((await diHp()).keadaan).toMatchObject({ pending: false, bisaKoreksi: true, bisaBatal: true });
});

test('the copy of an inspection that was opened while its photos were on their way has them once they have arrived', async () => {
  await simpan(await isianLengkap(1));
  await kirimPerubahan();
  const foto = async () => (await diHp()).detail.laporan.komponen!.filter(({ fotoUrl }) => fotoUrl).length;
  expect(await foto()).toBe(0);
  await kirimFoto();
  await salinanTuntas();
  setSinyal(false);
  expect(await foto()).toBe(KOMPONEN_GARDU.length);
});

test('a full phone keeps nothing of an inspection, which can be saved again', async () => {
  const isian = await isianLengkap(1);
  databaseFaults.add(/INSERT INTO mutation_queue/);
  await expect(simpan(isian)).rejects.toThrow();
  databaseFaults.clear();
  expect(await getMutations()).toEqual([]);
  expect(await getPendingFotoForLaporan(RESOURCE_LAPORAN_GARDU, ID)).toEqual([]);
  await simpan(isian);
});

test('a refused correction can be made again, and its retry undoes neither the new one nor an earlier photo', async () => {
  await simpan(
    dengan(ukur(await isianLengkap(2), 'TRAFO', '62'), 'TRAFO', {
      items: [ITEM],
      ukur: (await isianLengkap(2)).daftar.TRAFO.ukur,
    }),
  );
  await kirimSemua();
  expect(diServer().komponen!.every(({ pengukuran }) => pengukuran!.length === 1)).toBe(true);

  standIn.signIn('eko');
  const buka = async () => ({
    ...isianBaru(2, HARI),
    ...isianKoreksi((await diHp()).detail, useAuth.getState().user!),
    ambang: AMBANG_BAWAAN,
  });
  const koreksi = async (suhu: string, nama: string) => {
    const isian = dengan(ukur(await buka(), 'TRAFO', suhu), 'TRAFO', { items: [ITEM] });
    return denganFoto({ ...isian, alasan: 'salah baca' }, grupFotoAlat('THERMOVISION', 'TRAFO'), nama);
  };
  const pertama = { ...(await koreksi('71', 'pertama')), tanggalInspeksi: '2025-04-09' };
  diServer().status = 'DIBATALKAN';
  await simpan(pertama);
  expect((await diHp()).keadaan).toMatchObject({ menunggu: 'koreksi', bisaKoreksi: false });
  await kirimSemua();
  diServer().status = 'AKTIF';
  expect((await diHp()).keadaan).toMatchObject({
    menunggu: null,
    ditolak: { pesan: 'Laporan ini sudah dibatalkan' },
    bisaKoreksi: true,
  });
  // The photo of the refused correction isn't on its way, and so doesn't hold up the next one.
  expect(await hitungFotoMasihDikirim(RESOURCE_LAPORAN_GARDU, ID, useAuth.getState().user!.id)).toBe(0);

  await simpan(await koreksi('85', 'kedua'));
  expect((await diHp()).keadaan).toMatchObject({ menunggu: 'koreksi', ditolak: { aksi: 'koreksi' } });
  await kirimSemua();
  const trafo = () => {
    const { tingkat, fotoUrls } = diServer().komponen!.find(({ komponen }) => komponen === 'TRAFO')!.pengukuran![0]!;
    return [tingkat, namaDari(fotoUrls)];
  };
  expect(trafo()).toEqual(['KRITIS', ['TRAFO', 'kedua']]);
  expect(temuan()).toMatchObject([{ komponen: 'TRAFO', tingkatUkur: 'KRITIS', status: 'OPEN' }]);

  await ulangiMutasi((await getMutations({ status: 'failed_permanent' }))[0]!.id);
  await kirimSemua();
  expect([diServer().tanggalInspeksi, ...trafo()]).toEqual(['2025-04-09', 'KRITIS', ['TRAFO', 'kedua']]);
});

test('what was corrected shows although the signal goes as soon as the server has accepted it', async () => {
  const gardu = { ...GARDU, id: 'g2', kodeGardu: 'LWK0002', penyulang: 'Melati', latitude: -0.876 };
  standIn.server.state.gardu.set(gardu.id, gardu);
  // The server has lower limits than a phone that has never got them.
  await simpan(ukur(await isianLengkap(2), 'FCO', '57'));
  await kirimSemua();
  await salinanTuntas();
  const baris = async () => (await inspeksiGarduApi.daftar({ tier: 2 })).rows[0]!;
  const salinanBaris = { kind: listKind(RESOURCE_LAPORAN_GARDU), resourceId: ID };
  await writeCache(getDb(), useAuth.getState().user!.id, [{ ...salinanBaris, data: await baris() }], Date.now());
  const terbuka = isianKoreksi((await diHp()).detail, useAuth.getState().user!);
  const isian = { ...isianBaru(2, HARI), ...terbuka, gardu: ringkasGardu(gardu), tanggalInspeksi: '2025-04-09' };
  await simpan({ ...dengan(ukur(isian, 'TRAFO', '90'), 'TRAFO', { items: [ITEM] }), catatan: 'dikoreksi' });

  let sinyalKembali = () => {};
  const berhenti = onRecordChanged(({ where }) => {
    if (where === 'server') sinyalKembali = standIn.server.fail({ path: '/', times: 99, how: 'drop-before' });
  });
  await kirimSemua();
  await salinanTuntas();
  berhenti();
  setSinyal(false);
  const { items, ...tampil } = (await diHp()).detail.laporan;
  const barisTampil = bacaBarisLaporan((await bacaSalinan(salinanBaris.kind, ID))?.data);
  expect(tampil).toMatchObject({ tanggalInspeksi: '2025-04-09', catatan: 'dikoreksi', kodeGardu: 'LWK0002' });
  expect(items.map(({ kategori }) => kategori)).toEqual(['Trafo', 'Thermovision']);
  sinyalKembali();
  setSinyal(true);
  expect((await diHp()).detail.laporan).toMatchObject(tampil);
  expect(await baris()).toMatchObject(barisTampil!);
});

test.each([
  ['takes an open finding along', 'OPEN', 'CANCELLED'],
  ['leaves one that a crew has taken up meanwhile', 'DELEGASI', 'DELEGASI'],
] as const)('a cancellation shows at once, and %s', async (_, status, akhirnya) => {
  await simpan(dengan(await isianLengkap(1), 'FCO', { kondisi: 'TEMUAN', items: [ITEM] }));
  await kirimSemua();
  setSinyal(false);
  await batalLaporanGarduHp(ID, ' salah gardu ', true);
  expect((await diHp()).keadaan).toMatchObject({ dibatalkan: true, menunggu: 'batal', bisaBatal: false });
  temuan()[0]!.status = status;
  setSinyal(true);
  await kirimSemua();
  expect([diServer().status, diServer().alasanBatal, temuan()[0]!.status]).toEqual([
    'DIBATALKAN',
    'salah gardu',
    akhirnya,
  ]);
});

test('a cancellation that was accepted just before the signal went stays, and is read again once that returns', async () => {
  await simpan(await isianLengkap(1));
  await kirimSemua();
  await salinanTuntas();
  standIn.server.fail({ path: `/api/inspeksi-gardu/${ID}`, method: 'GET', how: 'drop-before' });
  await batalLaporanGarduHp(ID, 'salah gardu', false);
  await kirimSemua();
  await salinanTuntas();
  const salinan = async () => bacaDetailLaporan((await bacaSalinan(RESOURCE_LAPORAN_GARDU, ID))?.data)?.laporan;
  expect(await salinan()).toMatchObject({ status: 'DIBATALKAN', alasanBatal: 'salah gardu' });

  diServer().catatan = 'dari rekan';
  setSinyal(false);
  setSinyal(true);
  await salinanTuntas();
  expect(await salinan()).toMatchObject({ status: 'DIBATALKAN', catatan: 'dari rekan' });
});

test.each([
  [true, 'CANCELLED', 0],
  [true, 'OPEN', 1],
  [false, 'OPEN', 0],
] as const)(
  'whoever cancels an inspection (its findings: %j) that a colleague has cancelled, with findings %s, is told of %i refusals',
  async (batalkanTemuan, status, ditolak) => {
    await simpan(dengan(await isianLengkap(1), 'FCO', { kondisi: 'TEMUAN', items: [ITEM] }));
    await kirimSemua();
    diServer().status = 'DIBATALKAN';
    temuan()[0]!.status = status;
    await batalLaporanGarduHp(ID, 'salah gardu', batalkanTemuan);
    await kirimSemua();
    expect(await getMutations({ status: 'failed_permanent' })).toHaveLength(ditolak);
  },
);

test('a corrected date leaves a finding cancelled that somebody has cancelled', async () => {
  await simpan(dengan(await isianLengkap(1), 'FCO', { kondisi: 'TEMUAN', items: [ITEM] }));
  await kirimSemua();
  temuan()[0]!.status = 'CANCELLED';
  const isian = { ...isianBaru(1, HARI), ...isianKoreksi((await diHp()).detail, useAuth.getState().user!) };
  await simpan({ ...isian, tanggalInspeksi: '2025-04-09' });
  await kirimSemua();
  expect(temuan()).toMatchObject([{ status: 'CANCELLED', tanggalTemuan: '2025-04-09' }]);
});

test.each([1, 2] as const)(
  'on tier %s, who corrects one component undoes nothing that a colleague has corrected since',
  async (tier) => {
    await simpan(await isianLengkap(tier));
    await kirimSemua();
    const buka = async () => ({
      ...isianBaru(tier, HARI),
      ...isianKoreksi((await diHp()).detail, useAuth.getState().user!),
      ambang: AMBANG_BAWAAN,
      alasan: 'salah catat',
    });
    const temuanDi = (isian: IsianInspeksi, kode: KomponenGardu, keterangan: string) =>
      dengan(tier === 1 ? isian : ukur(isian, kode, '90'), kode, {
        ...(tier === 1 && { kondisi: 'TEMUAN' }),
        items: [ITEM],
        keterangan,
      });
    setSinyal(false);
    await simpan(temuanDi(await buka(), 'TRAFO', 'petugas'));
    setSinyal(true);
    standIn.signIn('eko');
    await simpan(temuanDi(await buka(), 'FCO', 'pemimpin'));
    await kirimSemua();
    standIn.signIn('fajar');
    await kirimSemua();

    const { komponen, items } = diServer();
    expect(komponen!.flatMap(({ kondisi, keterangan }) => (kondisi === 'TEMUAN' ? keterangan : [])).sort()).toEqual([
      'pemimpin',
      'petugas',
    ]);
    expect(items.filter(({ kategori }) => kategori === 'Trafo').map((item) => item.komponen)).toHaveLength(2);
    expect(items).toHaveLength(tier === 1 ? 2 : 4);
  },
);

test.each<[string, (isian: IsianInspeksi) => IsianInspeksi, (isian: IsianInspeksi) => IsianInspeksi]>([
  [
    'writes a remark',
    (isian) => dengan(isian, 'TRAFO', { keterangan: 'Berdengung' }),
    (isian) => ukur(isian, 'TRAFO', '41'),
  ],
  [
    'corrects a temperature',
    (isian) => ukur(isian, 'TRAFO', '41'),
    (isian) => dengan(isian, 'TRAFO', { keterangan: 'Berdengung' }),
  ],
])('when somebody %s while a form is open, that stays beside what the form changes there', async (_, lain, sendiri) => {
  await simpan(await isianLengkap(2));
  await kirimSemua();
  const buka = async () => ({
    ...isianBaru(2, HARI),
    ...isianKoreksi((await diHp()).detail, useAuth.getState().user!),
    ambang: AMBANG_BAWAAN,
    alasan: 'salah catat',
  });
  const terbuka = await buka();
  await simpan(lain(await buka()));
  await kirimSemua();
  await simpan(sendiri(terbuka));
  await kirimSemua();
  expect(diServer().komponen!.find(({ komponen }) => komponen === 'TRAFO')).toMatchObject({
    keterangan: 'Berdengung',
    pengukuran: [{ suhuTitikC: 41 }],
  });
});

test.each<[string, (isian: IsianInspeksi) => IsianInspeksi, rekan: () => void, string, () => unknown]>([
  [
    'a remark',
    (isian) => dengan(isian, 'TRAFO', { keterangan: 'petugas' }),
    () => (trafo().keterangan = 'pemimpin'),
    'Trafo',
    () => trafo().keterangan,
  ],
  [
    'the note',
    (isian) => ({ ...isian, catatan: 'petugas' }),
    () => (diServer().catatan = 'pemimpin'),
    'catatan',
    () => diServer().catatan,
  ],
])(
  '%s that a colleague has corrected meanwhile stays until the author insists',
  async (_, ubah, rekan, sebutan, kini) => {
    await simpan(await isianLengkap(1));
    await kirimSemua();
    const isian = { ...isianBaru(1, HARI), ...isianKoreksi((await diHp()).detail, useAuth.getState().user!) };
    setSinyal(false);
    await simpan(ubah({ ...isian, alasan: 'salah catat' }));
    rekan();
    setSinyal(true);
    await kirimSemua();
    const [ditolak] = await getMutations({ status: 'failed_permanent' });
    expect([kini(), ditolak?.last_error]).toEqual([
      'pemimpin',
      expect.stringMatching(`^Sudah diubah orang lain.*${sebutan}`),
    ]);
    await ulangiMutasi(ditolak!.id);
    await kirimSemua();
    expect(kini()).toBe('petugas');
  },
);

test('who corrects an inspection twice is told of a colleague’s correction also when his own first one has just arrived', async () => {
  await simpan(await isianLengkap(1));
  await kirimSemua();
  const isian = { ...isianBaru(1, HARI), ...isianKoreksi((await diHp()).detail, useAuth.getState().user!) };
  await simpan({ ...dengan(isian, 'FCO', { keterangan: 'petugas' }), catatan: 'petugas' });
  await kirimSemua();
  trafo().keterangan = 'rekan';
  await simpan(dengan(isian, 'TRAFO', { keterangan: 'petugas' }));
  await kirimSemua();
  expect(trafo().keterangan).toBe('rekan');
  expect(await getMutations({ status: 'failed_permanent' })).toMatchObject([
    { last_error: expect.stringMatching(/^Sudah diubah orang lain.*Trafo/) },
  ]);
});

test('of two corrections of the same remark without a signal, the second one is no clash with the first', async () => {
  await simpan(await isianLengkap(2));
  await kirimSemua();
  setSinyal(false);
  for (const [keterangan, suhu] of Object.entries({ satu: '41', dua: '42' })) {
    const isian = { ...isianBaru(2, HARI), ...isianKoreksi((await diHp()).detail, useAuth.getState().user!) };
    const alasan = { ambang: AMBANG_BAWAAN, alasan: 'salah catat', catatan: keterangan };
    await simpan(ukur(dengan({ ...isian, ...alasan }, 'TRAFO', { keterangan }), 'TRAFO', suhu));
  }
  setSinyal(true);
  for (let kali = 0; kali < 3; kali++) await kirimSemua();
  expect(diServer().catatan).toBe('dua');
  expect(trafo()).toMatchObject({ keterangan: 'dua', pengukuran: [{ suhuTitikC: 42 }] });
});

test('a refused correction of one component can still be sent after another one was corrected', async () => {
  await simpan(await isianLengkap(1));
  await kirimSemua();
  async function koreksi(kode: KomponenGardu): Promise<void> {
    const isian = { ...isianBaru(1, HARI), ...isianKoreksi((await diHp()).detail, useAuth.getState().user!) };
    await simpan(dengan(isian, kode, { keterangan: 'petugas' }));
  }
  await koreksi('FCO');
  diServer().status = 'DIBATALKAN';
  await kirimSemua();
  diServer().status = 'AKTIF';
  await koreksi('TRAFO');
  await kirimSemua();
  const [ditolak] = await getMutations({ status: 'failed_permanent' });
  await ulangiMutasi(ditolak!.id);
  await kirimSemua();
  const dikoreksi = diServer().komponen!.flatMap(({ komponen, keterangan }) => (keterangan ? komponen : []));
  expect(dikoreksi.sort()).toEqual(['FCO', 'TRAFO']);
});

test('of a refused correction, only the components that were corrected again later are left out', async () => {
  // The server takes a component that was missing before only with its photo.
  await simpan(dengan(await isianLengkap(1), 'FCO', { ada: false }));
  await kirimSemua();
  async function koreksi(keterangan: string, ...semua: KomponenGardu[]): Promise<void> {
    let isian: IsianInspeksi = {
      ...isianBaru(1, HARI),
      ...isianKoreksi((await diHp()).detail, useAuth.getState().user!),
    };
    for (const kode of semua) {
      isian = dengan(isian, kode, { ada: true, kondisi: 'BAIK', keterangan });
      if (keterangan === 'pertama') isian = await denganFoto(isian, grupFotoKomponen(kode), `baru ${kode}`);
    }
    await simpan(isian);
  }
  await koreksi('pertama', 'FCO', 'TRAFO');
  diServer().status = 'DIBATALKAN';
  await kirimSemua();
  diServer().status = 'AKTIF';
  await koreksi('kedua', 'TRAFO');
  await kirimSemua();
  const [ditolak] = await getMutations({ status: 'failed_permanent' });
  await ulangiMutasi(ditolak!.id);
  await kirimSemua();
  const dikoreksi = diServer().komponen!.filter(({ keterangan }) => keterangan);
  expect(dikoreksi.map(({ komponen, keterangan }) => `${keterangan} ${komponen}`).sort()).toEqual([
    'kedua TRAFO',
    'pertama FCO',
  ]);
  expect(namaDari(dikoreksi.map(({ fotoUrl }) => fotoUrl)).sort()).toEqual(['TRAFO', 'baru FCO']);
});
