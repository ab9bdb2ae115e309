/*
 * Drives measurement reports from the filled form through the phone's two queues to a test server,
 * and checks both the phone's own copy and the server's record. Tests start without a signal, so
 * creates and edits wait until `antar`, `kirimSemua` or `kirimPerubahan` runs with the signal on.
 * The helpers share one `standIn` server: `isianLengkap` fills a form, `buka` reads the report
 * back as an edit would, and `diServer` gives the record that a test inspects or alters to play a
 * colleague. The order of opening, editing, altering and delivering is what makes each conflict,
 * so moving one of these steps changes what a test proves.
 */
import { v7 as uuidv7 } from 'uuid';

import { pengukuranGarduApi } from '@/features/gardu/data/pengukuran';
import { isianGarduBaru } from '@/features/gardu/form/isian';
import { ulangiMutasi } from '@/features/sync-status/perbaikan/antrean';
import { newPhoto, type Photos } from '@/shared/form/photos';
import { isTakenOut } from '@/shared/foto-queue/queue/baris';
import { getFotoAntrean, idAntreanFotoLaporan } from '@/shared/foto-queue/queue/hitung';
import { retryAllFailed, retryFailed } from '@/shared/foto-queue/queue/ulang';
import { runLaporanAction } from '@/shared/laporan/aksi';
import { bacaTerbaru } from '@/shared/laporan/baca-terbaru';
import { getMutations } from '@/shared/mutation-queue/queue/baca';
import { tickSekali as kirimPerubahan } from '@/shared/mutation-queue/worker/worker';
import { HOUR_MS } from '@/shared/util/durasi';
import { semuaBaris } from '@/testing/foto-rows';
import { fotoKirim, kirimSemua, rekanMenambah, setSinyal } from '@/testing/laporan';
import { emptyPhone } from '@/testing/phone';
import { withStandIn } from '@/testing/stand-in';

import { pelapor } from '../../../server/testing/laporan';
import { FASE_KEYS } from './aturan/fase';
import { isianDariLaporan } from './form/dari-rekaman';
import { bacaMulaiUkur, isianBaru, susunJurusanPayload, type IsianUkur } from './form/isian';
import { hapusJurusan, tempatFoto } from './form/jurusan';
import { editPengukuran, createPengukuranGarduV2 } from './kirim';
import { pengukuranWilayahMemory } from './wilayah-memory';

const standIn = withStandIn();
/**
 * Text, as the form holds typed readings. Three directions with these values add up to r 30, s 60,
 * t 90 and n 12 on the server. The voltages `ff` and `fn` aren't summed.
 */
const NILAI = { r: '10', s: '20', t: '30', n: '4', ff: '400', fn: '230' };
/**
 * A create takes the default, a new id. An edit must pass the id of the report that it changes.
 */
const asal = (id = uuidv7()) => ({ id, draftId: null, progress: () => {} });
/**
 * This is the server's live record, not a copy: assigning to it changes what the next request
 * meets. Before the report has arrived it is undefined, despite the `!`.
 */
const diServer = (id: string) => standIn.server.state.laporan['pengukuran-gardu'].get(id)!;

beforeEach(async () => {
  await emptyPhone();
  standIn.signIn('fajar');
  setSinyal(false);
});

/**
 * Keys the photos as the form does: "r" at the busbar, "<id>|r" in a direction. Each photo is made
 * from a fresh uuid, so that a later call for the same place gives a replacement and not the same
 * photo again.
 */
async function foto(jurusanId: string | null, fase: readonly string[] = FASE_KEYS): Promise<Photos> {
  const tempat = fase.map(async (satu) => {
    const { uri } = await fotoKirim(uuidv7());
    return [tempatFoto(jurusanId, satu), [newPhoto({ uri, width: 4, height: 3, source: 'gallery' })]];
  });
  return Object.fromEntries(await Promise.all(tempat)) as Photos;
}

/** Three directions, and what was entered at the busbar before. */
async function isianLengkap(): Promise<IsianUkur> {
  const mulai = bacaMulaiUkur({ waktu: 'Siang' });
  const gardu = isianGarduBaru({ up3: 'Lawaro', ulp: 'Lawaro Kota' }, { kind: 'new' }, mulai);
  // The differing `ff` tells the directions apart after one is removed or moved. The total takes
  // the lowest of them, here 380.
  const jurusan = [400, 390, 380].map((ff) => ({ id: uuidv7(), nilai: { ...NILAI, ff: String(ff) } }));
  // The busbar gets six photos and each direction two, so either mode should send six. The count
  // alone can't tell which set was sent, and the tests also look at the places.
  const semuaFoto = await Promise.all([foto(null), ...jurusan.map(({ id }) => foto(id, ['r', 'fn']))]);
  return {
    ...isianBaru(gardu, '2026-01-05', mulai),
    asetGarduId: 'g1',
    kodeGardu: ' LWK1 ',
    garduSnapshot: { id: 'g1', fasa: 3, kapasitas: 100 },
    modeUkur: 'JURUSAN',
    nilai: NILAI,
    jurusan,
    photos: Object.assign({}, ...semuaFoto) as Photos,
  };
}

/** The record as the detail shows it, and the form that an edit opens with. */
async function buka(id: string, dasar: IsianUkur) {
  // What the record and the queue yield is laid over `dasar`, which fills in just the fields that
  // they don't give. The queue has to be read too, since a photo that hasn't been uploaded is
  // known there and not in the server's record.
  const asli = (await bacaTerbaru(pengukuranGarduApi, id)).data!;
  const antrean = await getFotoAntrean('laporan_pengukuran_gardu', id);
  return { asli, isian: { ...dasar, ...(isianDariLaporan(asli.laporan, antrean) as Partial<IsianUkur>) } };
}

/** A report that waits in the outbox and was withdrawn, so that its officer may edit it. */
async function laporanDitarik() {
  // There is no signal here, so the create and the withdrawal both still wait when the report is
  // opened. The edit that follows is thus based on the phone's own copy.
  const dasar = await isianLengkap();
  const id = await createPengukuranGarduV2(dasar, asal());
  await runLaporanAction({ modul: 'pengukuran_gardu', laporanId: id, action: 'withdraw', from: 'PENDING' });
  return { id, dasar, ...(await buka(id, dasar)) };
}

/**
 * Leaves the signal on. A test that continues offline has to switch it off itself. The number of
 * rounds is fixed, so work that is still queued afterwards shows only in the test's own
 * expectations.
 */
async function antar(): Promise<void> {
  setSinyal(true);
  for (let putaran = 0; putaran < 4; putaran += 1) await kirimSemua();
}

/** A report that has arrived and was sent back, as its officer opens it for the correction. Then the signal goes. */
async function laporanDikembalikan(dasar: IsianUkur, olehServer: (id: string) => void = () => {}) {
  // `olehServer` runs before the report is opened, so its changes belong to what the officer sees
  // and edits. Anything a test alters on the server after this helper returns counts as a change
  // that the officer hasn't seen.
  const id = await createPengukuranGarduV2(dasar, asal());
  await antar();
  diServer(id).status = 'REJECT';
  olehServer(id);
  const dibuka = await buka(id, dasar);
  setSinyal(false);
  return { id, ...dibuka };
}

/**
 * These two tell where a photo's address comes from: the server's once it is stored there, the
 * phone's file while the queued one is shown. The casts let the matchers stand where a string is
 * expected.
 */
const ALAMAT_SERVER = expect.stringContaining('/foto/') as string;
const BERKAS = expect.stringMatching(/^file:/) as string;

test('directions arrive with their totals and each photo in its place, and the busbar stays behind', async () => {
  const isian = await isianLengkap();
  const id = await createPengukuranGarduV2(isian, asal());
  const { laporan } = (await buka(id, isian)).asli;
  // Read before any delivery, so the photo is still a file on the phone. The empty objects match
  // whatever the direction contains, but the list must have three.
  expect(laporan).toMatchObject({ status: 'PENDING', waktu: 'Siang', jurusan: [{ fotoRUrl: BERKAS }, {}, {}] });

  await antar();
  const arah = { fotoRUrl: ALAMAT_SERVER, fotoFnUrl: ALAMAT_SERVER };
  expect(diServer(id)).toMatchObject({
    status: 'PENDING',
    kodeGardu: 'LWK1',
    r: 30,
    s: 60,
    t: 90,
    n: 12,
    ff: 380,
    fn: 230,
    fotoRUrl: null,
    jurusan: isian.jurusan.map(({ id }, posisi) => ({ id, nomor: posisi + 1, ...arah })),
  });
  // Three directions with two photos each. The busbar's six were in the form as well and must not
  // be uploaded, which the null `fotoRUrl` above confirms.
  expect(standIn.server.ledger.photos).toHaveLength(6);
  // `laporan` was read before the delivery, so this compares the power that the phone worked out
  // by itself with the server's.
  expect(laporan.kvaTotal).toBeCloseTo(diServer(id).kvaTotal as number, 2);
});

test('at the busbar the directions stay behind', async () => {
  const id = await createPengukuranGarduV2({ ...(await isianLengkap()), modeUkur: 'INDUK' }, asal());
  await antar();
  // The readings are the busbar's own, 10 and not the sum 30. `fotoFfUrl` proves whose photos
  // came, as the directions have none for `ff`.
  expect(diServer(id)).toMatchObject({ mode: 'INDUK', r: 10, jurusan: [], fotoFfUrl: ALAMAT_SERVER });
  expect(standIn.server.ledger.photos).toHaveLength(6);
});

test('an edit without a signal shows at once, and the queued photos of a removed direction are never sent', async () => {
  const { id, dasar, asli, isian } = await laporanDitarik();
  // `hapusJurusan` returns both the shorter list and the photos without that direction's, and must
  // be spread after `isian` to replace them.
  const diubah: IsianUkur = { ...isian, ...hapusJurusan(isian, isian.jurusan[0]!.id), waktu: 'Malam' };
  await editPengukuran(diubah, asal(id), { asli, ajukanDari: 'DRAFT' });
  const kini = await buka(id, dasar);
  expect(kini.isian.waktu).toBe('Malam');
  // The number follows from the position, so the direction with 390, formerly the second, is now
  // number 1.
  expect(kini.asli.laporan.jurusan).toMatchObject([{ nomor: 1, ff: 390, fotoRUrl: BERKAS }, { nomor: 2 }]);

  await antar();
  expect(diServer(id)).toMatchObject({ status: 'PENDING', waktu: 'Malam', r: 20, jurusan: [{ ff: 390 }, { ff: 380 }] });
  // Two directions are left with two photos each, and r is 10 + 10 = 20. The queue must hold just
  // these four as well: the removed direction's rows are gone, not merely unsent.
  expect(standIn.server.ledger.photos).toHaveLength(4);
  expect(await getFotoAntrean('laporan_pengukuran_gardu', id)).toHaveLength(4);
});

test('an edit that only replaces the photo of a direction shows the new one', async () => {
  const dasar = await isianLengkap();
  const { id, asli, isian } = await laporanDikembalikan(dasar);
  const photos = { ...isian.photos, ...(await foto(isian.jurusan[1]!.id, ['r'])) };
  await editPengukuran({ ...isian, photos }, asal(id), { asli });
  const { jurusan } = (await buka(id, dasar)).asli.laporan;
  // Nothing has been sent since the edit, so the replaced photo shows as a file, while its
  // neighbours keep the addresses that the server gave them.
  expect(jurusan!.map(({ fotoRUrl }) => fotoRUrl)).toEqual([ALAMAT_SERVER, BERKAS, ALAMAT_SERVER]);
});

/** The power of such a measurement has few decimals, of which the server keeps three. */
async function isianSatuFasa(): Promise<IsianUkur> {
  const isian = await isianLengkap();
  // Decimal commas, as an officer types them. The server is expected to have 12.3 for "12,3".
  const jurusan = isian.jurusan.map(({ id }) => ({ id, nilai: { ...NILAI, r: '12,3', fn: '221,5' } }));
  return { ...isian, garduSnapshot: { id: 'g1', fasa: 1, kapasitas: 100 }, jurusan };
}

test('who only corrects the note of a single-phase measurement keeps the readings that a colleague has corrected', async () => {
  const { id, asli, isian } = await laporanDikembalikan(await isianSatuFasa());
  await editPengukuran({ ...isian, keterangan: 'Trafo berdengung' }, asal(id), { asli });
  const dariRekan = diServer(id).jurusan!.map((baris) => ({ ...baris, r: 21.3 }));
  // The colleague's change comes after the edit was queued and before it is sent. The new total is
  // 3 × 21.3 = 63.9, and the later `updatedAt` marks the record as changed since it was opened. An
  // edit of the note must not bring back the 12.3 that it was opened with.
  Object.assign(diServer(id), { jurusan: dariRekan, r: 63.9, updatedAt: new Date(Date.now() + HOUR_MS).toISOString() });
  await antar();
  expect(diServer(id)).toMatchObject({ keterangan: 'Trafo berdengung', r: 63.9, jurusan: [{ r: 21.3 }, {}, {}] });
});

test('of two people who correct a direction each, both are right, and so are the totals', async () => {
  const { id, asli, isian } = await laporanDikembalikan(await isianLengkap());
  const [pertama, ...lain] = isian.jurusan;
  const jurusan = [{ ...pertama!, nilai: { ...pertama!.nilai, r: '15' } }, ...lain];
  await editPengukuran({ ...isian, jurusan }, asal(id), { asli });
  const rekan = await pelapor(standIn.server, 'adi', 'pengukuran-gardu');
  // The colleague sends the whole list, in which the first direction still has the old r of 10.
  // The merge therefore has to go by direction and value: taking either list as a whole would lose
  // one of the corrections.
  const dariRekan = susunJurusanPayload(isian.jurusan).map((baris, ke) => ({
    ...baris,
    ...(ke === 1 && { s: 25, ff: 370 }),
  }));
  expect(await rekan.ubah(id, { jurusan: dariRekan, s: 65, ff: 370 })).toMatchObject({ status: 'ok' });
  await antar();
  // Neither person has sent these totals together: r is 15 + 10 + 10 = 35 from the officer, s is
  // 20 + 25 + 20 = 65 from the colleague, and 370 is now the lowest `ff`.
  const gabungan = { r: 35, s: 65, t: 90, ff: 370, fn: 230, jurusan: [{ r: 15, s: 20 }, { r: 10, s: 25 }, {}] };
  expect(diServer(id)).toMatchObject(gabungan);
  setSinyal(false);
  const { laporan } = (await buka(id, isian)).asli;
  expect(laporan).toMatchObject({ ...gabungan, jurusan: [{ r: 15, fotoRUrl: ALAMAT_SERVER }, { s: 25 }, {}] });
  expect(laporan.kvaTotal).toBeCloseTo(diServer(id).kvaTotal as number, 1);
});

test('after a retry at a direction that both have corrected, its author sees the right power, also without a signal', async () => {
  const { id, asli, isian } = await laporanDikembalikan(await isianLengkap());
  const [pertama, ...lain] = isian.jurusan;
  const jurusan = [{ ...pertama!, nilai: { ...pertama!.nilai, r: '15' } }, ...lain];
  await editPengukuran({ ...isian, jurusan }, asal(id), { asli });
  const dariRekan = susunJurusanPayload(isian.jurusan).map((baris, ke) => (ke === 0 ? { ...baris, r: 99 } : baris));
  // Both have changed the same reading, 15 against 99, so no merge can keep both. The colleague's
  // total is 99 + 10 + 10 = 119.
  await (await pelapor(standIn.server, 'adi', 'pengukuran-gardu')).ubah(id, { jurusan: dariRekan, r: 119 });
  await antar();
  // The delivery has ended in a permanent failure, and the retry is the author's decision for his
  // own value. Then r is 15 + 10 + 10 = 35 on the server, and in the phone's copy as well.
  await ulangiMutasi((await getMutations({ status: 'failed_permanent' }))[0]!.id);
  await antar();
  setSinyal(false);
  const { laporan } = (await buka(id, isian)).asli;
  expect([diServer(id).r, laporan.r]).toEqual([35, 35]);
  expect(laporan.kvaTotal).toBeCloseTo(diServer(id).kvaTotal as number, 1);
});

test('who only corrects the note keeps a colleague’s readings also where the server has the directions in another order', async () => {
  const { id, asli, isian } = await laporanDikembalikan(await isianLengkap(), (kembali) => {
    // The numbers become 2, 4 and 6 and the list is reversed, so neither the number nor the
    // position matches the form's any more. What remains to pair the directions by is the id.
    const jurusan = diServer(kembali).jurusan!.map((baris) => ({ ...baris, nomor: Number(baris.nomor) * 2 }));
    diServer(kembali).jurusan = jurusan.reverse();
  });
  await editPengukuran({ ...isian, keterangan: 'Trafo berdengung' }, asal(id), { asli });
  // The first entry on the server is the last direction of the form. Pairing by position would mix
  // up the two.
  Object.assign(diServer(id).jurusan![0]!, { r: 21.3 });
  diServer(id).updatedAt = new Date(Date.now() + HOUR_MS).toISOString();
  await antar();
  expect(diServer(id)).toMatchObject({ keterangan: 'Trafo berdengung', jurusan: [{ r: 21.3 }, {}, {}] });
});

test('a direction that was removed and measured anew keeps its photos while a colleague changes the note, also with the same readings', async () => {
  const { id, asli, isian } = await laporanDikembalikan(await isianLengkap());
  const [pertama, ...lain] = isian.jurusan;
  const sisa = { ...isian, ...hapusJurusan(isian, pertama!.id) };
  // Same readings, new id. Comparing the readings alone would take this for the direction that was
  // removed, and its new photos could end up without a place.
  const baru = { ...pertama!, id: uuidv7() };
  const photos = { ...sisa.photos, ...(await foto(baru.id, ['r', 'fn'])) };
  await editPengukuran({ ...sisa, jurusan: [baru, ...lain], photos }, asal(id), { asli });
  const updatedAt = new Date(Date.now() + HOUR_MS).toISOString();
  Object.assign(diServer(id), { keterangan: 'Trafo berdengung', updatedAt });
  await antar();
  expect(diServer(id)).toMatchObject({
    keterangan: 'Trafo berdengung',
    jurusan: [{ id: baru.id, fotoRUrl: ALAMAT_SERVER, fotoFnUrl: ALAMAT_SERVER }, {}, {}],
  });
});

test('a single-phase measurement that was withdrawn without a signal can be corrected, since nobody else has changed it', async () => {
  const dasar = await isianSatuFasa();
  const id = await createPengukuranGarduV2(dasar, asal());
  await antar();
  setSinyal(false);
  await runLaporanAction({ modul: 'pengukuran_gardu', laporanId: id, action: 'withdraw', from: 'PENDING' });
  const { asli, isian } = await buka(id, dasar);
  const [pertama, ...lain] = isian.jurusan;
  const jurusan = [{ ...pertama!, nilai: { ...pertama!.nilai, r: '21,3' } }, ...lain];
  await editPengukuran({ ...isian, jurusan }, asal(id), { asli });
  await antar();
  // 21.3 + 12.3 + 12.3 = 45.9. The withdrawal and the correction were both queued offline, and the
  // first must not make the second look like a conflict with somebody else.
  expect(diServer(id)).toMatchObject({ r: 45.9, jurusan: [{ r: 21.3 }, {}, {}] });
});

test.each([
  ['that its officer has withdrawn', false],
  ['that has been corrected before', true],
])(
  'a measurement at the busbar %s can be made by direction without a signal, since nobody else has changed it',
  async (_, dikoreksi) => {
    const lengkap = await isianLengkap();
    const dasar = { ...lengkap, modeUkur: 'INDUK' } as const;
    const id = await createPengukuranGarduV2(dasar, asal());
    await antar();
    // The two ways in which a report becomes editable: sent back and already corrected once, or
    // withdrawn without a signal. In both, the server's record has since changed only through this
    // officer's own work, so the move to directions must go through.
    if (dikoreksi) {
      diServer(id).status = 'REJECT';
      const { asli, isian } = await buka(id, dasar);
      setSinyal(false);
      await editPengukuran({ ...isian, keterangan: 'Malam' }, asal(id), { asli });
      await antar();
      setSinyal(false);
    } else {
      setSinyal(false);
      await runLaporanAction({ modul: 'pengukuran_gardu', laporanId: id, action: 'withdraw', from: 'PENDING' });
    }
    const { asli, isian } = await buka(id, dasar);
    await editPengukuran({ ...isian, modeUkur: 'JURUSAN', jurusan: lengkap.jurusan }, asal(id), { asli });
    await antar();
    expect(diServer(id)).toMatchObject({ mode: 'JURUSAN', jurusan: { length: 3 } });

    // The server has dropped the busbar's photos. Back there, the form must ask for new ones.
    setSinyal(false);
    const { photos } = (await buka(id, dasar)).isian;
    // A direction's place has its id before the bar, so a key without a bar belongs to the busbar.
    expect(Object.keys(photos).filter((tempat) => !tempat.includes('|'))).toEqual([]);
  },
);

test('an edit that moves to directions drops the queued photos of the busbar, which would have no place', async () => {
  const lengkap = await isianLengkap();
  const dasar = { ...lengkap, modeUkur: 'INDUK' } as const;
  const id = await createPengukuranGarduV2(dasar, asal());
  setSinyal(true);
  // Sends the report but not its photos. The busbar's six still wait in the queue when the edit
  // moves the report to directions.
  await kirimPerubahan();
  diServer(id).status = 'REJECT';
  const { asli, isian } = await buka(id, dasar);
  const photos = { ...isian.photos, ...(await foto(lengkap.jurusan[0]!.id, ['r'])) };
  setSinyal(false);
  await editPengukuran({ ...isian, modeUkur: 'JURUSAN', jurusan: lengkap.jurusan, photos }, asal(id), { asli });
  expect((await buka(id, dasar)).asli.laporan.fotoRUrl).toBeNull();
  await antar();
  // A single row is left, the direction's new photo. Had the busbar's rows stayed, the list would
  // be longer.
  expect(await getFotoAntrean('laporan_pengukuran_gardu', id)).toMatchObject([{ status: 'success', phasa: 'r' }]);
});

test('an edit that moves to the busbar drops the directions, their total and their queued photos', async () => {
  const { id, dasar, asli, isian } = await laporanDitarik();
  const photos = { ...isian.photos, ...(await foto(null, ['r'])) };
  await editPengukuran({ ...isian, modeUkur: 'INDUK', nilai: NILAI, photos }, asal(id), { asli });
  const induk = { mode: 'INDUK', r: 10, jurusan: [] };
  // The phone's copy must not keep the power that was worked out from the directions, so it is
  // null until the server gives a new one.
  expect((await buka(id, dasar)).asli.laporan).toMatchObject({ ...induk, kvaTotal: null, fotoRUrl: BERKAS });

  await antar();
  // The edit was made without `ajukanDari`, so the withdrawn report stays a draft. The single
  // upload is the busbar's new photo: the six of the directions were still queued and are dropped.
  expect(diServer(id)).toMatchObject({ ...induk, status: 'DRAFT', fotoRUrl: ALAMAT_SERVER });
  expect(standIn.server.ledger.photos).toHaveLength(1);
});

test('a note that is corrected in one form leaves the busbar as another one has measured it meanwhile', async () => {
  const { id, asli, isian } = await laporanDikembalikan(await isianLengkap());
  const photos = { ...isian.photos, ...(await foto(null, ['r'])) };
  await editPengukuran({ ...isian, modeUkur: 'INDUK', nilai: NILAI, photos }, asal(id), { asli });
  // Starts from the same `isian` and `asli` as the edit before it, so this form still has the
  // directions. Only the note differs from what it was opened with, so neither the mode nor the
  // waiting photo of the busbar may be touched.
  await editPengukuran({ ...isian, keterangan: 'Trafo berdengung' }, asal(id), { asli });
  await antar();
  const induk = { mode: 'INDUK', r: 10, jurusan: [], fotoRUrl: ALAMAT_SERVER };
  expect(diServer(id)).toMatchObject({ ...induk, keterangan: 'Trafo berdengung' });
});

test('an edit of a report that was read before its photos arrived has them, also without a signal afterwards', async () => {
  const dasar = await isianLengkap();
  const id = await createPengukuranGarduV2(dasar, asal());
  setSinyal(true);
  await kirimPerubahan();
  const { asli, isian } = await buka(id, dasar);
  expect(asli.laporan.jurusan![0]!.fotoRUrl).toBeFalsy();
  const semua = dasar.jurusan.flatMap(({ id }) => [`${id}|r`, `${id}|fn`]);
  // The record names no photo yet, so these six places come from the upload queue.
  expect(Object.keys(isian.photos)).toEqual(semua);

  await kirimSemua();
  expect(standIn.server.ledger.photos).toHaveLength(6);
  setSinyal(false);
  // The photos have arrived, but the phone's copy was read before that. Without the queue's
  // finished rows the form would open without them and ask for them again.
  expect(Object.keys((await buka(id, dasar)).isian.photos)).toEqual(semua);
});

test('the last three substations are remembered, each once', async () => {
  for (const kodeGardu of ['A', 'B', 'C', 'B ', 'D']) {
    await pengukuranWilayahMemory.save('u1', { up3: 'Lawaro', ulp: 'Kota', kodeGardu });
  }
  await pengukuranWilayahMemory.save('u1', { up3: 'Lawaro', ulp: '', kodeGardu: 'E' });
  // After A, B and C, the "B " with a space counts as B and moves to the front: B, C, A. D then
  // pushes out A, which gives D, B, C. The save of E leaves the list as it was.
  expect((await pengukuranWilayahMemory.list('u1')).map(({ kodeGardu }) => kodeGardu)).toEqual(['D', 'B', 'C']);
});

test.each([true, false])(
  'a meter’s photo that a colleague has replaced stays replaced although the answer to the old one was lost, by direction: %s',
  async (perJurusan) => {
    const dasar = await isianLengkap();
    const { id: jurusanId } = dasar.jurusan[0]!;
    const tempat = tempatFoto(perJurusan ? jurusanId : null, 'r');
    const photos = { [tempat]: dasar.photos[tempat] } as Photos;
    const id = await createPengukuranGarduV2({ ...dasar, photos, modeUkur: perJurusan ? 'JURUSAN' : 'INDUK' }, asal());
    setSinyal(true);
    await kirimPerubahan();
    // With 'drop-after' the server stores the photo and only the answer is lost, so the phone
    // can't know that it arrived.
    standIn.server.fail({ path: '/api/photos/upload', how: 'drop-after' });
    await kirimSemua();
    const rekan = [newPhoto({ uri: (await fotoKirim('rekan')).uri, width: 4, height: 3, source: 'gallery' })];
    const sasaran = { resourceType: 'laporan_pengukuran_gardu', resourceId: id, group: 'phasa', phasa: 'r', index: 0 };
    await rekanMenambah(rekan, perJurusan ? { ...sasaran, parentChildId: jurusanId } : sasaran);
    const fotoR = () => ({ fotoRUrl: null, ...(perJurusan ? diServer(id).jurusan![0] : diServer(id)) }).fotoRUrl;
    const dariRekan = fotoR();
    const nanti = Date.now() + HOUR_MS;
    // Moves the clock an hour ahead, so that a shorter pause before the next attempt is over.
    const jam = jest.spyOn(Date, 'now').mockImplementation(() => nanti);
    await kirimSemua();
    // Retrying everything at once must leave the colleague's photo in place. Only the retry of
    // this very photo, further down, is a decision to replace it.
    await retryAllFailed(id);
    await kirimSemua();
    expect(fotoR()).toBe(dariRekan);
    for (const foto of await idAntreanFotoLaporan('laporan_pengukuran_gardu', id)) await retryFailed(foto);
    await kirimSemua();
    expect(fotoR()).not.toBe(dariRekan);
    jam.mockRestore();
  },
);

test.each([
  ['never arrived takes the place of a colleague’s', 'drop-before', true],
  ['had arrived goes again once somebody’s edit has brought the earlier one back', 'drop-after', false],
] as const)('a meter’s photo that got no answer and %s', async (_, how, adaDariRekan) => {
  const isian = { ...(await isianLengkap()), photos: await foto(null, ['r']), modeUkur: 'INDUK' } as const;
  const { id, asli, isian: dibuka } = await laporanDikembalikan(isian);
  const yangAda = adaDariRekan ? `/foto/${'c'.repeat(64)}/r.jpg` : diServer(id).fotoRUrl;
  await editPengukuran({ ...dibuka, photos: await foto(null, ['r']) }, asal(id), { asli });
  setSinyal(true);
  await kirimPerubahan();
  standIn.server.fail({ path: '/api/photos/upload', how });
  await kirimSemua();
  // Has to come after the failed upload: with 'drop-after' that upload has already put the new
  // photo in the field, and this takes it out again.
  diServer(id).fotoRUrl = yangAda;
  const nanti = Date.now() + HOUR_MS;
  const jam = jest.spyOn(Date, 'now').mockImplementation(() => nanti);
  await kirimSemua();
  jam.mockRestore();
  expect([yangAda, diServer(id).fotoRUrl]).toEqual([ALAMAT_SERVER, ALAMAT_SERVER]);
  // Both are server addresses, so the difference shows that the new photo was uploaded again and
  // took the place.
  expect(diServer(id).fotoRUrl).not.toBe(yangAda);
});

test('on a shared phone, who finds a colleague’s photo in the place of his own is told before either of them is sent', async () => {
  const isian = { ...(await isianLengkap()), photos: await foto(null, ['r']), modeUkur: 'INDUK' } as const;
  const id = await createPengukuranGarduV2(isian, asal());
  setSinyal(true);
  await kirimPerubahan();
  diServer(id).status = 'REJECT';
  standIn.signIn('eko');
  const { asli, isian: dibuka } = await buka(id, isian);
  setSinyal(false);
  await editPengukuran({ ...dibuka, photos: await foto(null, ['r']) }, asal(id), { asli });

  standIn.signIn('fajar');
  setSinyal(true);
  await kirimSemua();
  // The first row is fajar's, taken out because eko has since put a photo in the same place. Eko's
  // is still waiting, and the null address shows that neither has been sent.
  expect((await semuaBaris()).map(isTakenOut)).toEqual([true, false]);
  expect(diServer(id).fotoRUrl).toBeNull();
});

test.each([true, false])(
  'on a shared phone, a meter’s photo never replaces the newer one of a colleague whose answer was lost too, sent before: %s',
  async (pernahDikirim) => {
    const dasar = await isianLengkap();
    const tempat = tempatFoto(null, 'r');
    const isian = { ...dasar, photos: { [tempat]: dasar.photos[tempat] } as Photos, modeUkur: 'INDUK' } as const;
    const id = await createPengukuranGarduV2(isian, asal());
    setSinyal(true);
    await kirimPerubahan();
    const fotoHilangJawaban = async () => {
      standIn.server.fail({ path: '/api/photos/upload', how: 'drop-after' });
      await kirimSemua();
    };
    if (pernahDikirim) await fotoHilangJawaban();
    diServer(id).status = 'REJECT';

    standIn.signIn('eko');
    const { asli, isian: dibuka } = await buka(id, isian);
    setSinyal(false);
    await editPengukuran({ ...dibuka, photos: await foto(null, ['r']) }, asal(id), { asli });
    setSinyal(true);
    await kirimPerubahan();
    await fotoHilangJawaban();
    // Eko's photo is on the server, although his phone got no answer. From here on, fajar's older
    // one must not replace it by itself.
    const { fotoRUrl: dariEko } = diServer(id);

    standIn.signIn('fajar');
    const nanti = Date.now() + HOUR_MS;
    const jam = jest.spyOn(Date, 'now').mockImplementation(() => nanti);
    await kirimSemua();
    jam.mockRestore();
    expect([dariEko, diServer(id).fotoRUrl]).toEqual([ALAMAT_SERVER, dariEko]);

    // Each of them is told of the other's, and the last one who decides has it.
    const [ditolak] = (await semuaBaris()).filter(isTakenOut);
    // Fajar decides for his own photo, which then replaces eko's. When eko's turn comes, his row
    // is the one that is taken out, and the server keeps fajar's hash.
    await retryFailed(ditolak!.id);
    await kirimSemua();
    standIn.signIn('eko');
    await kirimSemua();
    expect(diServer(id).fotoRUrl).toContain(ditolak!.foto_hash);
    expect((await semuaBaris()).filter(isTakenOut)).toEqual([expect.objectContaining({ server_url: null })]);
  },
);
