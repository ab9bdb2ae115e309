import { getDb } from '@/shared/db/sqlite';
import { runLaporanAction } from '@/shared/laporan/aksi';
import { editLaporan, type EditLaporan } from '@/shared/laporan/edit';
import { prepareLaporanFotoRefs } from '@/shared/laporan/foto-kirim';
import { getMutations } from '@/shared/mutation-queue/queue/baca';
import { purgeAccepted } from '@/shared/mutation-queue/queue/perawatan';
import { tickSekali as kirimPerubahan } from '@/shared/mutation-queue/worker/worker';
import type { EksekusiRow } from '@/shared/schemas/eksekusi';
import { bacaRow, fotoKirim, HEADER_ROW, kirimSemua, setSinyal, simpanRow } from '@/testing/laporan';
import { emptyPhone } from '@/testing/phone';
import { withStandIn } from '@/testing/stand-in';

import { pelapor } from '../../../../server/testing/laporan';
import { hapusMutasi, ulangiMutasi } from './antrean';

const standIn = withStandIn();
const modul = 'eksekusi_row';
let laporanId: string;

const diServer = () => standIn.server.state.laporan['eksekusi-row'].get(laporanId)!;
const lain = (nama: string) => pelapor(standIn.server, nama, 'eksekusi-row');
const baca = async () => (await bacaRow(laporanId)).data!;
const antrean = async () =>
  (await getMutations()).map(({ type, status }) => `${type.replace(`${modul}.`, '')} ${status}`);

beforeEach(async () => {
  await emptyPhone();
  standIn.signIn('joko');
  laporanId = (await (await lain('joko')).buat({ catatan: 'awal' })).laporan.id;
});

/** Saves the dialog that was filled from `asli`. It sends every field that it shows. */
function simpan(asli: EksekusiRow, isian: Partial<EksekusiRow>, edit: Partial<EditLaporan<typeof modul>> = {}) {
  const kolom = [...Object.keys(HEADER_ROW), 'latitude', 'longitude', 'catatan'];
  const semula = Object.fromEntries(kolom.map((nama) => [nama, asli[nama] ?? null]));
  return editLaporan({ modul, laporanId, asli, changes: { ...semula, ...isian }, noWait: true, ...edit });
}

async function adaSinyal(): Promise<void> {
  setSinyal(true);
  await kirimSemua();
}

test('a leader’s note and the trees that the officer corrects meanwhile both arrive, and the leader sees both', async () => {
  diServer().status = 'PENDING';
  standIn.signIn('eko');
  const asli = await baca();
  setSinyal(false);
  await simpan(asli, { catatan: 'dari TL' });

  const joko = await lain('joko');
  await joko.pindahkan(laporanId, { action: 'withdraw', targetStatus: 'DRAFT' });
  await joko.ubah(laporanId, { jumlah: 12 });
  await joko.pindahkan(laporanId, { action: 'submit_new', targetStatus: 'PENDING' });
  setSinyal(true);
  expect(await baca()).toMatchObject({ jumlah: 12, catatan: 'dari TL' });
  await kirimSemua();
  expect(diServer()).toMatchObject({ jumlah: 12, catatan: 'dari TL', status: 'PENDING' });
});

test('a leader’s note isn’t overwritten by an officer whose form still showed his own, refused one', async () => {
  const asli = await baca();
  setSinyal(false);
  await simpan(asli, { catatan: 'x' }, { ajukanDari: 'DRAFT' });
  await runLaporanAction({ modul, laporanId, action: 'withdraw', from: 'PENDING', noWait: true });
  await (await lain('eko')).ubah(laporanId, { catatan: 'y' });
  setSinyal(true);
  const kini = await baca();
  expect(kini.catatan).toBe('x');
  setSinyal(false);
  await simpan(kini, { catatan: 'z' });
  await adaSinyal();
  expect(diServer().catatan).toBe('y');
});

test('a revision with a photo arrives at once, beside a note that the coordinator has corrected', async () => {
  diServer().status = 'REJECT';
  const asli = await baca();
  setSinyal(false);
  const refs = await prepareLaporanFotoRefs([await fotoKirim('baru')]);
  await simpan(asli, { jumlah: 12 }, { refs, ajukanDari: 'REJECT' });
  await (await lain('kiki')).ubah(laporanId, { catatan: 'dari koordinator' });

  await adaSinyal();
  expect(diServer()).toMatchObject({ jumlah: 12, catatan: 'dari koordinator', status: 'REVISION' });
  expect(diServer().fotoSebelumUrls).toHaveLength(1);
});

test('a revision that clashes holds back all submissions, and one retry sends them in order', async () => {
  diServer().status = 'REJECT';
  const pindah = (action: 'withdraw', from: string) =>
    runLaporanAction({ modul, laporanId, action, from, noWait: true });
  await baca();
  setSinyal(false);
  const refs = await prepareLaporanFotoRefs([await fotoKirim('baru')]);
  await simpan(await baca(), { jumlah: 12 }, { refs, ajukanDari: 'REJECT' });
  await pindah('withdraw', 'REVISION');
  await simpan(await baca(), { catatan: 'kedua' }, { ajukanDari: 'REJECT' });
  await (await lain('kiki')).ubah(laporanId, { jumlah: 8 });

  await adaSinyal();
  expect(diServer()).toMatchObject({ jumlah: 8, catatan: 'kedua', status: 'REJECT' });
  expect(await bacaRow(laporanId)).toMatchObject({ adaYangDitolak: true, data: { jumlah: 8, status: 'REJECT' } });
  setSinyal(false);
  expect(await baca()).toMatchObject({ jumlah: 8, catatan: 'kedua', status: 'REJECT' });
  const [ditolak] = await getMutations();
  expect(ditolak).toMatchObject({
    error_category: 'conflict',
    last_error: 'Sudah diubah orang lain atau Anda di HP lain. Coba ulang hanya bila yang ini benar.',
  });

  await ulangiMutasi(ditolak!.id);
  await adaSinyal();
  expect(diServer()).toMatchObject({ jumlah: 12, catatan: 'kedua', status: 'REVISION' });
  expect(diServer().fotoSebelumUrls).toHaveLength(1);
});

test('who has written the same anew on his other phone since keeps that, and isn’t told that somebody else did it', async () => {
  const asli = await baca();
  setSinyal(false);
  await simpan(asli, { catatan: 'lama' });
  await (await lain('joko')).ubah(laporanId, { catatan: 'baru' });
  await adaSinyal();
  expect(diServer().catatan).toBe('baru');
  const [ditolak] = await getMutations();
  expect(ditolak!.last_error).toMatch(/Anda di HP lain/);
});

test('what an officer throws away doesn’t arrive with his next edit, whose form showed it', async () => {
  await baca();
  setSinyal(false);
  await simpan(await baca(), { jumlah: 12, penyulang: 'Melati' });
  await runLaporanAction({ modul, laporanId, action: 'submit_new', from: 'DRAFT', noWait: true });
  await runLaporanAction({ modul, laporanId, action: 'withdraw', from: 'PENDING', noWait: true });
  await simpan(await baca(), { catatan: 'kedua' });
  await hapusMutasi((await getMutations())[0]!.id);
  expect(await baca()).toMatchObject({ jumlah: 3, penyulang: 'Anggrek', catatan: 'kedua' });

  await adaSinyal();
  expect(diServer()).toMatchObject({ jumlah: 3, penyulang: 'Anggrek', catatan: 'kedua' });
});

test.each<[string, 'reject' | 'approve', string[]]>([
  ['rejects the revision first: it is where the officer wanted it', 'reject', []],
  ['approves it first: the withdrawal is over', 'approve', ['workflow_transition failed_permanent']],
])('an approver who %s', async (_, keputusan, ditolak) => {
  diServer().status = 'REVISION';
  await baca();
  setSinyal(false);
  await runLaporanAction({ modul, laporanId, action: 'withdraw', from: 'REVISION' });
  const eko = await lain('eko');
  await eko.putuskan(laporanId, keputusan, 'Salah');
  await adaSinyal();
  expect((await antrean()).filter((satu) => !satu.endsWith('sync_scheduled'))).toEqual(ditolak);

  if (keputusan === 'approve') await eko.putuskan(laporanId, 'reopen', 'Salah');
  await simpan(await baca(), { jumlah: 12 }, { ajukanDari: 'REJECT' });
  await kirimSemua();
  expect(diServer()).toMatchObject({ jumlah: 12, status: 'REVISION' });
});

test('who corrects a report that was rejected before he took it back is no longer told that he came too late', async () => {
  diServer().status = 'PENDING';
  await baca();
  setSinyal(false);
  await runLaporanAction({ modul, laporanId, action: 'withdraw', from: 'PENDING' });
  await (await lain('eko')).putuskan(laporanId, 'reject', 'Salah pohon');
  await adaSinyal();
  expect(await bacaRow(laporanId)).toMatchObject({ hanyaStatusDitolak: true, data: { status: 'REJECT' } });

  setSinyal(false);
  await simpan(await baca(), { jumlah: 12 }, { ajukanDari: 'REJECT' });
  expect(await bacaRow(laporanId)).toMatchObject({ adaYangDitolak: false, adaYangMenunggu: true });
  await adaSinyal();
  expect(diServer()).toMatchObject({ jumlah: 12, status: 'REVISION' });
  expect(await antrean()).toEqual(['edit sync_scheduled', 'workflow_transition sync_scheduled']);
});

test('a submission that came too late can be retried from the status that the report has now', async () => {
  await baca();
  setSinyal(false);
  await runLaporanAction({ modul, laporanId, action: 'submit_new', from: 'DRAFT' });
  diServer().status = 'REJECT';
  await adaSinyal();
  expect(await antrean()).toEqual(['workflow_transition failed_permanent']);
  await ulangiMutasi((await getMutations())[0]!.id);
  await kirimSemua();
  expect(diServer().status).toBe('REVISION');
});

test.each<[string, () => Promise<EksekusiRow>]>([
  [
    'photos of the report still go up',
    async () => {
      laporanId = await simpanRow([await fotoKirim('lama')]);
      await runLaporanAction({ modul, laporanId, action: 'withdraw', from: 'PENDING', noWait: true });
      await kirimPerubahan();
      await kirimPerubahan();
      return baca();
    },
  ],
  [
    'another account’s change of it waits on the phone',
    async () => {
      standIn.signIn('kiki');
      setSinyal(false);
      await editLaporan({ modul, laporanId, changes: { jumlah: 3 } });
      setSinyal(true);
      standIn.signIn('joko');
      return baca();
    },
  ],
])('what somebody corrects while a form is open isn’t overwritten, although %s', async (_, buka) => {
  const asli = await buka();
  await (await lain('eko')).ubah(laporanId, { catatan: 'dari TL' });
  await simpan(asli, { jumlah: 12 });
  await kirimSemua();
  expect(diServer()).toMatchObject({ jumlah: 12, catatan: 'dari TL', status: 'DRAFT' });
});

describe('an old refused edit, after the officer has written the same field anew,', () => {
  beforeEach(async () => {
    const asli = await baca();
    setSinyal(false);
    await simpan(asli, { jumlah: 12, catatan: 'lama' });
    await (await lain('kiki')).ubah(laporanId, { jumlah: 8 });
    await adaSinyal();
    expect(await antrean()).toEqual(['edit failed_permanent']);
  });

  test.each([
    ['', false],
    [' a day later', true],
  ])('brings and shows only its other field when it is retried%s', async (_, terlupa) => {
    await simpan(await baca(), { jumlah: 9 });
    await kirimSemua();
    if (terlupa) {
      await getDb().run("UPDATE mutation_queue SET updated_at = 1 WHERE status = 'sync_scheduled'");
      await purgeAccepted();
    }
    setSinyal(false);
    await ulangiMutasi((await getMutations())[0]!.id);
    expect(await baca()).toMatchObject({ jumlah: 9, catatan: 'lama' });
    await adaSinyal();
    expect(diServer()).toMatchObject({ jumlah: 9, catatan: 'lama' });
  });

  test.each([
    ['goes with the newer edit when nothing is left of it', null, []],
    ['stays when the newer edit is a colleague’s on the same phone', 'rekan', ['edit failed_permanent']],
  ])('%s', async (_, penyunting, tersisa) => {
    await simpan(await baca(), { jumlah: 9, catatan: 'baru' });
    await kirimSemua();
    expect(await antrean()).toEqual(['edit failed_permanent', 'edit sync_scheduled']);
    const lama = 'UPDATE mutation_queue SET updated_at = 1, user_id = COALESCE(?, user_id)';
    await getDb().run(`${lama} WHERE status = 'sync_scheduled'`, [penyunting]);
    await purgeAccepted();
    expect(await antrean()).toEqual(tersisa);
    expect(diServer()).toMatchObject({ jumlah: 9, catatan: 'baru' });
  });
});

test('an edit from before the update, which doesn’t say what its author saw, neither overwrites nor holds up', async () => {
  const asli = await baca();
  setSinyal(false);
  await simpan(asli, { jumlah: 12 });
  await getDb().run('UPDATE mutation_queue SET seen = NULL');
  await (await lain('kiki')).ubah(laporanId, { catatan: 'dari koordinator' });
  await simpan(asli, { eksekusi: 'TEBANG' });
  await adaSinyal();
  expect(await antrean()).toEqual(['edit failed_permanent', 'edit sync_scheduled']);
  expect(diServer()).toMatchObject({ jumlah: 3, eksekusi: 'TEBANG', catatan: 'dari koordinator' });
});
