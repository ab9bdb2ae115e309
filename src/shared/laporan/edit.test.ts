import { databaseFaults } from '@/platform/database/index.node';
import { files } from '@/platform/files';
import { useAuth } from '@/shared/auth/store';
import { wipeLocalDataOnLogout } from '@/shared/auth/wipe-local-data';
import { insertRow } from '@/shared/db/sql';
import { getDb, initDatabase, resetDbConnection } from '@/shared/db/sqlite';
import type { FormPhoto } from '@/shared/form/photos';
import { enqueueFoto } from '@/shared/foto-queue/enqueue';
import { getPendingFotoForLaporan } from '@/shared/foto-queue/queue/hitung';
import { FOLDER } from '@/shared/foto-queue/queue/salinan';
import { getMutations } from '@/shared/mutation-queue/queue/baca';
import { removeMutation } from '@/shared/mutation-queue/queue/enqueue';
import { rescueStuck } from '@/shared/mutation-queue/queue/perawatan';
import { processBatch } from '@/shared/mutation-queue/worker/kirim';
import { startMutationWorker, tickSekali } from '@/shared/mutation-queue/worker/worker';
import { readCachedList } from '@/shared/offline/list-cache';
import { getOfflineData } from '@/shared/offline/service';
import { batalkanEdit, simpanEdit } from '@/shared/sync/simpan-edit';
import { semuaBaris } from '@/testing/foto-rows';
import { bacaRow, fotoBernama, fotoKirim, kirimSemua, rekanMenambah, setSinyal, simpanRow } from '@/testing/laporan';
import { queueMutation } from '@/testing/outbox-rows';
import { emptyPhone } from '@/testing/phone';
import { withStandIn } from '@/testing/stand-in';
import { until } from '@/testing/until';

import { pelapor } from '../../../server/testing/laporan';
import { ADA_FOTO_BARU, runLaporanAction, tungguLangkah } from './aksi';
import { editLaporan, editSlot, mutasiEdit, type EditLaporan } from './edit';
import { prepareLaporanFotoRefs, untukAntrean } from './foto-kirim';

const standIn = withStandIn();
let laporanId: string;
let hentikanWorker = () => {};

const diServer = () => standIn.server.state.laporan['eksekusi-row'].get(laporanId)!;
const buka = async () => (await bacaRow(laporanId)).data!;
const ubah = (edit: Partial<EditLaporan>) => editLaporan({ modul: 'eksekusi_row', laporanId, changes: {}, ...edit });
const fotoBaru = async (nama: string) => prepareLaporanFotoRefs([await fotoKirim(nama)]);
const payloads = async () =>
  (await getMutations()).map(({ payload }) => JSON.parse(payload) as Record<string, unknown>);
const tampil = async () =>
  (await getPendingFotoForLaporan('laporan_eksekusi_row', laporanId)).map(({ group }) => group);
const eko = () => pelapor(standIn.server, 'eko', 'eksekusi-row');

/** A photo of an earlier save that hasn't been uploaded yet. */
async function antrekanFotoLama(): Promise<string> {
  const { uri } = await fotoKirim('lama');
  return enqueueFoto({ laporanType: 'laporan_eksekusi_row', laporanId, group: 'sesudah', index: 0, sourceUri: uri });
}

const TOLAK: Record<string, () => unknown> = {
  conflict: async () => (await eko()).ubah(laporanId, { jumlah: 4 }),
  rbac: () => (diServer().status = 'CLOSED'),
};

beforeEach(async () => {
  await emptyPhone();
  standIn.signIn('joko');
  laporanId = (await (await pelapor(standIn.server, 'joko', 'eksekusi-row')).buat()).laporan.id;
});
afterEach(async () => {
  databaseFaults.clear();
  hentikanWorker();
  await tickSekali();
});

test('an edit, its photo and its submission all arrive, and a queued photo that it removes never does', async () => {
  const [asli, lama] = [await buka(), await antrekanFotoLama()];
  hentikanWorker = startMutationWorker();
  const edit = { asli, changes: { jumlah: 7 }, refs: await fotoBaru('baru'), buangFoto: { ids: [lama] } };
  const { outcome, ajukanId } = await ubah({ ...edit, ajukanDari: 'DRAFT' });
  expect([outcome, (await tungguLangkah(ajukanId!)).outcome]).toEqual(['applied', 'applied']);

  await kirimSemua();
  expect(diServer()).toMatchObject({ jumlah: 7, status: 'PENDING' });
  expect(standIn.server.ledger.photos).toMatchObject([{ group: 'sebelum' }]);
  expect(await semuaBaris()).toMatchObject([{ status: 'success' }]);
});

test('a remark can be added to an old report that lacks what a new one needs', async () => {
  Object.assign(diServer(), { jenisPohon: null });
  await ubah({ asli: await buka(), changes: { jenisPohon: '', catatan: 'Baru' }, noWait: true });
  await kirimSemua();
  expect(diServer()).toMatchObject({ jenisPohon: null, catatan: 'Baru' });
});

test('a submission tells whoever decides of new photos that are still on the phone, and only of those', async () => {
  const kirim = async (dari: 'DRAFT' | 'REJECT', nama?: string) => {
    diServer().status = dari;
    const edit = {
      asli: await buka(),
      changes: { catatan: `${dari} ${nama}` },
      refs: nama ? await fotoBaru(nama) : [],
    };
    // A draft can be saved first and submitted later.
    await ubah({ ...edit, ajukanDari: dari === 'REJECT' ? dari : undefined, noWait: true });
    await kirimSemua();
    if (dari === 'DRAFT') {
      await runLaporanAction({ modul: 'eksekusi_row', laporanId, action: 'submit_new', from: dari, noWait: true });
      await kirimSemua();
    }
    return [diServer().status, diServer().workflowHistory.at(-1)!.note, standIn.server.ledger.photos.length];
  };
  expect([await kirim('REJECT'), await kirim('DRAFT')]).toEqual([
    ['REVISION', null, 0],
    ['PENDING', null, 0],
  ]);
  standIn.server.fail({ path: '/api/photos/upload', times: 9, how: { status: 503 } });
  // The second one is sent back before the photo of the first has arrived.
  expect([await kirim('REJECT', 'tajam'), await kirim('REJECT'), await kirim('DRAFT', 'lebih tajam')]).toEqual([
    ['REVISION', ADA_FOTO_BARU, 0],
    ['REVISION', ADA_FOTO_BARU, 0],
    ['PENDING', ADA_FOTO_BARU, 0],
  ]);
});

test.each([
  ['conflict', 4],
  ['rbac', 3],
])('a refusal (%s) while the form waits takes the whole save back, and nothing else', async (category, jumlah) => {
  const [asli, lama] = [await buka(), await antrekanFotoLama()];
  const isiHp = async () => [await getMutations(), await semuaBaris(), await files.list(FOLDER)];
  const sebelumnya = await isiHp();
  await TOLAK[category]!();
  hentikanWorker = startMutationWorker();

  const edit = { asli, changes: { jumlah: 7 }, refs: await fotoBaru('baru'), buangFoto: { ids: [lama] } };
  await expect(ubah({ ...edit, ajukanDari: 'DRAFT' })).rejects.toMatchObject({ category });
  expect(await isiHp()).toEqual(sebelumnya);
  expect(diServer().jumlah).toBe(jumlah);
  // After a clash, the phone has read what the colleague has written.
  setSinyal(false);
  expect((await buka()).jumlah).toBe(jumlah);
});

/** A conflict that the record doesn't explain, since the server doesn't show it. */
async function konflikTakTerjelaskan(): Promise<void> {
  await TOLAK.conflict!();
  standIn.server.fail({ path: `/api/laporan-eksekusi-row/${laporanId}`, how: { status: 404, body: { error: 'x' } } });
}

test.each<[string, () => unknown, string, string]>([
  ['a conflict that only time can end', konflikTakTerjelaskan, 'queued', 'conflict'],
  ['a clash', TOLAK.conflict!, 'refused', 'failed_permanent'],
])('a refused edit that can’t be taken back is reported as what becomes of it: %s', async (_, tolak, hasil, status) => {
  const asli = await buka();
  await tolak();
  databaseFaults.add(/DELETE FROM mutation_queue/);
  hentikanWorker = startMutationWorker();
  const edit = ubah({ asli, changes: { jumlah: 7 } }).then(
    ({ outcome }) => outcome,
    () => 'refused',
  );
  expect([await edit, (await getMutations()).map((row) => row.status)]).toEqual([hasil, [status]]);
});

test('an edit that goes again since its refusal isn’t taken back, nor is its photo', async () => {
  const mutation = mutasiEdit({ modul: 'eksekusi_row', laporanId, changes: { jumlah: 7 } });
  const fotos = (await fotoBaru('baru')).map(untukAntrean);
  const edit = await simpanEdit({ mutation, laporanType: 'laporan_eksekusi_row', fotos });
  expect(await batalkanEdit(edit)).toBe(false);
  await kirimSemua();
  expect([diServer().jumlah, standIn.server.ledger.photos.length]).toEqual([7, 1]);
});

test('a refused edit that was folded into an earlier one leaves that one to arrive as it was, with its own photo', async () => {
  const semula = await buka();
  const pertama = { jumlah: 5, catatan: '' };
  await ubah({ asli: semula, changes: pertama, refs: await fotoBaru('pertama'), noWait: true });
  const sebelumnya = [await payloads(), await semuaBaris()];

  // The first form sends the note too, but only the second one has changed it.
  await (await eko()).ubah(laporanId, { catatan: 'dari TL' });
  const [asli, refs] = [await buka(), await fotoBaru('kedua')];
  const kedua = ubah({ asli, changes: { jumlah: -1, catatan: 'kedua' }, refs, ajukanDari: 'DRAFT' });
  const ditolak = kedua.catch((failure: unknown) => failure);
  await until(async () => (await getMutations()).length === 2);
  await tickSekali();
  expect(await ditolak).toMatchObject({ category: 'validation' });
  expect([await payloads(), await semuaBaris()]).toEqual(sebelumnya);
  setSinyal(false);
  expect(await buka()).toMatchObject({ jumlah: 5, catatan: 'dari TL' });
  setSinyal(true);

  await kirimSemua();
  expect(diServer()).toMatchObject({ jumlah: 5, catatan: 'dari TL', status: 'DRAFT' });
  expect(standIn.server.ledger.photos).toHaveLength(1);
});

test('an edit that clashes after it was folded into an earlier one leaves that one over the colleague’s report', async () => {
  await ubah({ asli: await buka(), changes: { catatan: 'pertama' }, noWait: true });
  const asli = await buka();
  await TOLAK.conflict!();
  const ditolak = ubah({ asli, changes: { jumlah: 7 } }).catch((failure: unknown) => failure);
  await until(async () => JSON.stringify(await payloads()).includes('"jumlah":7'));
  await tickSekali();
  expect(await ditolak).toMatchObject({ category: 'conflict' });
  setSinyal(false);
  expect(await buka()).toMatchObject({ jumlah: 4, catatan: 'pertama' });
});

test('a folded edit that falls with an earlier refused one does not go ahead of it', async () => {
  await ubah({ changes: { jumlah: -1 }, noWait: true });
  await getDb().run("UPDATE mutation_queue SET error_category = 'transient'");
  await ubah({ changes: { catatan: 'kedua' }, noWait: true });
  const sebelumnya = await payloads();

  const ditolak = ubah({ changes: { catatan: 'ketiga' } }).catch((failure: unknown) => failure);
  await until(async () => JSON.stringify(await payloads()).includes('ketiga'));
  await tickSekali();
  expect(await ditolak).toMatchObject({ settleStatus: 'dropped' });
  await kirimSemua();
  expect((await getMutations()).map(({ status }) => status)).toEqual(['failed_permanent', 'dropped']);
  expect(await payloads()).toEqual(sebelumnya);
});

test.each(Object.keys(TOLAK))(
  'after a later refusal (%s) no photo goes, until the edit is removed and takes its own along',
  async (sebab) => {
    const [asli, lama] = [await buka(), await antrekanFotoLama()];
    setSinyal(false);
    const edit = { asli, changes: { jumlah: 7 }, refs: await fotoBaru('baru'), buangFoto: { ids: [lama] } };
    const { outcome, queueId } = await ubah({ ...edit, ajukanDari: 'DRAFT' });
    await TOLAK[sebab]!();
    setSinyal(true);
    await kirimSemua();
    expect([outcome, standIn.server.ledger.photos, await tampil()]).toEqual(['queued', [], []]);
    expect(diServer().status).not.toBe('PENDING');

    await removeMutation(queueId!);
    expect(await semuaBaris()).toMatchObject([{ id: lama, removed_by_mutation: null }]);
  },
);

test.each([
  ['accepted', 4, 'pengganti'],
  ['refused', -1, 'asli'],
])('an edit that replaces a photo which is still queued, and is %s, leaves the right one', async (_, jumlah, nama) => {
  setSinyal(false);
  const hash = { asli: (await fotoBaru('asli'))[0]!.hash, pengganti: (await fotoBaru('pengganti'))[0]!.hash };
  laporanId = await simpanRow([await fotoKirim('asli')]);
  await runLaporanAction({ modul: 'eksekusi_row', laporanId, action: 'withdraw', from: 'PENDING' });
  await ubah({ changes: { jumlah }, refs: await fotoBaru('pengganti') });
  setSinyal(true);
  await kirimSemua();
  expect(diServer().fotoSebelumUrls).toEqual([expect.stringContaining(hash[nama as keyof typeof hash]!)]);
});

test.each([
  ['while its form is open', true],
  ['and is shown in its form without a signal', false],
])('a photo that arrives behind a colleague’s %s is replaced, and not the colleague’s', async (_, sinyal) => {
  laporanId = await simpanRow([await fotoKirim('asli')]);
  await tickSekali();
  const { foto, namaDari } = fotoBernama();
  const tempat = { resourceType: 'laporan_eksekusi_row', resourceId: laporanId, group: 'sebelum', index: 0 };
  await rekanMenambah(await foto('rekan'), tempat);
  const terbuka = await buka();
  await kirimSemua();
  expect(diServer().fotoSebelumUrls).toHaveLength(2);

  diServer().status = 'REJECT';
  const asli = sinyal ? terbuka : await buka();
  setSinyal(sinyal);
  const [{ uri }] = (await foto('pengganti')) as [FormPhoto];
  const refs = await prepareLaporanFotoRefs([{ uri, label: '', group: 'sebelum', index: 0 }]);
  await editSlot({ modul: 'eksekusi_row', laporanId, asli, changes: { jumlah: 4 }, refs, noWait: true });
  setSinyal(true);
  await kirimSemua();
  expect(namaDari(diServer().fotoSebelumUrls)).toEqual(['rekan', 'pengganti']);
});

test('an edit that waits for the end of a conflict goes as soon as the next one is saved', async () => {
  await ubah({ asli: await buka(), changes: { eksekusi: 'TEBANG' }, refs: await fotoBaru('pertama'), noWait: true });
  await konflikTakTerjelaskan();
  await kirimSemua();
  expect((await getMutations()).map(({ status }) => status)).toEqual(['conflict']);

  await ubah({ asli: await buka(), changes: { catatan: 'kedua' }, ajukanDari: 'DRAFT', noWait: true });
  await kirimSemua();
  expect(diServer()).toMatchObject({ jumlah: 4, eksekusi: 'TEBANG', catatan: 'kedua', status: 'PENDING' });
  expect(standIn.server.ledger.photos).toHaveLength(1);
});

test.each([
  'drop-before',
  { status: 200, body: null },
  { status: 200, body: { message: 'Sedang perawatan' } },
] as const)(
  'an edit whose record is read with %j waits as any other, and not for the end of a conflict',
  async (how) => {
    await ubah({ asli: await buka(), changes: { eksekusi: 'TEBANG' }, noWait: true });
    await TOLAK.conflict!();
    standIn.server.fail({ path: `/api/laporan-eksekusi-row/${laporanId}`, how });
    // With much to deliver, its next try comes in the same tick.
    const asked = new Set<string>();
    const kirim = async () => processBatch(await getMutations(), asked);
    await kirim();
    const [row] = await getMutations();
    expect(row).toMatchObject({ status: 'pending', conflict_attempts: 0 });
    expect(row!.next_retry_at! - Date.now()).toBeLessThan(5000);
    await kirim();
    await kirim();
    expect(diServer()).toMatchObject({ jumlah: 4, eksekusi: 'TEBANG' });
  },
);

test('an edit whose submission can’t be stored is not stored either', async () => {
  setSinyal(false);
  await ubah({ changes: { jumlah: 5 } });
  databaseFaults.add(/INSERT INTO mutation_queue/);
  await expect(ubah({ changes: { jumlah: 6 }, refs: await fotoBaru('baru'), ajukanDari: 'DRAFT' })).rejects.toThrow();
  expect(await payloads()).toMatchObject([{ changes: { jumlah: 5 } }]);
  expect([await semuaBaris(), await files.list(FOLDER)]).toEqual([[], []]);
});

test('the acceptance of an edit and the offline copy are stored together, or neither is', async () => {
  const asli = await buka();
  await ubah({ asli, changes: { jumlah: 7 }, noWait: true });
  const isiHp = async () => [
    (await getMutations()).map(({ status }) => status),
    (await getOfflineData('eksekusi_row', laporanId))?.data,
  ];
  databaseFaults.add(/INSERT INTO offline_downloads/);
  await tickSekali();
  expect(await isiHp()).toEqual([['in_flight'], expect.objectContaining({ jumlah: asli.jumlah })]);

  databaseFaults.clear();
  await rescueStuck();
  await tickSekali();
  expect(await isiHp()).toEqual([['sync_scheduled'], expect.objectContaining({ jumlah: 7 })]);
});

/**
 * Puts the edit that waits into the offline copies, as version 17 of the database had it, with a note of how they were before. There
 * is an older note too, of one that was refused.
 */
async function denganSalinanLama(id: string): Promise<void> {
  const db = getDb();
  await db.run('CREATE TABLE copies_before (mutation_id TEXT PRIMARY KEY NOT NULL, copies TEXT NOT NULL)');
  for (const [nama, kapan] of Object.entries({ accepted: 'UPDATE OF status', deleted: 'DELETE' })) {
    await db.run(`CREATE TRIGGER copies_before_${nama} AFTER ${kapan} ON mutation_queue BEGIN
      DELETE FROM copies_before WHERE mutation_id = OLD.id; END`);
  }
  const copies = await db.all<object>('SELECT id, kind, data FROM offline_downloads');
  await insertRow(db, 'copies_before', { mutation_id: id, copies: JSON.stringify(copies) });
  const usang = copies.map((copy) => ({ ...copy, data: '{}' }));
  await insertRow(db, 'copies_before', { mutation_id: 'ditolak', copies: JSON.stringify(usang) });
  await db.run("UPDATE offline_downloads SET data = json_set(data, '$.jumlah', 7)");
  await db.run('PRAGMA user_version = 17');
}

test.each<[string, (id: string) => unknown, number]>([
  ['thrown away', removeMutation, 3],
  ['sent', () => kirimSemua(), 7],
])('an edit that waits while the app is updated shows, and is %s afterwards', async (_, lanjutkan, jumlah) => {
  const asli = await buka();
  setSinyal(false);
  const ditolak = { id: 'ditolak', resource_id: laporanId, resource_type: 'eksekusi_row', status: 'failed_permanent' };
  await queueMutation(useAuth.getState().user!.id, ditolak);
  const { queueId } = await ubah({ asli, changes: { jumlah: 7 } });
  await denganSalinanLama(queueId!);
  await resetDbConnection();
  await initDatabase();
  expect(await buka()).toMatchObject({ jumlah: 7 });

  setSinyal(true);
  await lanjutkan(queueId!);
  setSinyal(false);
  // The outbox forgets what has arrived.
  await getDb().run('DELETE FROM mutation_queue');
  expect(await buka()).toMatchObject({ jumlah, segmen: asli.segmen });
});

test('a report that a full phone couldn’t keep when its form was opened shows its edit without a signal', async () => {
  databaseFaults.add(/INSERT INTO offline_downloads/);
  const asli = await buka();
  databaseFaults.clear();
  setSinyal(false);
  expect(await buka()).toBeUndefined();
  await ubah({ asli, changes: { jumlah: 7 } });
  expect(await buka()).toMatchObject({ jumlah: 7, segmen: asli.segmen });
  setSinyal(true);
  await tickSekali();
  const [diDaftar] = await readCachedList('eksekusi_row', useAuth.getState().user!.id);
  expect(JSON.parse(diDaftar!.data)).toMatchObject({ jumlah: 7 });
});

test('an edit of a new report that is thrown away leaves nothing, also when its officer had signed out and edited on', async () => {
  setSinyal(false);
  laporanId = await simpanRow();
  await runLaporanAction({ modul: 'eksekusi_row', laporanId, action: 'withdraw', from: 'PENDING' });
  const { queueId } = await ubah({ asli: await buka(), changes: { jumlah: 7 } });
  await wipeLocalDataOnLogout();
  await ubah({ asli: await buka(), changes: { catatan: 'kedua' } });
  expect(await buka()).toMatchObject({ jumlah: 7, catatan: 'kedua' });
  await removeMutation(queueId!);
  expect(await buka()).toMatchObject({ jumlah: 3, status: 'DRAFT' });
});

test('an edit whose new report is refused while its form is open doesn’t make that report pass for sent', async () => {
  standIn.signIn(standIn.server.accounts.find(({ role }) => role === 'MANAGER_ULP')!.username);
  laporanId = await simpanRow();
  const asli = await buka();
  await tickSekali();
  await ubah({ asli, changes: { jumlah: 7 }, noWait: true });
  await tickSekali();
  setSinyal(false);
  expect(await bacaRow(laporanId)).toMatchObject({ belumDiServer: true, adaYangDitolak: true });
});

test.each([
  ['has left the same field alone', { jumlah: 4 }, 'kedua', 'kedua'],
  ['has made the same of it', { jumlah: 4, catatan: 'pertama' }, 'semula', 'semula'],
  ['has made something else of it', { jumlah: 4, catatan: 'rekan' }, 'kedua', 'rekan'],
])(
  'after an edit that was refused, the next one of its officer knows whether somebody else %s',
  async (_, rekan, kedua, catatan) => {
    diServer().catatan = 'semula';
    await ubah({ asli: await buka(), changes: { catatan: 'pertama', jumlah: 9 }, noWait: true });
    // Without an answer it may have arrived, so the next edit isn't folded into it.
    standIn.server.fail({ path: '/api/mutations/batch', how: 'drop-before' });
    await tickSekali();
    await ubah({ asli: await buka(), changes: { catatan: kedua }, noWait: true });
    await (await eko()).ubah(laporanId, rekan);
    await getDb().run('UPDATE mutation_queue SET next_retry_at = NULL');
    await tickSekali();
    const akhir = catatan === kedua ? 'sync_scheduled' : 'failed_permanent';
    expect((await getMutations()).map(({ status }) => status)).toEqual(['failed_permanent', akhir]);
    expect(diServer()).toMatchObject({ jumlah: 4, catatan });
  },
);

describe('the version that an edit names', () => {
  const pindahkan = (action: 'submit_new' | 'withdraw', from: string) =>
    runLaporanAction({ modul: 'eksekusi_row', laporanId, action, from, noWait: true });

  test('is the server’s, also from the offline copy, and stays when a second edit is folded in', async () => {
    const { updatedAt } = await buka();
    setSinyal(false);
    const pertama = await ubah({ asli: await buka(), changes: { jumlah: 5 } });
    const kedua = await ubah({ asli: await buka(), changes: { catatan: 'lagi' } });
    expect(kedua.queueId).toBe(pertama.queueId);
    expect(await payloads()).toEqual([
      { laporanId, temuanId: laporanId, updatedAt, changes: { jumlah: 5, catatan: 'lagi' } },
    ]);
  });

  test.each<[string, () => Promise<object>]>([
    [
      'the report is still in the outbox',
      async () => {
        laporanId = await simpanRow();
        await pindahkan('withdraw', 'PENDING');
        return buka();
      },
    ],
    [
      'a withdrawal waits',
      async () => {
        await (
          await pelapor(standIn.server, 'joko', 'eksekusi-row')
        ).pindahkan(laporanId, { action: 'submit_new', targetStatus: 'PENDING' });
        await pindahkan('withdraw', 'PENDING');
        return buka();
      },
    ],
    [
      'the same form was saved before',
      async () => {
        const asli = await buka();
        await ubah({ asli, changes: { jumlah: 5 }, noWait: true });
        await tickSekali();
        return asli;
      },
    ],
    [
      'the copy is older than an edit that has long left the outbox',
      async () => {
        const { queueId } = await ubah({ asli: await buka(), changes: { jumlah: 5 }, noWait: true });
        await tickSekali();
        await removeMutation(queueId!);
        setSinyal(false);
        return buka();
      },
    ],
  ])('never makes an officer conflict with himself: %s', async (_, isiForm) => {
    const asli = await isiForm();
    await ubah({ asli, changes: { jumlah: 9 }, noWait: true });
    setSinyal(true);
    await tickSekali();
    expect(diServer().jumlah).toBe(9);
  });
});
