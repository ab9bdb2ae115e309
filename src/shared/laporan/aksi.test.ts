import { databaseFaults } from '@/platform/database/index.node';
import { files } from '@/platform/files';
import { apiClient } from '@/shared/api/client';
import { wipeLocalDataOnLogout } from '@/shared/auth/wipe-local-data';
import { getDb } from '@/shared/db/sqlite';
import { FOLDER } from '@/shared/foto-queue/queue/salinan';
import { getMutations } from '@/shared/mutation-queue/queue/baca';
import { startMutationWorker, tickSekali } from '@/shared/mutation-queue/worker/worker';
import { getOfflineData, listOfflineForUser } from '@/shared/offline/service';
import { semuaBaris } from '@/testing/foto-rows';
import { bacaRow, setSinyal, simpanRow, tigaFoto } from '@/testing/laporan';
import { emptyPhone } from '@/testing/phone';
import { withStandIn } from '@/testing/stand-in';
import { until } from '@/testing/until';

import type { StatusLaporan } from '../../../server/features/laporan/laporan';
import { pelapor } from '../../../server/testing/laporan';
import { runLaporanAction, runLaporanStatus } from './aksi';
import type { LaporanAction } from './alur';
import { editLaporan } from './edit';
import { buangDariHp, deleteLaporan, tuntaskanPenghapusan } from './hapus';
import { penghapusanTertunda } from './hapus-tertunda';
import { koreksiEksekutor } from './koreksi-eksekutor';
import { BUTUH_KONEKSI } from './online';
import { describeActionError } from './pesan-aksi';
import { tawaranLaporan } from './tawaran';

const standIn = withStandIn({ shared: true });
const modul = 'eksekusi_row';
const diServer = (id: string) => standIn.server.state.laporan['eksekusi-row'].get(id);
const PERAWATAN = { message: 'Sedang perawatan' };
const tanpaJawaban = (path: string) => standIn.server.fail({ path, how: 'drop-before' });

/** A report of Joko's in this status. */
async function laporanJoko(status: StatusLaporan) {
  const { laporan } = await (await pelapor(standIn.server, 'joko', 'eksekusi-row')).buat();
  return Object.assign(laporan, { status });
}

const revisi = async (id: string) =>
  (await pelapor(standIn.server, 'joko', 'eksekusi-row')).pindahkan(id, {
    action: 'submit_revision',
    targetStatus: 'REVISION',
  });

beforeEach(async () => {
  await emptyPhone();
  standIn.signIn('joko');
});

describe('a move of the status', () => {
  let hentikanWorker: () => void;
  beforeEach(() => {
    hentikanWorker = startMutationWorker();
  });
  afterEach(async () => {
    hentikanWorker();
    await tickSekali();
  });

  const LANGKAH: [LaporanAction, StatusLaporan, StatusLaporan][] = [
    ['submit_new', 'DRAFT', 'PENDING'],
    ['submit_revision', 'REJECT', 'REVISION'],
    ['withdraw', 'PENDING', 'DRAFT'],
    ['withdraw', 'REVISION', 'REJECT'],
    ['approve', 'PENDING', 'CLOSED'],
    ['approve', 'REVISION', 'CLOSED'],
    ['reject', 'PENDING', 'REJECT'],
    ['reject', 'REVISION', 'REJECT'],
    ['reopen', 'CLOSED', 'REJECT'],
  ];
  const PENGGUNA = ['adi', 'budi', 'citra', 'dewi', 'eko', 'fajar', 'gita', 'joko', 'kiki', 'lina', 'maya'];

  test.each(LANGKAH)('%s from %s works for exactly the roles that are offered it', async (action, from, target) => {
    const laporan = await laporanJoko(from);
    const tombol = action === 'submit_revision' ? 'edit-submit' : action;
    const [ditawari, berhasil] = [[] as string[], [] as string[]];
    for (const nama of PENGGUNA) {
      laporan.status = from;
      const { bilah, menu } = tawaranLaporan(modul, laporan, standIn.signIn(nama));
      if ([...bilah, ...menu].includes(tombol)) ditawari.push(nama);
      const hasil = await runLaporanAction({ modul, laporanId: laporan.id, action, from, note: 'Alasan' }).catch(
        () => null,
      );
      if (hasil) berhasil.push(nama);
      expect([hasil?.outcome, laporan.status]).toEqual(hasil ? ['applied', target] : [undefined, from]);
    }
    expect(berhasil).toEqual(ditawari);
    expect(berhasil).not.toEqual([]);
  });

  test.each(LANGKAH.slice(0, 4))('%s from %s waits for a signal', async (action, from, target) => {
    const laporan = await laporanJoko(from);
    setSinyal(false);
    expect(await runLaporanAction({ modul, laporanId: laporan.id, action, from })).toMatchObject({ outcome: 'queued' });
    expect(laporan.status).toBe(from);
    setSinyal(true);
    await until(() => laporan.status === target);
    expect(standIn.server.ledger.applied.at(-1)?.payload).toMatchObject({ action, expectedFrom: from });
  });

  test.each(LANGKAH.slice(4))('%s from %s is never queued', async (action, from) => {
    const { id } = await laporanJoko(from);
    standIn.signIn('eko');
    tanpaJawaban('/api/laporan-eksekusi-row');
    await expect(runLaporanAction({ modul, laporanId: id, action, from, note: 'Alasan' })).rejects.toThrow(
      BUTUH_KONEKSI,
    );
    expect(await getMutations()).toEqual([]);
  });

  test.each<[string, LaporanAction, StatusLaporan, string]>([
    ['dewi', 'approve', 'PENDING', 'Role manajerial hanya bisa memantau, tidak mengubah data.'],
    ['joko', 'approve', 'PENDING', 'Role Anda (HAR_ROW) tidak berwenang untuk aksi ini.'],
    ['kiki', 'withdraw', 'PENDING', 'Hanya pembuat laporan yang bisa mengubahnya.'],
    ['eko', 'approve', 'CLOSED', 'Data sudah berubah di server. Muat ulang halaman lalu coba lagi.'],
    ['joko', 'withdraw', 'CLOSED', 'Data sudah berubah di server. Muat ulang halaman lalu coba lagi.'],
  ])('%s is told why %s of a report that is %s fails', async (nama, action, status, teks) => {
    const { id } = await laporanJoko(status);
    const { role } = standIn.signIn(nama);
    const gagal = await runLaporanAction({ modul, laporanId: id, action, from: 'PENDING' }).catch(
      (failure: unknown) => failure,
    );
    expect(describeActionError(gagal, role)).toBe(teks);
  });

  test.each<[string, LaporanAction, StatusLaporan, StatusLaporan]>([
    ['a conflict', 'withdraw', 'PENDING', 'REJECT'],
    ['a lack of rights', 'approve', 'PENDING', 'PENDING'],
  ])(
    'that the user is told has failed, for %s, neither holds up the next one nor stays in the copy',
    async (...uji) => {
      const [, action, from, statusServer] = uji;
      const laporan = await laporanJoko(from);
      await bacaRow(laporan.id);
      laporan.status = statusServer;
      await expect(runLaporanAction({ modul, laporanId: laporan.id, action, from })).rejects.toThrow();
      expect(await getMutations()).toEqual([]);
      expect((await getOfflineData(modul, laporan.id))?.data).toMatchObject({ status: statusServer });

      laporan.status = 'REJECT';
      const revisi = { modul, laporanId: laporan.id, action: 'submit_revision', from: 'REJECT' } as const;
      expect(await runLaporanAction(revisi)).toMatchObject({ outcome: 'applied' });
    },
  );

  test.each<[string, LaporanAction, (id: string) => unknown, StatusLaporan]>([
    ['', 'approve', () => {}, 'CLOSED'],
    [', also when the officer has corrected his report meanwhile', 'reject', revisi, 'REVISION'],
  ])('whose answer was lost has come, and isn’t sent again%s', async (_, action, sementaraItu, status) => {
    const laporan = await laporanJoko('PENDING');
    standIn.signIn('eko');
    const { id: laporanId, updatedAt: versi } = laporan;
    const putuskan = () => runLaporanAction({ modul, laporanId, action, from: 'PENDING', versi, note: 'Buram' });
    // The signal is gone for the look at the report too.
    standIn.server.fail({ path: '/api/laporan-eksekusi-row', method: 'PATCH', how: 'gone-after' });
    await expect(putuskan()).rejects.toThrow(BUTUH_KONEKSI);
    await sementaraItu(laporanId);
    expect([await putuskan(), laporan.status]).toEqual([{ outcome: 'applied' }, status]);
  });

  test('by a verdict needs a new look once the officer has corrected the report that the team lead has open', async () => {
    const laporan = await laporanJoko('PENDING');
    standIn.signIn('eko');
    const putuskan = (versi: unknown) =>
      runLaporanAction({ modul, laporanId: laporan.id, action: 'reject', from: 'PENDING', versi, note: 'Buram' });
    const { updatedAt } = laporan;
    const joko = await pelapor(standIn.server, 'joko', 'eksekusi-row');
    await joko.pindahkan(laporan.id, { action: 'withdraw', targetStatus: 'DRAFT' });
    await joko.pindahkan(laporan.id, { action: 'submit_new', targetStatus: 'PENDING' });
    await expect(putuskan(updatedAt)).rejects.toThrow('Periksa isinya');
    expect(laporan.status).toBe('PENDING');
    // The sheet with his reason is still open, and he stays with it.
    expect(await putuskan(updatedAt)).toEqual({ outcome: 'applied' });
  });

  test.each<[string, (id: string) => Promise<unknown>, StatusLaporan]>([
    [
      'disetujui oleh Citra Lestari',
      async (id) => (await pelapor(standIn.server, 'citra', 'eksekusi-row')).putuskan(id, 'approve'),
      'CLOSED',
    ],
    [
      'ditarik kembali oleh Joko Susilo',
      async (id) =>
        (await pelapor(standIn.server, 'joko', 'eksekusi-row')).pindahkan(id, {
          action: 'withdraw',
          targetStatus: 'DRAFT',
        }),
      'DRAFT',
    ],
  ])('by a verdict on a report that was %s says so each time', async (kejadian, sementaraItu, status) => {
    const laporan = await laporanJoko('PENDING');
    standIn.signIn('eko');
    const { id: laporanId, updatedAt: versi } = laporan;
    await sementaraItu(laporanId);
    const putusan = { modul, laporanId, action: 'reject', from: 'PENDING', versi, note: 'Buram' } as const;
    for (const _ of ['pertama', 'kedua']) await expect(runLaporanAction(putusan)).rejects.toThrow(kejadian);
    expect(laporan.status).toBe(status);
  });

  test.each([
    ['drop-after', null],
    ['error-after', null],
    ['no-content', null],
    ['drop-before', BUTUH_KONEKSI],
    [{ status: 200, body: null }, 'tidak memberi jawaban'],
    [{ status: 200, body: PERAWATAN }, 'tidak memberi jawaban'],
  ] as const)('by a verdict that meets %j has failed only if the report lacks it', async (how, galat) => {
    const laporan = await laporanJoko('PENDING');
    standIn.signIn('eko');
    const { id: laporanId, updatedAt: versi } = laporan;
    const putuskan = () => runLaporanAction({ modul, laporanId, action: 'approve', from: 'PENDING', versi });
    standIn.server.fail({ path: `/api/laporan-eksekusi-row/${laporanId}`, method: 'PATCH', how });
    if (galat) await expect(putuskan()).rejects.toThrow(galat);
    expect([await putuskan(), laporan.status]).toEqual([{ outcome: 'applied' }, 'CLOSED']);
    expect(laporan.workflowHistory.filter(({ action }) => action === 'approve')).toHaveLength(1);
  });

  test.each([
    ['', (versi: string) => versi],
    [', also when nobody knows which version was seen', () => null],
  ])('by a verdict that gets a mere message isn’t done by a change of the officer%s', async (_, dilihat) => {
    const laporan = await laporanJoko('PENDING');
    const versi = dilihat(laporan.updatedAt);
    const joko = await pelapor(standIn.server, 'joko', 'eksekusi-row');
    standIn.signIn('eko');
    const { id: laporanId } = laporan;
    const { patch } = apiClient;
    jest.spyOn(apiClient, 'patch').mockImplementationOnce(async (...permintaan) => {
      await joko.pindahkan(laporanId, { action: 'withdraw', targetStatus: 'DRAFT' });
      standIn.server.fail({
        path: '/api/laporan-eksekusi-row',
        method: 'PATCH',
        how: { status: 200, body: PERAWATAN },
      });
      return patch(...permintaan);
    });
    const putusan = { modul, laporanId, action: 'approve', from: 'PENDING', versi } as const;
    await expect(runLaporanAction(putusan)).rejects.toThrow('tidak memberi jawaban');
  });

  test('by a verdict doesn’t overtake a correction of the same team lead, which would then be refused', async () => {
    const laporan = await laporanJoko('PENDING');
    standIn.signIn('eko');
    standIn.server.fail({ path: '/api/mutations/batch', how: { lateMs: 300 } });
    await editLaporan({ modul, laporanId: laporan.id, changes: { catatan: 'Diperbaiki TL' }, noWait: true });
    await runLaporanAction({ modul, laporanId: laporan.id, action: 'approve', from: 'PENDING' });
    await tickSekali();
    expect(laporan).toMatchObject({ status: 'CLOSED', catatan: 'Diperbaiki TL' });
  });

  test('of a finding takes further fields along, but only straight to the server', async () => {
    const pindah = { modul: 'temuan', laporanId: 'a/../b?c', patchFields: { prioritas: 'TINGGI' } } as const;
    await expect(runLaporanStatus({ ...pindah, targetStatus: 'ON_PROGRESS' })).rejects.toThrow(
      'patchFields tidak didukung',
    );
    await runLaporanStatus({ ...pindah, targetStatus: 'CANCELLED' }).catch(() => {});
    expect(standIn.server.ledger.received).toMatchObject([{ method: 'PATCH', path: '/api/temuan/a%2F..%2Fb%3Fc' }]);
  });
});

describe('deleting a report', () => {
  const hapus = (laporanId: string) => deleteLaporan({ modul, laporanId });
  const isiHp = async () => [
    await getMutations(),
    await semuaBaris(),
    await files.list(FOLDER),
    await listOfflineForUser(),
  ];
  const BERSIH = [[], [], [], []];
  let id: string;

  beforeEach(async () => {
    // A team lead may delete a report that was submitted.
    standIn.signIn('eko');
    id = await simpanRow(await tigaFoto());
  });

  test('before its delivery sends nothing', async () => {
    expect(await hapus(id)).toEqual({ scope: 'local' });
    await tickSekali();
    expect([standIn.asked(), ...(await isiHp())]).toEqual([[], ...BERSIH]);
  });

  test('that another user of this phone hasn’t sent yet takes nothing of it away', async () => {
    const { id: userId } = standIn.signIn('eko');
    const milikEko = async () => [await getMutations({ userId }), await semuaBaris()];
    const sebelumnya = await milikEko();
    standIn.signIn('joko');
    await hapus(id);
    expect(await milikEko()).toEqual(sebelumnya);
    standIn.signIn('eko');
    await tickSekali();
    expect(diServer(id)).toBeDefined();
  });

  test('while the form of its edit is open keeps that from being called saved', async () => {
    const { data: asli } = await bacaRow(id);
    await hapus(id);
    const edit = editLaporan({ modul, laporanId: id, asli: asli!, changes: { jumlah: 2 }, noWait: true });
    await expect(edit).rejects.toThrow('sudah dihapus');
    expect(await isiHp()).toEqual(BERSIH);
  });

  test('leaves it whole if it was sent since it was looked at, even without an answer', async () => {
    const [create] = await getMutations();
    standIn.server.fail({ path: '/api/mutations/batch', how: 'drop-after' });
    await tickSekali();
    const sebelumnya = await isiHp();
    expect(await buangDariHp({ modul, laporanId: id }, create)).toBe(false);
    expect(await isiHp()).toEqual(sebelumnya);
  });

  test('right after its withdrawal lets that go first, or the server would still hold it for submitted', async () => {
    standIn.signIn('joko');
    const laporan = await laporanJoko('PENDING');
    setSinyal(false);
    await runLaporanAction({ modul, laporanId: laporan.id, action: 'withdraw', from: 'PENDING' });
    await expect(hapus(laporan.id)).rejects.toThrow('belum terkirim');
    setSinyal(true);
    await tickSekali();
    expect([await hapus(laporan.id), diServer(laporan.id)]).toEqual([{ scope: 'server' }, undefined]);
  });

  test('during its delivery waits for the answer, so that it doesn’t come back', async () => {
    standIn.server.fail({ path: '/api/mutations/batch', how: { lateMs: 300 } });
    const mengirim = tickSekali();
    await until(() => standIn.asked().length > 0);
    expect(await hapus(id)).toEqual({ scope: 'server' });
    await mengirim;
    expect([diServer(id), ...(await isiHp())]).toEqual([undefined, ...BERSIH]);
  });

  test.each([
    ['drop-after', 'server'],
    ['drop-before', 'local'],
  ] as const)('after a delivery without an answer (%s) asks the server', async (how, scope) => {
    standIn.server.fail({ path: '/api/mutations/batch', how });
    await tickSekali();
    expect(await hapus(id)).toEqual({ scope });
    expect([diServer(id), ...(await isiHp())]).toEqual([undefined, ...BERSIH]);
  });

  test.each(['drop-after', 'error-after', 'no-content'] as const)('that meets %s is done', async (how) => {
    await tickSekali();
    standIn.server.fail({ path: '/api/laporan-eksekusi-row', method: 'DELETE', how });
    expect([await hapus(id), diServer(id), ...(await isiHp())]).toEqual([{ scope: 'server' }, undefined, ...BERSIH]);
  });

  test('whose answer was lost with the signal is finished by the next try, but not by a gateway’s 404', async () => {
    await tickSekali();
    standIn.server.fail({ path: '/api/laporan-eksekusi-row', how: 'gone-after' });
    await expect(hapus(id)).rejects.toThrow(BUTUH_KONEKSI);
    const sebelumnya = await isiHp();
    const gateway = { status: 404, body: '<h1>Not Found</h1>' };
    standIn.server.fail({ path: '/api/laporan-eksekusi-row', how: gateway, times: 2 });
    await expect(hapus(id)).rejects.toMatchObject({ status: 404 });
    expect(await isiHp()).toEqual(sebelumnya);

    expect(await deleteLaporan({ modul, laporanId: id, versi: '2026-01-05T00:00:00.000Z' })).toEqual({
      scope: 'server',
    });
    expect([diServer(id), ...(await isiHp())]).toEqual([undefined, ...BERSIH]);
  });

  test.each([null, PERAWATAN])('after its delivery isn’t done by the answer %j', async (body) => {
    await tickSekali();
    const sebelumnya = await isiHp();
    standIn.server.fail({ path: '/api/laporan-eksekusi-row', method: 'DELETE', how: { status: 200, body } });
    await expect(hapus(id)).rejects.toThrow('tidak memberi jawaban');
    expect(await isiHp()).toEqual(sebelumnya);
    expect(await hapus(id)).toEqual({ scope: 'server' });
  });

  test('by a team lead needs a new look once the officer has corrected the report that he has open', async () => {
    const laporan = await laporanJoko('REJECT');
    const dilihat = { modul, laporanId: laporan.id, versi: laporan.updatedAt } as const;
    await revisi(laporan.id);
    await expect(deleteLaporan(dilihat)).rejects.toThrow('Periksa isinya');
    expect(diServer(laporan.id)).toBeDefined();
    // He stays with it.
    expect([await deleteLaporan(dilihat), diServer(laporan.id)]).toEqual([{ scope: 'server' }, undefined]);
  });

  test('after its delivery needs the server, and removes nothing without it, not even an edit that waits', async () => {
    await tickSekali();
    await getDb().run('DELETE FROM mutation_queue');
    await editLaporan({ modul, laporanId: id, changes: { jumlah: 7 }, noWait: true });
    const sebelumnya = await isiHp();
    tanpaJawaban('/api/laporan-eksekusi-row');
    await expect(hapus(id)).rejects.toThrow(BUTUH_KONEKSI);
    expect(await isiHp()).toEqual(sebelumnya);

    expect(await hapus(id)).toEqual({ scope: 'server' });
    expect([diServer(id), ...(await isiHp())]).toEqual([undefined, ...BERSIH]);
  });
});

describe('a delete that is cut short', () => {
  let id: string;
  beforeEach(async () => {
    standIn.signIn('eko');
    id = await simpanRow(await tigaFoto());
  });
  afterEach(() => databaseFaults.clear());
  const isiHp = async () => [await getMutations(), await semuaBaris(), await listOfflineForUser()];

  // What is still to be finished would be asked for at each start.
  afterEach(async () => expect(await penghapusanTertunda()).toEqual([]));

  test('on the phone leaves the report whole', async () => {
    const sebelumnya = await isiHp();
    databaseFaults.add(/DELETE FROM offline_downloads/);
    await expect(deleteLaporan({ modul, laporanId: id })).rejects.toThrow();
    expect(await isiHp()).toEqual(sebelumnya);
  });

  test('after the server has deleted the report is finished later, and none of its photos goes', async () => {
    await tickSekali();
    databaseFaults.add(/DELETE FROM foto_upload_queue/);
    expect(await deleteLaporan({ modul, laporanId: id })).toEqual({ scope: 'server' });
    expect(await semuaBaris()).toHaveLength(3);
    databaseFaults.clear();
    // The user signs out, and comes back later.
    await wipeLocalDataOnLogout();
    await tuntaskanPenghapusan();
    expect(await isiHp()).toEqual([[], [], []]);
  });

  test.each([
    ['gone-after', 0],
    ['drop-before', 3],
  ] as const)('by a lost answer (%s) is finished only if the server has deleted the report', async (how, foto) => {
    await tickSekali();
    standIn.server.fail({ path: '/api/laporan-eksekusi-row', how });
    await expect(deleteLaporan({ modul, laporanId: id })).rejects.toThrow();
    standIn.server.fail({ path: '/api/laporan-eksekusi-row', how: { status: 200, body: PERAWATAN } });
    for (const _ of ['during maintenance', 'later']) await tuntaskanPenghapusan();
    expect([diServer(id) === undefined, (await semuaBaris()).length]).toEqual([foto === 0, foto]);
  });

  test('of a report whose create was not answered either waits for that answer', async () => {
    standIn.server.fail({ path: '/api/mutations/batch', how: 'drop-after' });
    await tickSekali();
    standIn.server.fail({ path: '/api/laporan-eksekusi-row', how: 'gone-after' });
    await expect(deleteLaporan({ modul, laporanId: id })).rejects.toThrow(BUTUH_KONEKSI);
    await tuntaskanPenghapusan();

    // The server repeats its answer to the create, although the report is deleted by now.
    await getDb().run('UPDATE mutation_queue SET next_retry_at = NULL');
    await tickSekali();
    await tuntaskanPenghapusan();
    expect(await isiHp()).toEqual([[], [], []]);
  });

  test('of a report whose create is refused after all leaves the only copy that there is', async () => {
    standIn.server.fail({ path: '/api/mutations/batch', how: 'drop-before' });
    await tickSekali();
    standIn.server.fail({ path: '/api/laporan-eksekusi-row', how: 'drop-before', times: 2 });
    await expect(deleteLaporan({ modul, laporanId: id })).rejects.toThrow(BUTUH_KONEKSI);

    const akun = standIn.server.state.accounts.get(standIn.signIn('eko').id)!;
    const { role } = akun;
    akun.role = 'MANAGER_ULP';
    await getDb().run('UPDATE mutation_queue SET next_retry_at = NULL');
    await tickSekali();
    akun.role = role;
    await tuntaskanPenghapusan();
    const [perubahan, foto] = await isiHp();
    expect([perubahan, foto]).toMatchObject([
      [{ status: 'failed_permanent' }, {}],
      [{}, {}, {}],
    ]);
  });
});

test('an executor is corrected at the server, and only of a report that it has', async () => {
  const { laporan } = await (await pelapor(standIn.server, 'indra', 'pemeliharaan-gardu')).buat();
  standIn.signIn('eko');
  const koreksi = {
    modul: 'pemeliharaan_gardu',
    laporanId: laporan.id,
    eksekutor: 'NON-YANTEK',
    pelaksana: 'PT Karya',
  } as const;
  expect([await koreksiEksekutor(koreksi), await koreksiEksekutor(koreksi)]).toEqual([
    { berubah: true },
    { berubah: false },
  ]);
  expect(laporan).toMatchObject({ eksekutor: 'NON-YANTEK', pelaksana: 'PT Karya' });

  for (const [ke, how] of (['no-content', 'drop-after'] as const).entries()) {
    standIn.server.fail({ path: '/api/laporan-eksekutor', how });
    expect(await koreksiEksekutor({ ...koreksi, pelaksana: `PT Lain ${ke}` })).toEqual({ berubah: true });
  }
  for (const [how, galat] of [
    ['drop-before', 'Koreksi eksekutor butuh koneksi.'],
    [{ status: 200, body: null }, 'tidak memberi jawaban'],
  ] as const) {
    standIn.server.fail({ path: '/api/laporan-eksekutor', how });
    await expect(koreksiEksekutor(koreksi)).rejects.toThrow(galat);
  }
  await expect(koreksiEksekutor({ ...koreksi, modul, laporanId: await simpanRow() })).rejects.toThrow('belum terkirim');
});
