import { v7 as uuidv7 } from 'uuid';

import { pekerjaanDari } from '@/components/laporan/form/rincian/baris';
import { isianGarduBaru } from '@/features/gardu/form/isian';
import { ulangiMutasi } from '@/features/sync-status/perbaikan/antrean';
import { databaseFaults } from '@/platform/database/index.node';
import { files } from '@/platform/files';
import { getDb } from '@/shared/db/sqlite';
import { changePhotos, photosAt, type FormPhoto } from '@/shared/form/photos';
import { listHeldFotoIds } from '@/shared/foto-queue/queue/daftar';
import { getPendingFotoForLaporan } from '@/shared/foto-queue/queue/hitung';
import { purgeSuccessful } from '@/shared/foto-queue/queue/rawat';
import { retryAllFailed } from '@/shared/foto-queue/queue/ulang';
import { resumeAllForNetworkRecovery } from '@/shared/foto-queue/queue/ulang';
import { tickSekali as kirimFoto } from '@/shared/foto-queue/worker/worker';
import { bacaTerbaru } from '@/shared/laporan/baca-terbaru';
import { getMutations } from '@/shared/mutation-queue/queue/baca';
import { tickSekali as kirimPerubahan } from '@/shared/mutation-queue/worker/worker';
import { DAY_MS, MINUTE_MS } from '@/shared/util/durasi';
import { nowIsoUtc } from '@/shared/util/wita';
import { SEEDS } from '@/testing/disaster-mix/life';
import { chooseName, hasFewPictures } from '@/testing/disaster-mix/values';
import { semuaBaris } from '@/testing/foto-rows';
import { fotoBernama, rekanMenambah, setSinyal } from '@/testing/laporan';
import { emptyPhone } from '@/testing/phone';
import { withStandIn } from '@/testing/stand-in';
import { until } from '@/testing/until';

import { createRandom } from '../../../../server/demo/random';
import { pelapor } from '../../../../server/testing/laporan';
import { JENIS_FOTO, pemeliharaanGarduApi, RUTE } from '../data';
import { muatIsian } from '../form/dari-rekaman';
import { evidenBaru, tanpaEviden, tempatEviden } from '../form/eviden';
import { isianBaru, type IsianPemeliharaan } from '../form/isian';
import { createPemeliharaanGarduV2, editPemeliharaanGardu } from './simpan';

const standIn = withStandIn();
const KOSONG = isianBaru('2026-01-05', isianGarduBaru(null, { kind: 'new' }, { asetGarduId: '', workOrderId: '' }));
const { foto, namaDari: nama, namaFoto, namaPerHash } = fotoBernama();
let id: string;

beforeEach(async () => {
  await emptyPhone();
  // A team lead may edit a report that waits for its review.
  standIn.signIn('eko');
  setSinyal(false);
  id = uuidv7();
});

const kiriman = (isian: IsianPemeliharaan) => ({ isian, asal: { id, draftId: null, progress() {} }, master: [] });

async function buat(): Promise<void> {
  const isian: IsianPemeliharaan = {
    ...KOSONG,
    up3: 'Lawaro',
    ulp: 'Lawaro Kota',
    asetGarduId: 'g1',
    kodeGardu: 'LWK0001',
    latitude: '-3.3',
    longitude: '114.6',
    items: pekerjaanDari([{ item: 'NH fuse', jumlah: '1,5' }]),
    eviden: ['A', 'B'].map((jenis) => ({ ...evidenBaru(`kunci-${jenis}`), jenis })),
    photos: {
      sebelum: await foto('sebelum'),
      sesudah: await foto('sesudah'),
      'kunci-A|sebelum': await foto('a1', 'a2'),
      'kunci-B|sebelum': await foto('b1'),
    },
  };
  await createPemeliharaanGarduV2(kiriman(isian), 'TL_ULP');
}

const baca = async () => (await bacaTerbaru(pemeliharaanGarduApi, id)).data!;

/** Opens the edit form. Its save doesn't wait for the server. */
async function bukaEdit() {
  const asli = await baca();
  const terbaca = await muatIsian(asli);
  if (typeof terbaca === 'string') throw new Error(terbaca);
  let isian = { ...KOSONG, ...terbaca };
  const tempat = (jenis: string) =>
    jenis === 'gardu' ? 'sebelum' : tempatEviden(isian.eviden.find((baris) => baris.jenis === jenis)!.key, 'sebelum');
  const ubah = (jenis: string, cara: (lama: readonly FormPhoto[]) => FormPhoto[]) => {
    isian = { ...isian, ...changePhotos(tempat(jenis), cara)(isian) };
  };
  return {
    punya: (jenis: string) => isian.eviden.some((baris) => baris.jenis === jenis),
    banyak: (jenis: string) => photosAt(isian, tempat(jenis)).length,
    nama: (jenis: string) => Promise.all(photosAt(isian, tempat(jenis)).map(namaFoto)),
    hapus: (jenis: string, ke: number) => ubah(jenis, (lama) => lama.filter((_, nomor) => nomor !== ke)),
    tambah: (jenis: string, baru: FormPhoto[]) => ubah(jenis, (lama) => [...lama, ...baru]),
    catat: (catatan: string) => (isian = { ...isian, catatan }),
    gantiJenis: (lama: string, jenis: string) =>
      (isian = {
        ...isian,
        eviden: isian.eviden.map((baris) => (baris.jenis === lama ? { ...baris, jenis } : baris)),
      }),
    hapusBaris: (jenis: string) =>
      (isian = { ...isian, ...tanpaEviden(isian, isian.eviden.find((baris) => baris.jenis === jenis)!.key) }),
    terangkan: (jenis: string, keterangan: string) =>
      (isian = {
        ...isian,
        eviden: isian.eviden.map((baris) => (baris.jenis === jenis ? { ...baris, keterangan } : baris)),
      }),
    tambahBaris: (jenis: string) => (isian = { ...isian, eviden: [...isian.eviden, { ...evidenBaru(), jenis }] }),
    simpan() {
      setSinyal(false);
      return editPemeliharaanGardu(kiriman(isian), { asli });
    },
  };
}

async function kirim({ denganFoto = true } = {}): Promise<void> {
  setSinyal(true);
  for (let kali = 0; kali < 3; kali += 1) await kirimPerubahan();
  for (let kali = 0; denganFoto && kali < 4; kali += 1) await kirimFoto();
}

/** The names of the "before" photos that the server has, of the report and of each evidence row. */
function diServer(): Record<string, unknown> {
  const laporan = standIn.server.state.laporan[RUTE].get(id)!;
  const eviden = laporan.eviden!.map(({ jenis, fotoSebelumUrls }, ke, semua) => {
    const kembar = semua.slice(0, ke).some((baris) => baris.jenis === jenis);
    return [`${String(jenis)}${kembar ? ' 2' : ''}`, nama(fotoSebelumUrls)] as const;
  });
  return { gardu: nama(laporan.fotoSebelumUrls), ...Object.fromEntries(eviden) };
}

const TEMPAT = { resourceType: JENIS_FOTO, group: 'sebelum', index: 0 };
const SEMULA = { gardu: ['sebelum'], A: ['a1', 'a2'], B: ['b1'] };

async function setAntrean(nama: string, kolom: string): Promise<void> {
  const [hash] = [...namaPerHash].find(([, satu]) => satu === nama)!;
  await getDb().run(`UPDATE foto_upload_queue SET ${kolom} WHERE foto_hash = ?`, [hash]);
}

test('a new report arrives with each photo on its own row, and until then none stands in for another', async () => {
  await buat();
  const antre = await getPendingFotoForLaporan(JENIS_FOTO, id);
  expect(antre.filter(({ subPath }) => subPath === '').map(({ group }) => group)).toEqual(['sebelum', 'sesudah']);

  await kirim();
  expect(diServer()).toEqual(SEMULA);
  expect(standIn.server.state.laporan[RUTE].get(id)).toMatchObject({
    status: 'PENDING',
    items: [{ urutan: 1, jumlah: 1.5 }],
  });
});

test('a photo that is moved into a row of evidence leaves its place to the new one', async () => {
  await buat();
  await kirim();
  const edit = await bukaEdit();
  edit.hapus('gardu', 0);
  edit.tambah('gardu', await foto('baru'));
  edit.tambah('A', await foto('sebelum'));
  await edit.simpan();
  await kirim();
  expect(diServer()).toEqual({ ...SEMULA, gardu: ['baru'], A: ['a1', 'a2', 'sebelum'] });
});

test('a photo that a row of evidence has too leaves its own place to the new one, and not another’s', async () => {
  await buat();
  for (const [ke, baru] of ['a1', 'baru'].entries()) {
    await kirim();
    const edit = await bukaEdit();
    if (ke) edit.hapus('gardu', 1);
    edit.tambah('gardu', await foto(baru));
    await edit.simpan();
  }
  await kirim();
  expect(diServer()).toEqual({ ...SEMULA, gardu: ['sebelum', 'baru'] });
});

test('edited twice before it is delivered, it keeps its queued photos and sends none twice', async () => {
  await buat();
  const pertama = await bukaEdit();
  pertama.tambah('A', await foto('a3'));
  pertama.tambah('gardu', await foto('lagi'));
  await pertama.simpan();

  const kedua = await bukaEdit();
  expect([kedua.banyak('gardu'), kedua.banyak('A')]).toEqual([2, 3]);
  kedua.hapus('A', 0);
  kedua.hapusBaris('B');
  await kedua.simpan();

  await kirim();
  expect(diServer()).toEqual({ gardu: ['sebelum', 'lagi'], A: ['a2', 'a3'] });
  expect(standIn.server.ledger.photos).toHaveLength(5);
});

test('a row that an edit has removed doesn’t come back with the next one, before either has arrived', async () => {
  await buat();
  await kirim();
  setSinyal(false);
  const pertama = await bukaEdit();
  pertama.hapusBaris('B');
  await pertama.simpan();
  const kedua = await bukaEdit();
  kedua.tambah('A', await foto('a3'));
  await kedua.simpan();

  await kirim();
  expect(diServer()).toEqual({ gardu: ['sebelum'], A: ['a1', 'a2', 'a3'] });
});

test('a new photo follows the stored ones that are kept', async () => {
  await buat();
  await kirim();
  const edit = await bukaEdit();
  edit.hapus('A', 0);
  edit.tambah('A', await foto('a3'));
  edit.hapus('gardu', 0);
  edit.tambah('gardu', await foto('pengganti'));
  await edit.simpan();

  await kirim();
  expect(diServer()).toEqual({ gardu: ['pengganti'], A: ['a2', 'a3'], B: ['b1'] });
});

test('a delivered photo that was removed does not come back with the next edit', async () => {
  await buat();
  await kirim();
  const edit = await bukaEdit();
  edit.hapus('A', 0);
  edit.tambah('B', await foto('b2'));
  await edit.simpan();
  await kirim({ denganFoto: false });

  // This copy is read while a photo is on its way, so the form completes it from the queue.
  await (await bukaEdit()).simpan();
  await kirim();
  expect(diServer()).toEqual({ gardu: ['sebelum'], A: ['a2'], B: ['b1', 'b2'] });
});

test.each([
  ['goes', "status = 'pending'"],
  ['was refused, and goes again', "status = 'failed_permanent'"],
])(
  'a photo that an edit takes out doesn’t come back when that edit %s after the phone has cleared delivered photos away',
  async (_, kolom) => {
    await buat();
    await kirim();
    setSinyal(false);
    const edit = await bukaEdit();
    edit.hapus('A', 0);
    await edit.simpan();
    await getDb().run(`UPDATE mutation_queue SET ${kolom} WHERE type LIKE '%.edit'`);
    await getDb().run('UPDATE foto_upload_queue SET seen_in_place = 1');
    await purgeSuccessful(Date.now() + 4 * DAY_MS);
    for (const { id: ditolak } of await getMutations({ status: 'failed_permanent' })) await ulangiMutasi(ditolak);
    await kirim();
    expect(diServer()).toEqual({ ...SEMULA, A: ['a2'] });
  },
);

test('a picture that two rows have doesn’t come back to the one that it was taken out of', async () => {
  await buat();
  const kembar = await bukaEdit();
  kembar.hapus('B', 0);
  kembar.tambah('B', await foto('a1'));
  await kembar.simpan();
  await kirim();
  const edit = await bukaEdit();
  edit.hapus('A', 0);
  await edit.simpan();
  await kirim();
  const lagi = performance.now() + 3 * MINUTE_MS;
  jest.spyOn(performance, 'now').mockReturnValue(lagi);
  await kirim();
  jest.restoreAllMocks();
  expect(diServer()).toEqual({ ...SEMULA, A: ['a2'], B: ['a1'] });
});

test('photos that arrive late replace none that somebody has added to the report or its evidence meanwhile', async () => {
  await buat();
  await kirim({ denganFoto: false });
  const tempat = { ...TEMPAT, resourceId: id };
  const parentChildId = standIn.server.state.laporan[RUTE].get(id)!.eviden![0]!.id;
  await rekanMenambah(await foto('rekan'), tempat);
  await rekanMenambah(await foto('rekan-a'), { ...tempat, parentChildId });
  // Another one comes between two tries.
  standIn.server.fail({ path: '/api/photos/upload', how: 'drop-before', times: 5 });
  await kirimFoto();
  await rekanMenambah(await foto('lagi'), { ...tempat, index: 1 });
  await retryAllFailed();
  await kirim();
  const { gardu, A } = diServer() as Record<string, string[]>;
  expect([gardu!.sort(), A!.sort()]).toEqual([
    ['lagi', 'rekan', 'sebelum'],
    ['a1', 'a2', 'rekan-a'],
  ]);
});

test('evidence in another order leaves the phone as soon as other photos: an edit would bring back what somebody has taken out', async () => {
  await buat();
  await kirim({ denganFoto: false });
  await setAntrean('a1', `next_retry_at = ${Date.now() + MINUTE_MS}`);
  await kirimFoto();
  await retryAllFailed();
  await kirim();
  expect(diServer()).toEqual({ ...SEMULA, A: ['a2', 'a1'] });
  const nanti = performance.now() + 3 * MINUTE_MS;
  jest.spyOn(performance, 'now').mockReturnValue(nanti);
  await kirim();
  jest.restoreAllMocks();
  await purgeSuccessful(Date.now() + 4 * DAY_MS);
  expect(await semuaBaris()).toEqual([]);
});

test('an edit of evidence that the server fails for, and whose record can’t be read later, only waits for a signal', async () => {
  await buat();
  await kirim();
  const edit = await bukaEdit();
  edit.terangkan('A', 'Baru');
  await edit.simpan();
  setSinyal(true);
  const alasan = async () => {
    await kirimPerubahan();
    await getDb().run('UPDATE mutation_queue SET created_at = 0, next_retry_at = NULL');
    return (await bacaTerbaru(pemeliharaanGarduApi, id)).alasanMacet;
  };
  const pulih = standIn.server.fail({ path: '/api/mutations/batch', how: { status: 500 }, times: 9 });
  expect(await alasan()).toBe('Server merespons dengan status 500');
  pulih();
  standIn.server.fail({ path: '/', how: 'drop-before', times: 99 });
  expect(await alasan()).toBeNull();
});

/** A colleague sends an edit of the evidence as he has read it, with more rows. Something may happen in between. */
async function rekanMengedit(
  tambahan: object[],
  sementara = async () => {},
  keterangan: Record<string, string> = {},
): Promise<void> {
  const rekan = await pelapor(standIn.server, 'kiki', RUTE);
  const { body } = await rekan.send(`GET /api/laporan-${RUTE}/${id}/detail`);
  const lama = (body as { eviden: Record<string, unknown>[] }).eviden.map((baris) => ({
    tempClientId: baris.id,
    jenis: baris.jenis,
    keterangan: keterangan[baris.jenis as string] ?? null,
    fotoSebelumUrls: baris.fotoSebelumUrls,
  }));
  await sementara();
  standIn.server.state.laporan[RUTE].get(id)!.status = 'DRAFT';
  const { status } = await rekan.ubah(id, {}, { children: { eviden: [...lama, ...tambahan] } });
  expect(status).toBe('ok');
}

test.each([
  ['come back when he can’t have seen them', 2, SEMULA],
  ['stay out when they have been there for longer', 15, { ...SEMULA, A: [], B: [] }],
])('photos that arrive while a colleague’s edit is on its way, which wipes them, %s', async (_, menit, akhirnya) => {
  await buat();
  await kirim({ denganFoto: false });
  await rekanMengedit([], kirim);
  expect(diServer()).toEqual({ ...SEMULA, A: [], B: [] });
  const [mulai, jam] = [performance.now(), Date.now()];
  jest.spyOn(performance, 'now').mockReturnValue(mulai + menit * MINUTE_MS);
  jest.spyOn(Date, 'now').mockReturnValue(jam + menit * MINUTE_MS);
  await kirim();
  jest.restoreAllMocks();
  expect(diServer()).toEqual(akhirnya);
  await purgeSuccessful(Date.now() + 4 * DAY_MS);
  expect((await semuaBaris()).filter(({ status }) => status === 'success')).toEqual([]);
});

describe('while a colleague adds a row of evidence, an edit', () => {
  const rekanMenambahBaris = () => rekanMengedit([{ jenis: 'Rekan' }]);

  async function rekanMemotret(): Promise<void> {
    const parentChildId = standIn.server.state.laporan[RUTE].get(id)!.eviden!.at(-1)!.id;
    await rekanMenambah(await foto('rekan'), { ...TEMPAT, resourceId: id, parentChildId });
  }

  beforeEach(async () => {
    await buat();
    await kirim();
  });

  test('of another field leaves it there', async () => {
    const edit = await bukaEdit();
    edit.catat('Diganti');
    await edit.simpan();
    await rekanMenambahBaris();
    await kirim();
    expect(diServer()).toEqual({ ...SEMULA, Rekan: [] });
    expect(standIn.server.state.laporan[RUTE].get(id)!.keterangan).toBe('Diganti');
  });

  type Edit = Awaited<ReturnType<typeof bukaEdit>>;
  test.each<[string, (edit: Edit) => unknown, object]>([
    [
      'adds a photo to another row',
      async (edit) => edit.tambah('A', await foto('a3')),
      { ...SEMULA, A: ['a1', 'a2', 'a3'], Rekan: ['rekan'] },
    ],
    ['takes out all others', (edit) => ['A', 'B'].forEach(edit.hapusBaris), { gardu: SEMULA.gardu, Rekan: ['rekan'] }],
  ])('that %s leaves it there too', async (_, ubah, akhirnya) => {
    const edit = await bukaEdit();
    await ubah(edit);
    await edit.simpan();
    await rekanMenambahBaris();
    await rekanMemotret();
    await kirim();
    expect(diServer()).toEqual(akhirnya);
  });

  test('that corrects a remark of his waits for its author’s decision, and then leaves the others', async () => {
    const keterangan = () => standIn.server.state.laporan[RUTE].get(id)!.eviden!.map((baris) => baris.keterangan);
    const edit = await bukaEdit();
    edit.terangkan('A', 'saya');
    edit.tambah('B', await foto('b2'));
    await edit.simpan();
    await rekanMengedit([{ jenis: 'Rekan' }], async () => {}, { A: 'rekan', B: 'Bocor' });
    await kirim();
    const [ditolak] = await getMutations({ status: 'failed_permanent' });
    expect(ditolak!.last_error).toMatch(/HP lain: A\. Coba ulang/);
    expect(keterangan().slice(0, 2)).toEqual(['rekan', 'Bocor']);

    await ulangiMutasi(ditolak!.id);
    await kirim();
    expect(keterangan()).toEqual(['saya', 'Bocor', null]);
    expect(diServer()).toEqual({ ...SEMULA, B: ['b1', 'b2'], Rekan: [] });
  });

  test.each<[string, (edit: Edit) => unknown, object]>([
    ['still stands', () => {}, SEMULA],
    ['its author has removed since', (edit) => edit.hapusBaris('A'), { gardu: SEMULA.gardu }],
  ])(
    'that clashes at a row that %s goes again beside his later photo, and his next edit keeps both',
    async (_, ubah, sisa) => {
      const ditolak = await bukaEdit();
      ditolak.terangkan('A', 'saya');
      ditolak.tambah('B', await foto('b2'));
      await ditolak.simpan();
      await rekanMengedit([], async () => {}, { A: 'rekan' });
      await kirim();
      const lain = await bukaEdit();
      ubah(lain);
      lain.tambah('B', await foto('b3'));
      await lain.simpan();
      await kirim();
      await ulangiMutasi((await getMutations({ status: 'failed_permanent' }))[0]!.id);
      await kirim();
      setSinyal(false);
      const berikut = await bukaEdit();
      berikut.terangkan('B', 'Bocor');
      await berikut.simpan();
      await kirim();
      expect(diServer()).toEqual({ ...sisa, B: ['b1', 'b3', 'b2'] });
    },
  );

  test('that adds one of the same kind keeps both', async () => {
    const edit = await bukaEdit();
    edit.tambahBaris('Rekan');
    edit.tambah('Rekan', await foto('saya'));
    await edit.simpan();
    await rekanMenambahBaris();
    await rekanMemotret();
    await kirim();
    expect(diServer()).toEqual({ ...SEMULA, Rekan: ['saya'], 'Rekan 2': ['rekan'] });
  });
});

describe.each([
  ['nobody has edited the report', 0],
  ['somebody has edited it too', 1],
])('a photo that reaches a row of evidence after an edit was begun stays when %s and the edit', (_, versiLebih) => {
  test.each<[string, (edit: Awaited<ReturnType<typeof bukaEdit>>) => unknown, object]>([
    ['doesn’t touch it', (edit) => edit.catat('Diganti'), { A: ['a1', 'a2', 'rekan'] }],
    ['changes it too', async (edit) => edit.tambah('A', await foto('a3')), { A: ['a1', 'a2', 'a3', 'rekan'] }],
    ['takes a photo out of it', (edit) => edit.hapus('A', 0), { A: ['a2', 'rekan'] }],
    ['removes the row', (edit) => edit.hapusBaris('A'), { A: ['rekan'] }],
    [
      'gives the row another kind, and its old kind to a new one',
      async (edit) => {
        edit.gantiJenis('A', 'C');
        edit.tambahBaris('A');
        edit.tambah('A', await foto('a3'));
      },
      { A: ['a3'], C: ['a1', 'a2', 'rekan'] },
    ],
  ])('%s', async (_, ubah, akhirnya) => {
    await buat();
    await kirim();
    const edit = await bukaEdit();
    await ubah(edit);
    await edit.simpan();
    const laporan = standIn.server.state.laporan[RUTE].get(id)!;
    const parentChildId = laporan.eviden![0]!.id;
    await rekanMenambah(await foto('rekan'), { ...TEMPAT, resourceId: id, index: 2, parentChildId });
    laporan.updatedAt = new Date(Date.parse(laporan.updatedAt) + versiLebih).toISOString();
    await kirim();
    const urut = Object.entries(diServer()).map(([jenis, daftar]) => [jenis, (daftar as string[]).sort()]);
    expect(Object.fromEntries(urut)).toEqual({ gardu: SEMULA.gardu, B: SEMULA.B, ...akhirnya });
  });
});

describe.each<[string, boolean, () => unknown]>([
  ['waits', false, () => {}],
  ['waits for a report that had not arrived when this one was opened', true, () => {}],
  ['has arrived without its photos', false, () => kirim({ denganFoto: false })],
  ['has arrived', false, () => kirim()],
])('what another form of the report has added, and that %s, stays when this one', (_, terbukaDulu, sementara) => {
  type Edit = Awaited<ReturnType<typeof bukaEdit>>;
  test.each<[string, (edit: Edit) => unknown, object]>([
    ['changes only the note', (edit) => edit.catat('Diganti'), {}],
    ['adds evidence too', async (edit) => edit.tambah('B', await foto('b2')), { B: ['b1', 'b2'] }],
    ['takes evidence out', (edit) => edit.hapus('A', 0), { A: ['a2', 'lain-a'] }],
    ['removes a row', (edit) => edit.hapusBaris('A'), { A: ['lain-a'] }],
  ])('%s', async (_, ubah, hasil) => {
    await buat();
    const dulu = terbukaDulu && (await bukaEdit());
    await kirim();
    const edit = dulu || (await bukaEdit());
    const lain = await bukaEdit();
    lain.tambah('gardu', await foto('lain'));
    lain.tambah('A', await foto('lain-a'));
    lain.tambahBaris('C');
    lain.tambah('C', await foto('c1'));
    await lain.simpan();
    await sementara();

    await ubah(edit);
    await edit.simpan();
    await kirim();
    const utuh = { gardu: ['sebelum', 'lain'], A: ['a1', 'a2', 'lain-a'], B: ['b1'], C: ['c1'] };
    expect(diServer()).toEqual({ ...utuh, ...hasil });
  });
});

test('an edit leaves a colleague’s photo whose picture its author has in another row', async () => {
  await buat();
  await kirim();
  const edit = await bukaEdit();
  edit.hapus('A', 0);
  await edit.simpan();
  const parentChildId = standIn.server.state.laporan[RUTE].get(id)!.eviden![0]!.id;
  await rekanMenambah(await foto('b1'), { ...TEMPAT, resourceId: id, index: 2, parentChildId });
  await kirim();
  expect(diServer()).toEqual({ ...SEMULA, A: ['a2', 'b1'] });
});

test('a row that a colleague has removed doesn’t come back from a copy that the full phone couldn’t renew', async () => {
  await buat();
  await kirim();
  const pertama = await bukaEdit();
  pertama.tambahBaris('C');
  pertama.tambah('C', await foto('c1'));
  await pertama.simpan();
  await kirim();
  const laporan = standIn.server.state.laporan[RUTE].get(id)!;
  const eviden = laporan.eviden!.filter(({ jenis }) => jenis !== 'C');
  Object.assign(laporan, { eviden, updatedAt: nowIsoUtc(Date.now() + 1000) });
  databaseFaults.add(/INTO offline_downloads/);
  const kedua = await bukaEdit();
  databaseFaults.clear();
  kedua.tambah('A', await foto('a3'));
  await kedua.simpan();
  await kirim();
  expect(diServer()).toEqual({ ...SEMULA, A: ['a1', 'a2', 'a3'] });
});

test('a removed row that stays for a colleague’s photos is no reason to refuse the next edit', async () => {
  await buat();
  await kirim();
  const pertama = await bukaEdit();
  pertama.hapusBaris('A');
  await pertama.simpan();
  const parentChildId = standIn.server.state.laporan[RUTE].get(id)!.eviden![0]!.id;
  await rekanMenambah(await foto('rekan'), { ...TEMPAT, resourceId: id, index: 2, parentChildId });
  await kirim();
  setSinyal(false);
  const kedua = await bukaEdit();
  kedua.tambah('B', await foto('b2'));
  await kedua.simpan();
  await kirim();
  expect(diServer()).toEqual({ gardu: SEMULA.gardu, A: ['rekan'], B: ['b1', 'b2'] });
});

// With MIX_RUNS and MIX_SEED it tries others, as the disaster mixes do.
test.each(SEEDS)(
  'evidence has the photos that an officer and colleagues have left there, with seed %i',
  async (seed) => {
    const acak = createRandom(seed);
    const mungkin = (peluang: number) => acak.next() < peluang;
    const harus: Record<string, Set<string>> = { A: new Set(['a1', 'a2']), B: new Set(['b1']) };
    /** Who takes a picture out of a row may mean also the one that a colleague adds there while this edit waits. */
    const dibuang: Record<string, Set<string>> = { A: new Set(), B: new Set() };
    const cerita: string[] = [];

    /** On a thin line, photos are lost on their way, and so are the answers to them. */
    async function kirimRapuh(pilihan: { denganFoto?: boolean } = {}): Promise<void> {
      const how = acak.pick(['drop-after', 'drop-before'] as const);
      const pulih = standIn.server.fail({ path: '/api/photos/upload', how, times: acak.pick([0, 1, 2]) });
      await resumeAllForNetworkRecovery();
      await kirim(pilihan);
      pulih();
      cerita.push(`sent, ${how}`);
    }

    async function ubah(jenis: string, nama: string): Promise<void> {
      setSinyal(mungkin(0.5));
      const edit = await bukaEdit();
      if (!edit.punya(jenis)) edit.tambahBaris(jenis);
      const lama = await edit.nama(jenis);
      const tanpaBaris = mungkin(0.2);
      const ke = mungkin(0.4) ? Math.floor(acak.next() * lama.length) : -1;
      const dihapus = tanpaBaris ? lama : lama.slice(ke, ke + 1);
      const tersisa = tanpaBaris ? [] : lama.filter((_, nomor) => nomor !== ke);
      const ubahan = tanpaBaris ? 'removed' : lama[ke] ? `without ${lama[ke]}` : `with ${nama}`;
      cerita.push(`edit of ${jenis}, which has ${lama.join()}: ${ubahan}`);
      if (tanpaBaris) edit.hapusBaris(jenis);
      else if (lama[ke]) edit.hapus(jenis, ke);
      else edit.tambah(jenis, await foto(nama));
      for (const satu of dihapus.filter((foto) => !tersisa.includes(foto))) {
        harus[jenis]!.delete(satu);
        dibuang[jenis]!.add(satu);
      }
      if (!tanpaBaris && !lama[ke]) harus[jenis]!.add(nama);
      if (mungkin(0.3)) await kirimRapuh();
      await edit.simpan();
    }

    async function rekan(jenis: string, nama: string): Promise<void> {
      const laporan = standIn.server.state.laporan[RUTE].get(id);
      const baris = laporan?.eviden?.find((satu) => satu.jenis === jenis);
      if (!laporan || !baris) return;
      // He sees what is there, and adds no picture twice.
      if ((diServer()[jenis] as string[]).includes(nama)) return;
      const index = (baris.fotoSebelumUrls as string[]).length;
      await rekanMenambah(await foto(nama), { ...TEMPAT, resourceId: id, index, parentChildId: baris.id });
      if (!dibuang[jenis]!.has(nama)) harus[jenis]!.add(nama);
      if (mungkin(0.4)) laporan.updatedAt = new Date(Date.parse(laporan.updatedAt) + 1).toISOString();
      cerita.push(`a colleague adds ${nama} to ${jenis}`);
    }

    await buat();
    for (let ke = 0; ke < 14; ke += 1) {
      const jenis = acak.pick(['A', 'B']);
      const langkah = [
        () => ubah(jenis, chooseName({ seed, random: acak }, `n${ke}`)),
        () => rekan(jenis, chooseName({ seed, random: acak }, `r${ke}`)),
        () => kirimRapuh({ denganFoto: mungkin(0.7) }),
      ];
      await acak.pick(langkah)();
    }
    for (let kali = 0; kali < 3; kali += 1) {
      await resumeAllForNetworkRecovery();
      await kirim();
    }
    const { eviden } = standIn.server.state.laporan[RUTE].get(id)!;
    const urut = (nama: Iterable<unknown> = []) => [...nama].sort();
    /** A removed row that stays for a colleague's photos stands beside a new one of its kind. */
    const semua = (jenis: string) =>
      urut(eviden!.flatMap((baris) => (baris.jenis === jenis ? nama(baris.fotoSebelumUrls) : [])));
    // Of equal pictures nobody can tell which one was taken out, but none of those that should be there is missing.
    const dinilai = (jenis: string) =>
      hasFewPictures(seed) ? urut(harus[jenis]).filter((satu) => semua(jenis).includes(satu)) : semua(jenis);
    expect({ cerita, A: dinilai('A'), B: dinilai('B') }).toEqual({ cerita, A: urut(harus.A), B: urut(harus.B) });
  },
);

test('a colleague’s photo that is still on its way finds its row after an edit whose own photos also wait', async () => {
  await buat();
  await kirim({ denganFoto: false });
  await rekanMengedit([]);
  const parentChildId = standIn.server.state.laporan[RUTE].get(id)!.eviden![0]!.id;
  const edit = await bukaEdit();
  edit.tambah('A', await foto('a3'));
  await edit.simpan();
  await kirim();
  await rekanMenambah(await foto('rekan'), { ...TEMPAT, resourceId: id, index: 3, parentChildId });
  expect(diServer()).toEqual({ ...SEMULA, A: ['a1', 'a2', 'a3', 'rekan'] });
});

test('queued photos follow their row when an edit gives it another id on the server', async () => {
  await buat();
  await kirim({ denganFoto: false });
  const edit = await bukaEdit();
  edit.terangkan('A', 'Bocor');
  await edit.simpan();
  // The server finds none of the rows that the edit names, so it makes new ones.
  standIn.server.state.laporan[RUTE].get(id)!.eviden = [];
  await kirim();
  expect(diServer()).toEqual(SEMULA);
});

test('a photo finds its row that an earlier version of the app has queued under the row’s first name', async () => {
  await buat();
  await kirim({ denganFoto: false });
  const lama = await bukaEdit();
  lama.tambah('A', await foto('a3'));
  await lama.simpan();
  const idA = standIn.server.state.laporan[RUTE].get(id)!.eviden![0]!.id;
  for (const kolom of ['payload', 'optimistic_snapshot']) {
    await getDb().run(`UPDATE mutation_queue SET ${kolom} = replace(${kolom}, ?, ?) WHERE type LIKE '%.edit'`, [
      `"tempClientId":"${idA}"`,
      '"tempClientId":"kunci-A"',
    ]);
  }
  await setAntrean('a3', "parent_child_temp_id = 'kunci-A', parent_child_id = NULL");

  const edit = await bukaEdit();
  edit.tambah('A', await foto('a4'));
  await edit.simpan();
  await kirim();
  expect(diServer()).toEqual({ ...SEMULA, A: ['a1', 'a2', 'a3', 'a4'] });
});

test('on a shared phone, evidence doesn’t wait for a colleague’s edit, and outlives it', async () => {
  await buat();
  await kirim({ denganFoto: false });
  standIn.signIn('kiki');
  standIn.server.state.laporan[RUTE].get(id)!.status = 'DRAFT';
  const edit = await bukaEdit();
  edit.hapus('A', 0);
  edit.tambah('A', await foto('a3'));
  await edit.simpan();

  standIn.signIn('eko');
  await kirim();
  expect(diServer()).toEqual({ ...SEMULA, A: ['a2'] });
  standIn.signIn('kiki');
  await kirim();
  expect(diServer()).toEqual({ ...SEMULA, A: ['a2', 'a3'] });
});

describe('an edit wipes no evidence that its copy of the report knows nothing of', () => {
  test('delivered after the copy was made on the phone', async () => {
    await buat();
    await kirim();
    setSinyal(false);
    await (await bukaEdit()).simpan();
    await kirim();
    expect(diServer()).toEqual(SEMULA);
  });

  test('delivered after the copy was read from the server', async () => {
    await buat();
    await kirim({ denganFoto: false });
    await baca();
    await kirim();
    setSinyal(false);
    await (await bukaEdit()).simpan();
    await kirim();
    expect(diServer()).toEqual(SEMULA);
  });

  test('delivered while the form is open', async () => {
    await buat();
    const edit = await bukaEdit();
    await kirim();
    await edit.simpan();
    await kirim();
    expect(diServer()).toEqual(SEMULA);
  });

  test('the second photo of a row arrived before the first', async () => {
    await buat();
    await setAntrean('a1', "status = 'failed'");
    await kirim();
    expect(diServer().A).toEqual(['a2']);
    await (await bukaEdit()).simpan();
    await setAntrean('a1', "status = 'pending'");
    await kirim();
    expect(diServer().A).toEqual(['a2', 'a1']);
  });

  test('being uploaded at the moment of the save', async () => {
    await buat();
    await kirim({ denganFoto: false });
    await setAntrean('b1', "status = 'in_progress'");
    await (await bukaEdit()).simpan();
    await kirim();
    expect(diServer()).toEqual(SEMULA);
  });

  test('the form stays closed when the queue has forgotten a delivered photo, or the copy has no rows', async () => {
    await buat();
    const salinan = await baca();
    await getDb().run('DELETE FROM foto_upload_queue');
    expect(await muatIsian(salinan)).toBe('tidak-lengkap');
    expect(await muatIsian({ laporan: salinan.laporan })).toBe('offline');
  });
});

describe('over a weak signal', () => {
  /** Photos reach the server only after the returned function was called. */
  function tahanUnggahan(): () => void {
    const { fetch } = globalThis;
    let lepas = () => {};
    const sampai = new Promise<void>((resolve) => (lepas = resolve));
    jest.spyOn(globalThis, 'fetch').mockImplementation(async (alamat, isi) => {
      if ((alamat as string).endsWith('/photos/upload')) await sampai;
      return fetch(alamat, isi);
    });
    return lepas;
  }
  afterEach(() => jest.restoreAllMocks());

  const sedangDikirim = () => getDb().all("SELECT id FROM foto_upload_queue WHERE status = 'in_progress'");

  type Edit = Awaited<ReturnType<typeof bukaEdit>>;
  const tetap = () => {};
  test.each<[string, (edit: Edit) => unknown, 'edit' | 'foto', unknown]>([
    ['kept, stay once', tetap, 'edit', SEMULA],
    ['removed, don’t come back', (edit) => edit.hapus('A', 0), 'edit', { ...SEMULA, A: ['a2'] }],
    ['retried by hand, aren’t wiped', () => retryAllFailed(), 'foto', SEMULA],
  ])('photos that are still uploading when their edit is saved, and are %s', async (_, ubah, dulu, hasil) => {
    await buat();
    await kirim({ denganFoto: false });
    const lepas = tahanUnggahan();
    const mengirim = kirimFoto();
    await until(async () => (await sedangDikirim()).length === 5);
    const edit = await bukaEdit();
    await ubah(edit);
    await edit.simpan();

    if (dulu === 'edit') await kirim({ denganFoto: false });
    lepas();
    await mengirim;
    await kirim();
    expect(diServer()).toEqual(hasil);
  });

  test.each([
    ['still waits', true, ''],
    ['still waits, without a signal', false, ''],
    ['has got no answer', true, "error_category = 'transient'"],
  ])(
    'photos that upload while a new report’s first edit is saved outlive the second when the first one %s',
    async (_, sinyal, kolom) => {
      await buat();
      // The form is filled while only the phone has the report.
      const pertama = await bukaEdit();
      pertama.catat('Diganti');
      await kirim({ denganFoto: false });
      const lepas = tahanUnggahan();
      const mengirim = kirimFoto();
      await until(async () => (await sedangDikirim()).length === 5);
      await pertama.simpan();
      lepas();
      await mengirim;

      if (kolom) await setEdit(kolom);
      setSinyal(sinyal);
      const kedua = await bukaEdit();
      kedua.tambah('A', await foto('a3'));
      await kedua.simpan();
      await kirim();
      expect(diServer()).toEqual({ ...SEMULA, A: ['a1', 'a2', 'a3'] });
    },
  );

  test('photos that are delivered while their edit is being saved aren’t wiped', async () => {
    await buat();
    await kirim({ denganFoto: false });
    const edit = await bukaEdit();
    edit.tambah('A', await foto('a3'));
    const { copy } = files;
    jest.spyOn(files, 'copy').mockImplementationOnce(async (...berkas) => {
      setSinyal(true);
      await kirimFoto();
      setSinyal(false);
      return copy(...berkas);
    });
    await edit.simpan();
    await kirim();
    expect(diServer()).toEqual({ ...SEMULA, A: ['a1', 'a2', 'a3'] });
  });

  test('a photo whose answer was lost is in the next edit’s form once', async () => {
    await buat();
    await kirim({ denganFoto: false });
    await setAntrean('a2', `next_retry_at = ${Date.now() + 60_000}`);
    standIn.server.fail({ path: '/api/photos/upload', how: 'drop-after', times: 9 });
    await kirimFoto();
    const edit = await bukaEdit();
    expect([edit.banyak('gardu'), edit.banyak('A'), edit.banyak('B')]).toEqual([1, 2, 1]);
    // The report itself tells which of the photos that were sent have arrived.
    expect(standIn.asked().filter((alamat) => alamat.includes('attach'))).toHaveLength(1);
    await edit.simpan();
    await kirim();
    expect(diServer()).toEqual(SEMULA);
  });

  const setEdit = (kolom: string) => getDb().run(`UPDATE mutation_queue SET ${kolom} WHERE type LIKE '%.edit'`);

  test.each([
    ['conflict', 0],
    ['failed_permanent', 3],
  ])('photos wait behind an edit that ends as %s, and %i of them show as held', async (status, tertahan) => {
    await buat();
    await kirim({ denganFoto: false });
    await (await bukaEdit()).simpan();
    await setEdit(`status = '${status}', next_retry_at = ${Date.now() + 60_000}`);
    await kirim();
    expect(diServer()).toEqual({ gardu: ['sebelum'], A: [], B: [] });
    expect(await listHeldFotoIds()).toHaveLength(tertahan);

    await setEdit("status = 'pending', next_retry_at = NULL");
    await kirim();
    expect(diServer()).toEqual(SEMULA);
  });

  test('the photo of a refused edit outlives the next edit’s', async () => {
    await buat();
    await kirim();
    const ditolak = await bukaEdit();
    ditolak.tambah('A', await foto('a3'));
    ditolak.tambah('gardu', await foto('lagi'));
    await ditolak.simpan();
    await setEdit("status = 'failed_permanent', error_category = 'validation'");

    setSinyal(true);
    const edit = await bukaEdit();
    edit.tambah('A', await foto('a4'));
    edit.tambah('gardu', await foto('lain'));
    await edit.simpan();
    await kirim();
    expect(diServer()).toEqual({ gardu: ['sebelum', 'lain'], A: ['a1', 'a2', 'a4'], B: ['b1'] });
    expect(await getDb().all("SELECT id FROM foto_upload_queue WHERE status = 'pending'")).toHaveLength(2);
  });
});
