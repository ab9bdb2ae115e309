import { hapusMutasi, ulangiMutasi } from '@/features/sync-status/perbaikan/antrean';
import { useAuth } from '@/shared/auth/store';
import { getDb } from '@/shared/db/sqlite';
import { changePhotos, photosAt } from '@/shared/form/photos';
import { getPendingFotoForLaporan } from '@/shared/foto-queue/queue/hitung';
import { resumeAllForNetworkRecovery } from '@/shared/foto-queue/queue/ulang';
import { mutasiDariBaris } from '@/shared/laporan/antrean-rekaman';
import { jagaCatatan, jagaSalinan, salinanTuntas, susulkanYangDiterima } from '@/shared/laporan/jaga-salinan';
import { getMutations } from '@/shared/mutation-queue/queue/baca';
import { purgeAccepted } from '@/shared/mutation-queue/queue/perawatan';
import { setSusulan, startMutationWorker, tickSekali } from '@/shared/mutation-queue/worker/worker';
import { readCachedList } from '@/shared/offline/list-cache';
import { bacaSalinan, removeCached } from '@/shared/offline/offline-cache';
import { listKind, writeCache } from '@/shared/offline/write-cache';
import { DAY_MS, HOUR_MS, MINUTE_MS } from '@/shared/util/durasi';
import { fotoBernama, kirimSemua, rekanMenambah, setSinyal } from '@/testing/laporan';
import { emptyPhone } from '@/testing/phone';
import { withStandIn } from '@/testing/stand-in';

import { KATEGORI } from '../../../server/features/gangguan/gangguan';
import { gangguanApi } from './api';
import { pilahFotoAntre, terapkanAntrean } from './aturan/antrean';
import { RESOURCE_GANGGUAN, type GrupFotoGangguan } from './aturan/dasar';
import { bedaPerubahan } from './aturan/isian';
import { catatGangguan, salinGangguan } from './data/salinan';
import {
  bisaDihapus,
  fotoPenentu,
  isianBaru,
  isianDari,
  isiDari,
  muatanGrup,
  periksaIsian,
  titikGangguan,
  type IsianGangguan,
} from './form/isian';
import { muatIsian } from './form/use-muat';
import { batalGangguan, simpanGangguan } from './kirim';
import { bacaBarisServer } from './rekaman';

const KINI = Date.parse('2026-01-05T02:00:42Z');
const ID = '01961d2e-0000-7000-8000-000000000001';
const standIn = withStandIn();
const { foto, namaDari } = fotoBernama();

beforeEach(async () => {
  jest.spyOn(Date, 'now').mockReturnValue(KINI);
  await emptyPhone();
  standIn.signIn('eko');
});
afterEach(() => jest.restoreAllMocks());

const ISI = {
  up3: 'Lawaro',
  ulp: 'Lawaro Kota',
  penyulang: 'Anggrek',
  kategoriId: KATEGORI[0]!.id,
  indikasi: ['OCR IS'],
  arus: { R: '12,5', S: '1', T: '1', N: '0' },
};
const diServer = () => standIn.server.state.gangguan.get(ID)!;

async function denganFoto(isian: IsianGangguan, grup: GrupFotoGangguan, ...nama: string[]): Promise<IsianGangguan> {
  const baru = await foto(...nama);
  return { ...isian, ...changePhotos(grup, (lama) => [...lama, ...baru])(isian) };
}

async function muat(): Promise<IsianGangguan> {
  const isian = await muatIsian(ID);
  if (typeof isian === 'string' || !('tanggal' in isian)) throw new Error(JSON.stringify(isian));
  return isian;
}

async function catat(): Promise<void> {
  let isian = await denganFoto({ ...isianBaru(KINI), ...ISI }, 'eviden', 'pohon', 'kawat');
  isian = await denganFoto(isian, 'tindak_lanjut', 'pangkas');
  expect(periksaIsian(isian, KATEGORI)).toBeNull();
  await simpanGangguan(isian, { id: ID });
}

const jalur = (url: string) => new URL(url).pathname;

const tanpaFoto = (isian: IsianGangguan, ke: number): IsianGangguan => ({
  ...isian,
  ...changePhotos('eviden', (lama) => lama.filter((_, urutan) => urutan !== ke))(isian),
});

test('an outage is stored as its officer’s when somebody else has signed in while its photos were stamped', async () => {
  setSinyal(false);
  const userId = useAuth.getState().user!.id;
  const simpanSetelahBerganti = async (isian: IsianGangguan) => {
    standIn.signIn('joko');
    await simpanGangguan(isian, { id: ID, userId });
  };
  await simpanSetelahBerganti(await denganFoto({ ...isianBaru(KINI), ...ISI }, 'eviden', 'pohon'));
  standIn.signIn('eko');
  await simpanSetelahBerganti({ ...(await muat()), deskripsi: 'Dahan' });
  expect([(await getMutations({ userId })).length, await getMutations()]).toEqual([2, []]);
});

test('an outage recorded and changed without a signal shows at once, and arrives once with all its photos', async () => {
  setSinyal(false);
  await catat();
  await expect(catat()).rejects.toThrow();

  const isian = await muat();
  expect(isian).toMatchObject({
    tanggal: '2026-01-05',
    jam: '10:00',
    dimuat: { indeks: { eviden: 2, tindak_lanjut: 1 } },
  });
  expect(photosAt(isian, 'eviden').map((satu) => bisaDihapus(isian, 'eviden', satu))).toEqual([false, false]);
  expect(muatanGrup(isian, 'eviden')).toBe(51);
  expect(await simpanGangguan(isian, { id: ID })).toBe(false);
  const diubah = await denganFoto({ ...isian, arus: { ...isian.arus, R: '700' } }, 'eviden', 'tiang');
  expect(await simpanGangguan(diubah, { id: ID })).toBe(true);

  const antrean = (await getMutations({ resourceType: RESOURCE_GANGGUAN })).map(mutasiDariBaris);
  const [baris] = terapkanAntrean([], antrean, KATEGORI, useAuth.getState().user!);
  expect(baris).toMatchObject({
    lokal: true,
    arusR: 700,
    kategoriNama: 'Pohon',
    kirim: { keadaan: 'antre', aksi: 'ubah' },
  });
  const menunggu = pilahFotoAntre(await getPendingFotoForLaporan(RESOURCE_GANGGUAN, ID));
  expect([menunggu.eviden.length, menunggu.tindak_lanjut.length]).toEqual([3, 1]);

  setSinyal(true);
  await kirimSemua();
  await kirimSemua();
  expect(standIn.server.state.gangguan.size).toBe(1);
  expect(diServer()).toMatchObject({ arusR: 700, createdByName: 'Eko Prasetyo', evidenPertamaAt: expect.any(String) });
  expect(namaDari(diServer().fotoEvidenUrls)).toEqual(['pohon', 'kawat', 'tiang']);
  expect(namaDari(diServer().fotoTindakLanjutUrls)).toEqual(['pangkas']);
});

test.each([
  ['with', true],
  ['without', false],
])('a photo that arrived without an answer is in the form once, %s a signal', async (_, sinyal) => {
  await simpanGangguan(await denganFoto({ ...isianBaru(KINI), ...ISI }, 'eviden', 'a'), { id: ID });
  standIn.server.fail({ path: '/api/photos/upload', how: 'drop-after' });
  await kirimSemua();
  await muat();
  setSinyal(sinyal);
  expect(photosAt(await muat(), 'eviden')).toHaveLength(1);
});

test.each([
  ['from the server', () => jagaSalinan(RESOURCE_GANGGUAN, salinGangguan), 1],
  ['from the outbox, while the server is asked', () => jagaCatatan(RESOURCE_GANGGUAN, catatGangguan), 0],
])('an outage that arrives while no screen shows it is kept for later: %s', async (_dari, jaga, banyakFoto) => {
  const berhenti = jaga();
  await simpanGangguan(await denganFoto({ ...isianBaru(KINI), ...ISI }, 'eviden', 'a'), { id: ID });
  await kirimSemua();
  await salinanTuntas();
  berhenti();

  setSinyal(false);
  jest.spyOn(Date, 'now').mockReturnValue(KINI + 10 * MINUTE_MS);
  await purgeAccepted();
  const [diDaftar] = await readCachedList(RESOURCE_GANGGUAN, useAuth.getState().user!.id);
  expect(bacaBarisServer(JSON.parse(diDaftar!.data))).toMatchObject({ id: ID, penyulang: 'Anggrek', arusR: 12.5 });
  const { dimuat } = (await muatIsian(ID)) as IsianGangguan;
  expect(dimuat!.baris).toMatchObject({ penyulang: 'Anggrek', kategoriId: ISI.kategoriId });
  expect(dimuat!.baris.fotoEvidenUrls).toHaveLength(banyakFoto);
});

test('an outage that was accepted just before the app was closed is still there when it starts without a signal', async () => {
  await simpanGangguan({ ...isianBaru(KINI), ...ISI }, { id: ID });
  await kirimSemua();

  setSinyal(false);
  jest.spyOn(Date, 'now').mockReturnValue(KINI + 10 * MINUTE_MS);
  setSusulan(susulkanYangDiterima);
  const jaga = jagaCatatan(RESOURCE_GANGGUAN, catatGangguan);
  const berhenti = [jaga, startMutationWorker()];
  await tickSekali();
  await purgeAccepted();
  berhenti.forEach((satu) => satu());
  expect(await muat()).toMatchObject({ penyulang: 'Anggrek' });
});

test('an outage that was accepted just before the signal went has its number as soon as that returns', async () => {
  const disalin = jest.fn(salinGangguan).mockImplementationOnce((id) => {
    setSinyal(false);
    return salinGangguan(id);
  });
  const berhenti = jagaSalinan(RESOURCE_GANGGUAN, disalin);
  const nomor = async () => bacaBarisServer((await bacaSalinan(RESOURCE_GANGGUAN, ID))?.data)?.idLaporan;
  await simpanGangguan({ ...isianBaru(KINI), ...ISI }, { id: ID });
  await kirimSemua();
  await salinanTuntas();
  expect(await nomor()).toBeUndefined();
  setSinyal(true);
  await salinanTuntas();
  berhenti();
  expect(await nomor()).toBe(diServer().idLaporan);
});

test('a change that is accepted after the clock was set back shows without a signal too', async () => {
  await catat();
  await kirimSemua();
  const isian = await muat();
  jest.spyOn(Date, 'now').mockReturnValue(KINI - MINUTE_MS);
  const berhenti = jagaCatatan(RESOURCE_GANGGUAN, catatGangguan);
  await simpanGangguan({ ...isian, deskripsi: 'Dahan' }, { id: ID });
  await kirimSemua();
  await salinanTuntas();
  berhenti();
  setSinyal(false);
  expect(await muat()).toMatchObject({ deskripsi: 'Dahan' });
});

test('a stored photo is taken out only of a record that is known to be whole, and new ones replace none', async () => {
  await catat();
  await kirimSemua();
  diServer().waktuKejadian = '2026-01-05T01:59:42Z';
  const isian = tanpaFoto(await muat(), 0);
  const diubah = await denganFoto(isian, 'eviden', 'baru');
  await simpanGangguan(diubah, { id: ID });
  await kirimSemua();
  await kirimSemua();
  expect(namaDari(diServer().fotoEvidenUrls)).toEqual(['kawat', 'baru']);
  // The form shows no seconds, and so changes none.
  expect(diServer().waktuKejadian).toBe('2026-01-05T01:59:42Z');

  setSinyal(false);
  const offline = await muat();
  expect(photosAt(offline, 'eviden').some((satu) => bisaDihapus(offline, 'eviden', satu))).toBe(false);
  await simpanGangguan({ ...tanpaFoto(offline, 0), deskripsi: 'Dahan' }, { id: ID });
  setSinyal(true);
  await kirimSemua();
  expect(diServer()).toMatchObject({ deskripsi: 'Dahan', fotoEvidenUrls: [expect.any(String), expect.any(String)] });

  await batalGangguan(ID, ' Tercatat dua kali ');
  await kirimSemua();
  expect(diServer()).toMatchObject({ status: 'DIBATALKAN', alasanBatal: 'Tercatat dua kali' });
  expect(await muatIsian(ID)).toMatchObject({ pesan: expect.stringContaining('tidak bisa diubah') });
});

test.each([
  ['with it', ['baru'], []],
  ['by the next change', [], ['baru']],
])(
  'after a photo was taken out, one that is added %s stays when another one follows days later',
  async (_, bersama, kemudian) => {
    const tambah = async (isian: IsianGangguan, nama: string[]) => {
      await simpanGangguan(await denganFoto(isian, 'eviden', ...nama), { id: ID });
      await kirimSemua();
      await kirimSemua();
    };
    await catat();
    await kirimSemua();
    await tambah(tanpaFoto(await muat(), 0), bersama);
    await tambah(await muat(), kemudian);
    // By then the phone has forgotten its delivered photos.
    await getDb().run('DELETE FROM foto_upload_queue');
    await tambah(await muat(), ['lagi']);
    expect(namaDari(diServer().fotoEvidenUrls)).toEqual(['kawat', 'baru', 'lagi']);
  },
);

test('an outage that was only seen in its list can be changed without a signal, by those who record outages', async () => {
  await catat();
  await kirimSemua();
  await removeCached(RESOURCE_GANGGUAN, ID);
  const { rows } = await gangguanApi.daftar();
  const data = rows.find(({ id }) => id === ID);
  await writeCache(
    getDb(),
    useAuth.getState().user!.id,
    [{ kind: listKind(RESOURCE_GANGGUAN), resourceId: ID, data }],
    KINI,
  );
  setSinyal(false);
  expect(await simpanGangguan({ ...(await muat()), deskripsi: 'Dahan' }, { id: ID })).toBe(true);
  setSinyal(true);
  await kirimSemua();
  expect(diServer()).toMatchObject({ deskripsi: 'Dahan', fotoEvidenUrls: [expect.any(String), expect.any(String)] });
  setSinyal(false);
  useAuth.setState(({ user }) => ({ user: { ...user!, role: 'MANAGER_ULP' } }));
  expect(await muatIsian(ID)).toMatchObject({ pesan: expect.stringContaining('tidak bisa diubah') });
});

test('without a signal the form also shows photos that have arrived since the phone last read the outage', async () => {
  const tampak = async () =>
    photosAt(await muat(), 'eviden').map((satu) => ('badge' in satu ? satu.badge : 'terkirim'));
  await catat();
  await kirimSemua();
  await kirimSemua();
  expect(diServer().fotoEvidenUrls).toHaveLength(2);
  setSinyal(false);
  expect(await tampak()).toEqual(['terkirim', 'terkirim']);
  setSinyal(true);
  const isian = await muat();
  setSinyal(false);
  expect(await tampak()).toEqual(['terkirim', 'terkirim']);
  setSinyal(true);
  jest.spyOn(Date, 'now').mockReturnValue(KINI + MINUTE_MS);
  await simpanGangguan(await denganFoto(isian, 'eviden', 'tiang'), { id: ID });
  await kirimSemua();
  expect(diServer().fotoEvidenUrls).toHaveLength(3);
  setSinyal(false);
  expect(await tampak()).toEqual(['terkirim', 'terkirim', 'terkirim']);
});

test('the photos that several phones add to one outage all stay', async () => {
  await catat();
  await kirimSemua();
  await kirimSemua();
  await simpanGangguan(await denganFoto(await muat(), 'eviden', 'tiang', 'isolator'), { id: ID });
  const tempat = { resourceType: RESOURCE_GANGGUAN, resourceId: ID, group: 'eviden', index: 2 };
  await rekanMenambah(await foto('rekan'), tempat);
  // While the server can't tell what the list has, the photos wait.
  standIn.server.fail({ path: `/api/gangguan/${ID}`, method: 'GET', how: { status: 502 } });
  await kirimSemua();
  await kirimSemua();
  await resumeAllForNetworkRecovery();
  await kirimSemua();
  const semua = ['isolator', 'kawat', 'pohon', 'rekan', 'tiang'];
  expect(namaDari(diServer().fotoEvidenUrls).sort()).toEqual(semua);

  // A phone that has never held the outage knows only how many photos it has.
  await emptyPhone();
  standIn.signIn('eko');
  await simpanGangguan(await denganFoto(await muat(), 'eviden', 'lagi'), { id: ID });
  await kirimSemua();
  await kirimSemua();
  expect(namaDari(diServer().fotoEvidenUrls).sort()).toEqual([...semua, 'lagi'].sort());
});

test('a photo that a colleague has taken out doesn’t come back because its answer was lost', async () => {
  await catat();
  await tickSekali();
  standIn.server.fail({ path: '/api/photos/upload', how: 'drop-after', times: 3 });
  await kirimSemua();
  const { fotoEvidenUrls } = diServer();
  expect(namaDari(fotoEvidenUrls).sort()).toEqual(['kawat', 'pohon']);
  diServer().fotoEvidenUrls = fotoEvidenUrls.filter((url) => namaDari([url])[0] === 'kawat');
  jest.spyOn(Date, 'now').mockReturnValue(KINI + HOUR_MS);
  await kirimSemua();
  expect(namaDari(diServer().fotoEvidenUrls)).toEqual(['kawat']);
});

test('a photo that arrives after a colleague’s edit of the list replaces none of its own neighbours', async () => {
  await catat();
  await tickSekali();
  standIn.server.fail({ path: '/api/photos/upload', how: 'drop-before' });
  await kirimSemua();
  const { fotoEvidenUrls } = diServer();
  diServer().fotoEvidenUrls = [...fotoEvidenUrls];
  jest.spyOn(Date, 'now').mockReturnValue(KINI + HOUR_MS);
  await kirimSemua();
  expect(namaDari(diServer().fotoEvidenUrls).sort()).toEqual(['kawat', 'pohon']);
});

test('a photo that is taken out without a signal takes none along that others have added since', async () => {
  await catat();
  await kirimSemua();
  await kirimSemua();
  const isian = tanpaFoto(await muat(), 0);
  setSinyal(false);
  await simpanGangguan(isian, { id: ID });
  setSinyal(true);
  const tempat = { resourceType: RESOURCE_GANGGUAN, resourceId: ID, group: 'eviden', index: 2 };
  await rekanMenambah(await foto('rekan'), tempat);
  expect(namaDari((await muat()).dimuat!.baris.fotoEvidenUrls.map(jalur))).toEqual(['kawat', 'rekan']);

  // While the server can't tell which photos there are, the change waits.
  standIn.server.fail({ path: `/api/gangguan/${ID}`, method: 'GET', how: { status: 502 } });
  await kirimSemua();
  expect(diServer().fotoEvidenUrls).toHaveLength(3);
  jest.spyOn(Date, 'now').mockReturnValue(KINI + MINUTE_MS);
  await kirimSemua();
  expect(namaDari(diServer().fotoEvidenUrls)).toEqual(['kawat', 'rekan']);
});

test.each<[string, milik: Partial<IsianGangguan>, rekan: object, akhirnya: object]>([
  ['point', { latitude: '-0.95' }, { latitude: -0.8, longitude: 122.8 }, { latitude: -0.95, longitude: 122.7 }],
  [
    'place, by its feeder',
    { penyulang: 'Cempaka' },
    { zona: 'Z1', segmen: 'Segmen Anggrek' },
    { penyulang: 'Cempaka', zona: null, segmen: null },
  ],
  [
    'place, by its zone',
    { zona: 'Z2' },
    { penyulang: 'Cempaka', zona: 'C1', segmen: 'Segmen Cempaka' },
    { penyulang: 'Anggrek', zona: 'Z2', segmen: null },
  ],
  [
    'place, by its segment',
    { segmen: 'Segmen Anggrek' },
    { penyulang: 'Cempaka', zona: 'C1' },
    { penyulang: 'Anggrek', zona: null, segmen: 'Segmen Anggrek' },
  ],
  [
    'cause',
    { kategoriId: KATEGORI[1]!.id },
    { rincianSebab: 'Dahan kering' },
    { kategoriId: KATEGORI[1]!.id, rincianSebab: null },
  ],
])(
  'a %s that two people correct is the colleague’s until its author insists, and no mixture',
  async (_, milik, rekan, akhirnya) => {
    await catat();
    await kirimSemua();
    Object.assign(diServer(), { latitude: -0.9, longitude: 122.7 });
    const isian = await muat();
    setSinyal(false);
    await simpanGangguan({ ...isian, ...milik }, { id: ID });
    Object.assign(diServer(), { ...rekan, deskripsi: 'Dahan' });
    setSinyal(true);
    await kirimSemua();
    expect(diServer()).toMatchObject({ ...rekan, deskripsi: 'Dahan' });
    const [ditolak] = await getMutations({ status: 'failed_permanent' });
    expect(ditolak!.last_error).toMatch(/^Sudah diubah orang lain .*: (titik penyebab|wilayah|kategori)\./);

    await ulangiMutasi(ditolak!.id);
    await kirimSemua();
    expect(diServer()).toMatchObject({ ...akhirnya, deskripsi: 'Dahan' });
  },
);

test.each([
  ['nothing that was corrected after it', false],
  ['no later change whose answer was lost', true],
])('a refused change that is retried undoes %s', async (_, jawabanHilang) => {
  await catat();
  await kirimSemua();
  const isian = await muat();
  diServer().status = 'DIBATALKAN';
  await simpanGangguan({ ...isian, deskripsi: 'lama', arus: { ...isian.arus, R: '9' } }, { id: ID });
  await kirimSemua();
  diServer().status = 'AKTIF';
  await simpanGangguan({ ...(await muat()), deskripsi: 'baru' }, { id: ID });
  if (jawabanHilang) standIn.server.fail({ path: '/api/mutations/batch', how: 'drop-after' });
  await kirimSemua();
  expect(diServer()).toMatchObject({ deskripsi: 'baru', arusR: 12.5 });

  const [ditolak] = await getMutations({ status: 'failed_permanent' });
  await ulangiMutasi(ditolak!.id);
  // By then a change without an answer is due again.
  if (jawabanHilang) jest.spyOn(Date, 'now').mockReturnValue(KINI + MINUTE_MS);
  await kirimSemua();
  expect(diServer()).toMatchObject({ deskripsi: 'baru', arusR: 9 });
});

test('an outage that two people cancel is cancelled, and neither is told that he has failed', async () => {
  await catat();
  await kirimSemua();
  setSinyal(false);
  await batalGangguan(ID, 'Tercatat dua kali');
  Object.assign(diServer(), { status: 'DIBATALKAN', alasanBatal: 'Dari rekan' });
  setSinyal(true);
  await kirimSemua();
  expect((await getMutations()).map(({ status }) => status)).toEqual(['sync_scheduled', 'sync_scheduled']);
  expect(diServer().alasanBatal).toBe('Dari rekan');
});

test('a refused outage is corrected with all that followed it, and goes again with its photos', async () => {
  const tutup = KATEGORI.find(({ aktif }) => !aktif)!;
  setSinyal(false);
  await simpanGangguan(await denganFoto({ ...isianBaru(KINI), ...ISI, kategoriId: tutup.id }, 'eviden', 'pohon'), {
    id: ID,
  });
  await simpanGangguan(await denganFoto({ ...(await muat()), deskripsi: 'Dahan' }, 'eviden', 'kawat'), { id: ID });
  setSinyal(true);
  await kirimSemua();
  expect(diServer()).toBeUndefined();

  const isian = await denganFoto(await muat(), 'tindak_lanjut', 'pangkas');
  expect(photosAt(isian, 'eviden')).toHaveLength(2);
  expect(periksaIsian(isian, KATEGORI)).toBe(`Kategori "${tutup.nama}" sudah tidak aktif`);
  await simpanGangguan({ ...isian, kategoriId: ISI.kategoriId }, { id: ID });
  await kirimSemua();
  await kirimSemua();
  expect(diServer()).toMatchObject({ kategoriId: ISI.kategoriId, deskripsi: 'Dahan' });
  expect(namaDari(diServer().fotoEvidenUrls)).toEqual(['pohon', 'kawat']);
  expect(namaDari(diServer().fotoTindakLanjutUrls)).toEqual(['pangkas']);
});

test('a refused outage that is deleted while its form is open isn’t called saved', async () => {
  const kategoriId = KATEGORI.find(({ aktif }) => !aktif)!.id;
  await simpanGangguan({ ...isianBaru(KINI), ...ISI, kategoriId }, { id: ID });
  await kirimSemua();
  const isian = await muat();
  await hapusMutasi((await getMutations())[0]!.id);
  await expect(simpanGangguan({ ...isian, deskripsi: 'Dahan' }, { id: ID })).rejects.toThrow('sudah dihapus');
  expect(await getMutations()).toEqual([]);
});

test.each([
  ['waits again', false],
  ['was refused again', true],
])('of two forms of a refused outage, the second save undoes nothing of the first one, which %s', async (_, lagi) => {
  const kategoriId = KATEGORI.find(({ aktif }) => !aktif)!.id;
  await simpanGangguan({ ...isianBaru(KINI), ...ISI, kategoriId }, { id: ID });
  await kirimSemua();
  const [pertama, kedua, ketiga] = [await muat(), await muat(), await muat()];
  setSinyal(false);
  await simpanGangguan(await denganFoto({ ...pertama, deskripsi: 'Dahan' }, 'eviden', 'pohon'), { id: ID });
  setSinyal(lagi);
  await kirimSemua();
  await simpanGangguan({ ...kedua, kategoriId: ISI.kategoriId }, { id: ID });
  setSinyal(false);
  await batalGangguan(ID, 'Tercatat dua kali');
  await expect(simpanGangguan({ ...ketiga, deskripsi: 'Kawat' }, { id: ID })).rejects.toThrow('sudah dibatalkan');
  setSinyal(true);
  for (let kali = 0; kali < 3; kali++) await kirimSemua();
  expect(diServer()).toMatchObject({ kategoriId: ISI.kategoriId, deskripsi: 'Dahan', status: 'DIBATALKAN' });
  expect(namaDari(diServer().fotoEvidenUrls)).toEqual(['pohon']);
});

test.each([
  ['a clock that is a day behind', -DAY_MS],
  ['an outage of last year', 401 * DAY_MS],
])('with %s, an outage whose time nobody has touched can be changed', async (_, bedaMs) => {
  await catat();
  const isian = await muat();
  jest.spyOn(Date, 'now').mockReturnValue(KINI + bedaMs);
  expect([periksaIsian(isian, KATEGORI), periksaIsian({ ...isian, jam: '08:00' }, KATEGORI)]).toEqual([
    null,
    expect.stringMatching(/^Waktu kejadian/),
  ]);
});

test('an outage of the spreadsheet is checked and changed only in what the spreadsheet lacks', () => {
  const baris = bacaBarisServer({ id: ID, waktuKejadian: '2020-01-05T01:59:42Z', sumber: 'SPREADSHEET' })!;
  const isian = isianDari(baris, [], { dariServer: true });
  expect(periksaIsian(isian, [])).toBeNull();
  expect(periksaIsian({ ...isian, latitude: '1' }, [])).toBe('Latitude dan longitude harus diisi berpasangan');

  const aneh = isianDari({ ...baris, indikasi: ['TANPA INDIKASI'], arusR: 250_000 }, [], { dariServer: true });
  const ubah = (beda: Partial<IsianGangguan>) =>
    bedaPerubahan(aneh.dimuat!.lama, isiDari({ ...aneh, ...beda }), aneh.dimuat!);
  expect(ubah({ deskripsi: 'Dahan' })).toEqual({ deskripsi: 'Dahan' });
  expect(ubah({ segmen: 'Segmen Anggrek' })).toEqual({ segmen: 'Segmen Anggrek' });
});

test('the first photo of the cause that has a point gives it, unless the form has one', async () => {
  const isian = await denganFoto(isianBaru(KINI), 'eviden', 'a');
  const [satu] = photosAt(isian, 'eviden');
  expect(titikGangguan({ jenis: 'kamera' }, isian, null)).toMatchObject({ tanpaTitik: [satu!.key] });
  const tanpa = { ...isian, tanpaTitik: [satu!.key] };
  expect(fotoPenentu(tanpa)).toBe(satu);
  const berdua = await denganFoto(tanpa, 'eviden', 'b');
  expect(fotoPenentu(berdua)).toBe(photosAt(berdua, 'eviden')[1]);
  const bertitik = { ...isian, photos: { eviden: [{ ...satu!, latitude: -0.9, longitude: 122.7 }] } } as IsianGangguan;
  expect(titikGangguan({ jenis: 'kamera' }, bertitik, null)).toMatchObject({
    latitude: '-0.9',
    koordinatSource: 'EXIF',
  });
  const lain = { ...bertitik, latitude: '1', longitude: '2' };
  expect(titikGangguan({ jenis: 'kamera' }, lain, null)).toBeNull();
  // The point of a photo that has been taken out.
  expect(titikGangguan({ jenis: 'kamera' }, { ...lain, koordinatSource: 'EXIF' }, null)).toMatchObject({
    latitude: '-0.9',
  });
  const dariFotoLama = { ...isian, latitude: '1', longitude: '2', koordinatSource: 'EXIF' } as const;
  expect(titikGangguan({ jenis: 'tak-terbaca', galat: null }, dariFotoLama, null)).toMatchObject({ latitude: '' });
  expect(titikGangguan({ jenis: 'dihapus' }, bertitik, null)).toBeNull();
  expect(titikGangguan({ jenis: 'tak-terbaca', galat: null }, isian, null)).toMatchObject({
    ocrStatus: { state: 'failed', message: 'Koordinat tidak terbaca dari foto — pakai GPS atau pilih di peta.' },
  });
});
