import { files } from '@/platform/files';
import { useAuth } from '@/shared/auth/store';
import { getDb } from '@/shared/db/sqlite';
import type { FormPhoto } from '@/shared/form/photos';
import { sha256File } from '@/shared/foto-queue/hash';
import { resolveOfflineFoto } from '@/shared/foto-queue/kunci-slot';
import { isTakenOut } from '@/shared/foto-queue/queue/baris';
import {
  countFotosByLaporan,
  getFotoAntrean,
  getPendingCoverFotos,
  getPendingFotoForLaporan,
  getQueueStats,
  idAntreanFotoLaporan,
} from '@/shared/foto-queue/queue/hitung';
import { markSuccess } from '@/shared/foto-queue/queue/kirim';
import { purgeSuccessful } from '@/shared/foto-queue/queue/rawat';
import { retryAllFailed, retryFailed } from '@/shared/foto-queue/queue/ulang';
import { tickSekali as kirimFoto } from '@/shared/foto-queue/worker/worker';
import { buildFotoRowUrl } from '@/shared/foto/alamat';
import { buildOfflineFotoIndex } from '@/shared/foto/offline-index';
import { tickSekali as kirimPerubahan } from '@/shared/mutation-queue/worker/worker';
import { isTerhubung } from '@/shared/network/net';
import { photoIdentity } from '@/shared/offline/record-photos';
import { DAY_MS, HOUR_MS, MINUTE_MS } from '@/shared/util/durasi';
import { semuaBaris } from '@/testing/foto-rows';
import {
  bacaRow,
  fotoBernama,
  fotoKirim,
  kirimSemua,
  rekanMenambah,
  setSinyal,
  simpanRow,
  tigaFoto,
} from '@/testing/laporan';
import { emptyPhone } from '@/testing/phone';
import { withStandIn } from '@/testing/stand-in';

import { pelapor } from '../../../server/testing/laporan';
import { runLaporanAction } from './aksi';
import { editLaporan, editSlot } from './edit';
import { prepareLaporanFotoRefs } from './foto-kirim';

const standIn = withStandIn();
const JENIS = 'laporan_eksekusi_row';
const GRUP = ['sebelum', 'sesudah', 'collage'] as const;
let id: string;

/** Which of its photos the phone shows of a report by itself: in its detail, in lists, at their addresses, and in its form. */
async function tampil() {
  const indeks = await buildOfflineFotoIndex();
  const [detail, daftar, form] = await Promise.all([
    getPendingFotoForLaporan(JENIS, id, { includeRetained: true }),
    getPendingCoverFotos([id], { includeRetained: true }),
    getFotoAntrean(JENIS, id),
  ]);
  const ada = (foto: readonly { group: string }[]) => GRUP.filter((grup) => foto.some(({ group }) => group === grup));
  const diAlamat = GRUP.filter((grup) => resolveOfflineFoto(indeks, buildFotoRowUrl(id, grup)));
  return [ada(detail), ada(daftar), diAlamat, ada(form)];
}

const { foto, namaDari, namaPerHash } = fotoBernama();
const diServer = () => namaDari(standIn.server.state.laporan['eksekusi-row'].get(id)!.fotoSebelumUrls);

type Row = NonNullable<Awaited<ReturnType<typeof bacaRow>>['data']>;

/** Saves the edit dialog of the report with a new photo in its slot, as the signed-in user. */
async function gantiDiSlot(nama: string, dibuka?: Row): Promise<void> {
  const asli = dibuka ?? (await bacaRow(id)).data!;
  const [baru] = await foto(nama);
  const refs = await prepareLaporanFotoRefs([{ uri: baru!.uri, label: '', group: 'sebelum', index: 0 }]);
  await editSlot({ modul: 'eksekusi_row', laporanId: id, asli, changes: {}, refs, noWait: true });
}

const diMana = (...foto: (typeof GRUP)[number][]) => [foto, foto, foto, foto];

const pemimpinMengganti = async () =>
  rekanMenambah(await fotoBernama().foto('dari pemimpin'), {
    resourceType: JENIS,
    resourceId: id,
    group: 'sebelum',
    index: 0,
  });

beforeEach(async () => {
  await emptyPhone();
  standIn.signIn('joko');
  id = await simpanRow(await tigaFoto());
  await kirimSemua();
});

test('a delivered photo is shown without a signal until its report is read again, and then only if that has it', async () => {
  expect(await tampil()).toEqual(diMana(...GRUP));
  await pemimpinMengganti();
  expect(await tampil()).toEqual(diMana(...GRUP));

  await bacaRow(id);
  setSinyal(false);
  expect(await tampil()).toEqual(diMana('sesudah', 'collage'));
});

test('a photo that arrived after its report was read stays in sight, whatever the clock said then and the officer changes', async () => {
  id = await simpanRow(await tigaFoto());
  await kirimPerubahan();
  const jam = jest.spyOn(Date, 'now').mockReturnValue(Date.now() + HOUR_MS);
  await bacaRow(id);
  jam.mockRestore();
  await kirimFoto();
  setSinyal(false);
  expect(await tampil()).toEqual(diMana(...GRUP));
  await runLaporanAction({ modul: 'eksekusi_row', laporanId: id, action: 'withdraw', from: 'PENDING' });
  expect(await tampil()).toEqual(diMana(...GRUP));
});

test('a photo that arrives while the server tells why it has refused a change stays in sight', async () => {
  id = await simpanRow(await tigaFoto());
  await kirimPerubahan();
  setSinyal(false);
  await runLaporanAction({ modul: 'eksekusi_row', laporanId: id, action: 'withdraw', from: 'PENDING' });
  setSinyal(true);
  standIn.server.state.laporan['eksekusi-row'].get(id)!.status = 'CLOSED';

  const { fetch: tanya } = globalThis;
  globalThis.fetch = async (alamat, isi) => {
    const jawaban = await tanya(alamat, isi);
    if ((alamat as string).endsWith(id))
      for (const fotoId of await idAntreanFotoLaporan(JENIS, id)) await markSuccess(fotoId, `/foto/${fotoId}.jpg`);
    return jawaban;
  };
  await kirimPerubahan().finally(() => (globalThis.fetch = tanya));
  setSinyal(false);
  expect(await tampil()).toEqual(diMana(...GRUP));
});

test('a photo whose edit was refused is never shown as the report’s', async () => {
  const { data: asli } = await bacaRow(id);
  await (await pelapor(standIn.server, 'eko', 'eksekusi-row')).ubah(id, { catatan: 'dari TL' });
  setSinyal(false);
  const [foto] = await tigaFoto();
  const refs = await prepareLaporanFotoRefs([{ ...foto!, group: 'batang' }]);
  await editLaporan({ modul: 'eksekusi_row', laporanId: id, asli: asli!, changes: { jumlah: 7 }, refs });
  const alamat = buildFotoRowUrl(id, 'batang');
  expect(resolveOfflineFoto(await buildOfflineFotoIndex(), alamat)).not.toBeNull();

  setSinyal(true);
  await kirimSemua();
  setSinyal(false);
  expect(resolveOfflineFoto(await buildOfflineFotoIndex(), alamat)).toBeNull();
});

test('a photo that the server had refused doesn’t come back when it is retried after another has taken its place', async () => {
  id = await simpanRow(await tigaFoto());
  await kirimPerubahan();
  const diServer = standIn.server.state.laporan['eksekusi-row'].get(id)!;
  diServer.status = 'REJECT';
  const rusak = { status: 422, body: { error: 'Foto rusak' } };
  standIn.server.fail({ path: '/api/photos/upload', how: rusak, times: 3 });
  await kirimFoto();

  const { data: asli } = await bacaRow(id);
  const refs = await prepareLaporanFotoRefs([{ ...(await fotoKirim('baru')), group: 'sebelum' }]);
  await editSlot({ modul: 'eksekusi_row', laporanId: id, asli: asli!, changes: {}, refs, noWait: true });
  await kirimSemua();
  await retryAllFailed();
  await kirimSemua();
  expect(diServer).toMatchObject({ fotoSebelumUrls: [expect.stringContaining(refs[0]!.hash!)] });
  expect(diServer.fotoSesudahUrls).toHaveLength(1);
});

test('a new photo replaces the one in its slot, also where the clock was set back since an earlier one had arrived', async () => {
  standIn.server.state.laporan['eksekusi-row'].get(id)!.status = 'REJECT';
  const kini = Date.now() - HOUR_MS;
  const jam = jest.spyOn(Date, 'now').mockReturnValue(kini);
  for (const nama of ['kedua', 'ketiga']) {
    await gantiDiSlot(nama);
    await kirimSemua();
  }
  jam.mockRestore();
  expect(diServer()).toEqual(['ketiga']);
});

test.each([
  ['has cleared that away', false],
  ['keeps it for a correction that waits', true],
])(
  'a new photo replaces the old one also without a signal, when the phone has never read the report again and %s',
  async (_, adaKoreksi) => {
    standIn.server.state.laporan['eksekusi-row'].get(id)!.status = 'REJECT';
    setSinyal(false);
    if (adaKoreksi) {
      const asli = (await bacaRow(id)).data!;
      await editSlot({ modul: 'eksekusi_row', laporanId: id, asli, changes: { jumlah: 7 }, refs: [], noWait: true });
    }
    await getDb().run('UPDATE foto_upload_queue SET seen_in_place = 1, retain_until = 1');
    await purgeSuccessful();
    await gantiDiSlot('baru');
    setSinyal(true);
    await kirimSemua();
    expect(diServer()).toEqual(['baru']);
  },
);

test('photos that stood in each other’s slots can be picked again in their own', async () => {
  const laporan = standIn.server.state.laporan['eksekusi-row'].get(id)!;
  laporan.status = 'REJECT';
  const { fotoSebelumUrls, fotoSesudahUrls } = laporan;
  const refs = await prepareLaporanFotoRefs([
    await fotoKirim('sesudah', { group: 'sebelum' }),
    await fotoKirim('sebelum', { group: 'sesudah' }),
  ]);
  const { data: asli } = await bacaRow(id);
  await editSlot({ modul: 'eksekusi_row', laporanId: id, asli: asli!, changes: {}, refs, noWait: true });
  await kirimSemua();
  const hash = (urls: unknown) => (urls as string[]).map(photoIdentity);
  expect([laporan.fotoSebelumUrls, laporan.fotoSesudahUrls].map(hash)).toEqual(
    [fotoSesudahUrls, fotoSebelumUrls].map(hash),
  );
});

test('who picks his waiting photo again, after another user of the phone has replaced it, gets it back', async () => {
  const [saya] = await foto('saya');
  id = await simpanRow([{ uri: saya!.uri, label: '', group: 'sebelum', index: 0 }]);
  await kirimPerubahan();
  standIn.server.state.laporan['eksekusi-row'].get(id)!.status = 'REJECT';
  standIn.signIn('eko');
  await gantiDiSlot('baru');
  await kirimPerubahan();
  standIn.signIn('joko');
  await gantiDiSlot('saya');
  await kirimSemua();
  standIn.signIn('eko');
  await kirimFoto();
  expect(diServer()).toEqual(['saya']);
});

test('a photo that is sent again doesn’t bring back the same picture in another slot', async () => {
  const [sebelum, sesudah, baru] = await foto('sama', 'sama', 'baru');
  const diSlot = (group: 'sebelum' | 'sesudah', { uri }: FormPhoto) => ({ uri, label: '', group, index: 0 });
  id = await simpanRow([diSlot('sebelum', sebelum!), diSlot('sesudah', sesudah!)]);
  await kirimSemua();
  const laporan = standIn.server.state.laporan['eksekusi-row'].get(id)!;
  laporan.status = 'REJECT';
  await pemimpinMengganti();
  const nanti = performance.now() + 2 * HOUR_MS;
  jest.spyOn(performance, 'now').mockReturnValue(nanti);
  await kirimFoto();
  jest.restoreAllMocks();

  const { data: asli } = await bacaRow(id);
  const refs = await prepareLaporanFotoRefs([diSlot('sesudah', baru!)]);
  await editSlot({ modul: 'eksekusi_row', laporanId: id, asli: asli!, changes: {}, refs, noWait: true });
  await retryFailed((await semuaBaris()).find(isTakenOut)!.id);
  await kirimSemua();
  expect(namaDari(laporan.fotoSesudahUrls)).toEqual(['baru']);
});

describe('a photo whose answer was lost', () => {
  const terkirim = () => standIn.server.ledger.received.filter(({ path }) => path === '/api/photos/upload').length;

  async function kirimLagi(setelahMs: number): Promise<void> {
    const nanti = Date.now() + setelahMs;
    jest.spyOn(Date, 'now').mockImplementation(() => nanti);
    await kirimSemua();
  }

  beforeEach(async () => {
    const [saya] = await foto('saya');
    id = await simpanRow([{ uri: saya!.uri, label: '', group: 'sebelum', index: 0 }]);
    await kirimPerubahan();
  });
  afterEach(() => jest.restoreAllMocks());

  test('isn’t uploaded once more when its report names it', async () => {
    standIn.server.fail({ path: '/api/photos/upload', how: 'drop-after' });
    await kirimFoto();
    const sebelum = terkirim();
    await kirimLagi(HOUR_MS);
    expect([terkirim(), (await getQueueStats()).pending, diServer()]).toEqual([sebelum, 0, ['saya']]);
  });

  test.each([
    ['', ['saya'], ['saya', 'rekan']],
    [', also behind one of his that had yet to arrive', ['belum', 'saya'], ['saya', 'rekan', 'belum']],
  ])(
    'isn’t there twice when a later try was refused, as while its author had another unit, and he sends it again%s',
    async (_, nama, hasil) => {
      const milikSaya = await foto(...nama);
      id = await simpanRow(milikSaya.map(({ uri }, index) => ({ uri, label: '', group: 'sebelum', index })));
      await kirimPerubahan();
      const belum = 'UPDATE foto_upload_queue SET next_retry_at = ? WHERE resource_client_id = ? AND photo_index < ?';
      await getDb().run(belum, [Date.now() + MINUTE_MS, id, nama.length - 1]);
      standIn.server.fail({ path: '/api/photos/upload', how: 'drop-after', times: 2 });
      await kirimFoto();
      await rekanMenambah(await foto('rekan'), { resourceType: JENIS, resourceId: id, group: 'sebelum', index: 1 });
      const how = { status: 403, body: { error: 'Di luar unit Anda' } };
      const pulih = ['/api/laporan-eksekusi-row', '/api/photos/upload'].map((path) =>
        standIn.server.fail({ path, how, times: 9 }),
      );
      await kirimLagi(HOUR_MS);
      expect((await getQueueStats(id)).failed).toBe(nama.length);
      pulih.forEach((satu) => satu());
      for (const fotoId of await idAntreanFotoLaporan(JENIS, id)) await retryFailed(fotoId);
      await kirimSemua();
      expect(diServer()).toEqual(hasil);
    },
  );

  test('isn’t there twice when the phone has lost its copy meanwhile, and a colleague has added one', async () => {
    await rekanMenambah(await foto('rekan'), { resourceType: JENIS, resourceId: id, group: 'sebelum', index: 0 });
    const { fetch: kirim } = globalThis;
    globalThis.fetch = async (alamat, isi) => {
      const jawaban = await kirim(alamat, isi);
      if (!(alamat as string).endsWith('/api/photos/upload')) return jawaban;
      globalThis.fetch = kirim;
      for (const { localPath } of await getFotoAntrean(JENIS, id)) await files.remove(localPath);
      throw new TypeError('Network request failed');
    };
    await kirimFoto();
    expect([diServer(), await getQueueStats(id)]).toEqual([['rekan', 'saya'], expect.objectContaining({ success: 1 })]);
  });

  test.each([
    ['had arrived, comes back only when its author wants that', 'drop-after', ['pengganti']],
    ['had arrived before the server failed, does so too', 'error-after', ['pengganti']],
    ['never arrived, goes behind a colleague’s', 'drop-before', ['pengganti', 'saya']],
  ] as const)('and that %s', async (_, how, hasil) => {
    standIn.server.fail({ path: '/api/photos/upload', how });
    await kirimFoto();
    await rekanMenambah(await foto('pengganti'), { resourceType: JENIS, resourceId: id, group: 'sebelum', index: 0 });
    await kirimLagi(HOUR_MS);
    expect(diServer()).toEqual(hasil);
    // Who sends everything again hasn't decided on this photo.
    expect([await retryAllFailed(), await retryAllFailed(id), (await getQueueStats(id)).failed]).toEqual([0, 0, 0]);
    expect(await countFotosByLaporan(useAuth.getState().user!.id)).toEqual([]);
    expect(await getPendingFotoForLaporan(JENIS, id)).toEqual([]);
    for (const fotoId of await idAntreanFotoLaporan(JENIS, id)) await retryFailed(fotoId);
    await kirimSemua();
    expect(diServer()).toEqual(['pengganti', 'saya']);
  });

  test('waits while the server says no more than that it is under maintenance, and replaces nobody’s', async () => {
    await rekanMenambah(await foto('rekan'), { resourceType: JENIS, resourceId: id, group: 'sebelum', index: 0 });
    const pemeliharaan = { status: 200, body: { message: 'Sedang perawatan' } };
    standIn.server.fail({ path: '/api/laporan-eksekusi-row', method: 'GET', how: pemeliharaan });
    await kirimFoto();
    expect(diServer()).toEqual(['rekan']);
    await kirimLagi(HOUR_MS);
    expect(diServer()).toEqual(['rekan', 'saya']);
  });

  test('has taken the place of one that its own author still had to send, which then goes only when he wants that', async () => {
    standIn.server.state.laporan['eksekusi-row'].get(id)!.status = 'REJECT';
    standIn.signIn('eko');
    await gantiDiSlot('baru');
    await kirimPerubahan();
    standIn.server.fail({ path: '/api/photos/upload', how: 'drop-after' });
    await kirimFoto();
    standIn.signIn('joko');
    await kirimFoto();
    expect(diServer()).toEqual(['baru']);
    const [ditolak] = (await semuaBaris()).filter(isTakenOut);
    await retryFailed(ditolak!.id);
    await kirimFoto();
    standIn.signIn('eko');
    await kirimLagi(HOUR_MS);
    expect(diServer()).toEqual(['baru', 'saya']);
  });

  test.each([
    ['another one', 'baru'],
    ['the same one', 'saya'],
  ])('and that was replaced, makes way for an edit that puts %s in that place', async (_, nama) => {
    standIn.server.fail({ path: '/api/photos/upload', how: 'drop-after' });
    await kirimFoto();
    await rekanMenambah(await foto('pengganti'), { resourceType: JENIS, resourceId: id, group: 'sebelum', index: 0 });
    await kirimLagi(HOUR_MS);
    standIn.server.state.laporan['eksekusi-row'].get(id)!.status = 'REJECT';
    await gantiDiSlot(nama);
    await kirimSemua();
    await retryAllFailed();
    await kirimSemua();
    expect(diServer()).toEqual([nama]);
  });
});

describe('a photo that its author has sent again after his team lead had replaced it', () => {
  /** The photo that the slot of the edit dialog shows. */
  async function diSlot({ fotoSebelumUrls }: Row): Promise<string> {
    const diHp = await getPendingCoverFotos([id], { includeRetained: !isTerhubung() });
    const hash = diHp.length > 0 ? await sha256File(diHp.at(-1)!.localPath) : photoIdentity(fotoSebelumUrls[0]!);
    return namaPerHash.get(hash)!;
  }

  /** The author sends it again while the team lead's waits on their phone, or has arrived. */
  async function keduanyaTetap(pengganti: 'waits' | 'is there'): Promise<void> {
    const [saya] = await foto('saya');
    id = await simpanRow([{ uri: saya!.uri, label: '', group: 'sebelum', index: 0 }]);
    await kirimPerubahan();
    standIn.server.state.laporan['eksekusi-row'].get(id)!.status = 'REJECT';
    standIn.signIn('eko');
    await gantiDiSlot('pengganti');
    await kirimPerubahan();
    if (pengganti === 'is there') await kirimFoto();
    standIn.signIn('joko');
    await kirimFoto();
    await retryFailed((await semuaBaris()).find(isTakenOut)!.id);
    await kirimFoto();
    standIn.signIn('eko');
  }

  test.each([
    ['waits', 'with', 'pengganti', ['saya', 'baru']],
    ['waits', 'without', 'saya', ['baru', 'pengganti']],
    ['is there', 'with', 'pengganti', ['baru', 'saya']],
    ['is there', 'without', 'saya', ['pengganti', 'baru']],
  ] as const)(
    'gives way only where the slot shows it: the other %s, %s a signal',
    async (pengganti, sinyal, tampil, hasil) => {
      await keduanyaTetap(pengganti);
      const asli = (await bacaRow(id)).data!;
      setSinyal(sinyal === 'with');
      expect(await diSlot(asli)).toBe(tampil);
      await gantiDiSlot('baru', asli);
      setSinyal(true);
      await kirimSemua();
      expect(diServer()).toEqual(hasil);
    },
  );

  test('gives way no more once its days on the phone are over, when the slot shows the other one also without a signal', async () => {
    await keduanyaTetap('is there');
    const asli = (await bacaRow(id)).data!;
    const nanti = Date.now() + 30 * DAY_MS;
    const jam = jest.spyOn(Date, 'now').mockReturnValue(nanti);
    setSinyal(false);
    expect(await diSlot(asli)).toBe('pengganti');
    await gantiDiSlot('baru', asli);
    jam.mockRestore();
    setSinyal(true);
    await kirimSemua();
    expect(diServer()).toEqual(['baru', 'saya']);
  });

  test('stays when a colleague replaces the other one before the team lead’s newest has gone', async () => {
    await keduanyaTetap('is there');
    await gantiDiSlot('baru');
    await rekanMenambah(await foto('rekan'), { resourceType: JENIS, resourceId: id, group: 'sebelum', index: 0 });
    await kirimSemua();
    expect(diServer()).toEqual(['rekan', 'saya', 'baru']);
  });
});
