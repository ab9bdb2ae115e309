import { databaseFaults } from '@/platform/database/index.node';
import { useAuth } from '@/shared/auth/store';
import { tundaPassword, useTundaPassword } from '@/shared/auth/tanya-password';
import { insertRow } from '@/shared/db/sql';
import { getDb } from '@/shared/db/sqlite';
import { recordActivity } from '@/shared/db/sync-activity';
import { REPORT_UNKNOWN } from '@/shared/foto-queue/queue/baris';
import { listActiveFotoRows } from '@/shared/foto-queue/queue/daftar';
import { retryAllFailed } from '@/shared/foto-queue/queue/ulang';
import { bacaDariHp } from '@/shared/laporan/baca-rekaman';
import { ikutiPenghapusan } from '@/shared/mutation-queue/catatan-fitur';
import { getMutations } from '@/shared/mutation-queue/queue/baca';
import { listActiveMutationRows } from '@/shared/mutation-queue/queue/daftar';
import { enqueueMutation } from '@/shared/mutation-queue/queue/enqueue';
import { useNetStore } from '@/shared/network/net';
import { cacheDetail } from '@/shared/offline/offline-cache';
import { onDiscard } from '@/shared/sync/discard-unsent';
import { answerDialog, useDialogs } from '@/shared/ui/dialog/dialog';
import { HOUR_MS } from '@/shared/util/durasi';
import { queueMutation, queuePhoto } from '@/testing/outbox-rows';
import { emptyPhone } from '@/testing/phone';
import { signIn } from '@/testing/sign-in';
import { until } from '@/testing/until';

import { detectOrphanKeys, getStorageStats, purgeAllOrphans } from '../data/list';
import { buildDiagnosticReport } from '../diagnostic';
import { buatAksiAntrean } from './aksi-antrean';
import { adaLangkahIkutBatal, hapusMutasi, ulangiMutasi } from './antrean';

const idsOf = (rows: readonly { id: string }[]) => rows.map(({ id }) => id);
const DITOLAK = { type: 'temuan.create', status: 'failed_permanent', error_category: 'validation' };
const IKUT_BATAL = {
  type: 'temuan.workflow_transition',
  status: 'dropped',
  error_category: 'deleted_record',
  last_error: 'dibatalkan: temuan.create gagal permanen',
};

beforeEach(async () => {
  await emptyPhone();
  signIn('u1');
  useDialogs.setState({ waiting: [] });
});

test('are listed by status, then the newest first, with the rows of every account', async () => {
  await queueMutation('u1', { id: 'menunggu' });
  await queueMutation('u1', { id: 'batal', status: 'dropped', created_at: 9, payload: '{"targetStatus":"DRAFT"}' });
  await queueMutation('u1', { id: 'lama', status: 'failed_permanent', created_at: 2 });
  await queueMutation('u2', { id: 'baru', status: 'failed_permanent', created_at: 3 });
  await queueMutation('u1', { id: 'konflik', status: 'conflict', created_at: 1 });
  await queueMutation('u1', { id: 'jalan', status: 'in_flight' });
  for (const status of ['pending', 'success', 'in_progress', 'failed'])
    await queuePhoto('u2', { id: status, status, size_bytes: 10 });

  const mutasi = await listActiveMutationRows();
  expect(idsOf(mutasi)).toEqual(['jalan', 'konflik', 'baru', 'lama', 'batal']);
  expect(mutasi.map((row) => row.target_status).slice(3)).toEqual([null, 'DRAFT']);
  expect(idsOf(await listActiveFotoRows())).toEqual(['in_progress', 'failed', 'pending']);
  const { fotoBytes, sqliteBytes, psDbBytes } = await getStorageStats();
  expect([fotoBytes, sqliteBytes > 0, psDbBytes > 0]).toEqual([40, true, true]);
});

test.each(['buat', 'kirim'])(
  'a refused change and what was dropped with it go again together: retry of %s',
  async (id) => {
    await queueMutation('u1', { id: 'buat', ...DITOLAK });
    await queueMutation('u1', { id: 'kirim', ...IKUT_BATAL, created_at: 1 });
    await queueMutation('u1', { id: 'ditolak-sendiri', ...IKUT_BATAL, last_error: 'Tidak ada', created_at: 2 });
    await ulangiMutasi(id);
    expect(idsOf(await listActiveMutationRows())).toEqual(['ditolak-sendiri']);
  },
);

test('the retry of a dropped submit starts at the refused edit, not at a later edit that was dropped with it', async () => {
  const batal = { ...IKUT_BATAL, last_error: 'dibatalkan: temuan.edit gagal permanen' };
  await queueMutation('u1', { ...DITOLAK, type: 'temuan.edit' });
  await queueMutation('u1', { ...batal, type: 'temuan.edit', created_at: 1 });
  await queueMutation('u1', { id: 'kirim', ...batal, created_at: 2 });
  await ulangiMutasi('kirim');
  expect(await listActiveMutationRows()).toEqual([]);
});

describe('a deleted change', () => {
  const LAPORAN = { resourceType: 'kms_row', resourceId: 'k1' };
  const antre = (aksi: string, optimisticSnapshot: object) =>
    enqueueMutation({ ...LAPORAN, type: `kms_row.${aksi}`, payload: {}, optimisticSnapshot });
  const tampil = () => bacaDariHp('kms_row', 'k1');
  const tolak = (id: string, status = 'conflict') =>
    getDb().run('UPDATE mutation_queue SET status = ?, updated_at = ? WHERE id = ?', [status, Date.now(), id]);
  const DITOLAK_TL = { id: 'k1', status: 'REJECT', jumlah: 3 };

  test('takes the submission behind it along, and the server’s record shows again', async () => {
    await cacheDetail('kms_row', 'k1', DITOLAK_TL);
    const edit = await antre('edit', { jumlah: 7 });
    const ajukan = await antre('workflow_transition', { status: 'REVISION' });
    await tolak(edit);
    expect(await tampil()).toMatchObject({ status: 'REVISION', jumlah: 7 });
    expect([await adaLangkahIkutBatal([edit]), await adaLangkahIkutBatal([edit, ajukan])]).toEqual([true, false]);

    await hapusMutasi(edit);
    expect([await getMutations(), await tampil()]).toEqual([[], DITOLAK_TL]);
  });

  test('leaves the next edit and its submission, which show with their own values, also when that goes later', async () => {
    await cacheDetail('kms_row', 'k1', DITOLAK_TL);
    const pertama = await antre('edit', { jumlah: 7, catatan: 'a' });
    await antre('workflow_transition', { status: 'REVISION' });
    await antre('workflow_transition', { status: 'REJECT' });
    const kedua = await antre('edit', { jumlah: 9 });
    const ajukan = await antre('workflow_transition', { status: 'REVISION' });
    await hapusMutasi(pertama);
    expect([idsOf(await getMutations()), await tampil()]).toEqual([
      [kedua, ajukan],
      { id: 'k1', status: 'REVISION', jumlah: 9 },
    ]);
    await hapusMutasi(kedua);
    expect(await tampil()).toEqual(DITOLAK_TL);
  });

  test.each<[string, () => Promise<string>, unknown]>([
    ['of a waiting create there is none', () => antre('create', { id: 'k1' }), undefined],
    [
      'a later one that was refused doesn’t come back with it',
      async () => {
        await cacheDetail('kms_row', 'k1', DITOLAK_TL);
        const id = await antre('edit', { jumlah: 7 });
        await tolak(await antre('edit', { jumlah: 9 }), 'failed_permanent');
        return id;
      },
      DITOLAK_TL,
    ],
    [
      'what the server has answered since then is kept',
      async () => {
        await cacheDetail('kms_row', 'k1', DITOLAK_TL);
        const id = await antre('edit', { jumlah: 7 });
        await tolak(id, 'failed_permanent');
        await getDb().run('UPDATE mutation_queue SET updated_at = updated_at - 1');
        await cacheDetail('kms_row', 'k1', { ...DITOLAK_TL, jumlah: 4 });
        return id;
      },
      { ...DITOLAK_TL, jumlah: 4 },
    ],
    [
      'one that was first read while the edit waited is the server’s record',
      async () => {
        const id = await antre('edit', { jumlah: 7 });
        await cacheDetail('kms_row', 'k1', DITOLAK_TL);
        return id;
      },
      DITOLAK_TL,
    ],
  ])('and its record: %s', async (_, siapkan, expected) => {
    await hapusMutasi(await siapkan());
    expect(await tampil()).toEqual(expected);
  });

  test.each([
    ['inspeksi_rutin_hasil', 'inspeksi_rutin.hasil', ['inspeksi_rutin.hasil_koreksi']],
    ['kms_row', 'kms_row.create', ['kms_row.workflow_transition', 'kms_row.edit', 'kms_row.workflow_transition']],
  ])('that makes a %s takes along what follows', async (resource_type, type, berikutnya) => {
    const baru = { resource_type, resource_id: 'h1' };
    await queueMutation('u1', { ...baru, id: 'baru', type, status: 'conflict' });
    for (const satu of berikutnya) await queueMutation('u1', { ...baru, type: satu, created_at: 1 });
    await queueMutation('u1', { ...baru, id: 'lain', resource_id: 'h2', created_at: 2 });
    await hapusMutasi('baru');
    expect(idsOf(await getMutations())).toEqual(['lain']);
  });

  test('leaves the records of the feature that keeps it in the same transaction, and in that feature’s turn', async () => {
    const terjadi: string[] = [];
    const berhenti = ikutiPenghapusan({
      resourceTypes: ['kms_row'],
      async dalamGiliran(hapus) {
        terjadi.push('giliran');
        return hapus().finally(() => terjadi.push('selesai'));
      },
      async keluarkan(tx, rows) {
        await tx.run("UPDATE sync_status SET status = 'tanpa'");
        terjadi.push(`keluar ${rows.length} ${rows[0]?.user_id}`);
        return () => void terjadi.push('tampil');
      },
    });
    const catatan = { user_id: 'u1', resource_type: 'kms_row', resource_id: 'k1', status: 'ada', updated_at: 0 };
    await insertRow(getDb(), 'sync_status', catatan);
    const id = await antre('edit', { jumlah: 7 });
    databaseFaults.add(/DELETE FROM mutation_queue/);
    await expect(hapusMutasi(id)).rejects.toThrow();
    expect(await getDb().first('SELECT status FROM sync_status')).toEqual({ status: 'ada' });

    databaseFaults.clear();
    await hapusMutasi(id);
    berhenti();
    expect(await getDb().first('SELECT status FROM sync_status')).toEqual({ status: 'tanpa' });
    expect(terjadi.slice(-4)).toEqual(['giliran', 'keluar 1 u1', 'tampil', 'selesai']);
  });
});

test('the photos of a refused report become orphans once all of it is deleted, and only then are they purged', async () => {
  await queueMutation('u1', { id: 'buat', ...DITOLAK });
  await queueMutation('u2', { id: 'kirim', ...IKUT_BATAL });
  for (const status of ['pending', 'failed', 'success']) await queuePhoto('u1', { status });
  await queuePhoto('u1', { id: 'lain', resource_client_id: 't2', status: 'failed' });

  await hapusMutasi('buat');
  expect(await purgeAllOrphans()).toEqual({ foto: 0 });
  await hapusMutasi('kirim');
  expect(await retryAllFailed()).toBe(1);
  expect([...(await detectOrphanKeys(await listActiveFotoRows()))]).toEqual(['temuan|t1']);
  expect(await purgeAllOrphans()).toEqual({ foto: 3 });
  expect(idsOf(await listActiveFotoRows())).toEqual(['lain']);
});

test.each([
  ['the server said that it is deleted', { ...IKUT_BATAL, last_error: 'Tidak ada' }, 'u1', 1],
  ['the server may have the report', { ...DITOLAK, status: 'in_flight' }, 'u1', 0],
  ['the refusal was a conflict', { ...DITOLAK, error_category: 'conflict' }, 'u1', 1],
  [
    'it was in conflict, and would have gone again',
    { ...DITOLAK, status: 'conflict', error_category: 'conflict' },
    'u1',
    1,
  ],
  ['only an edit was refused', { ...DITOLAK, type: 'temuan.edit' }, 'u1', 0],
  ['the phone itself dropped the change', IKUT_BATAL, 'u1', 0],
  ['they are a colleague’s', DITOLAK, 'u2', 0],
])('orphans after a deleted change when %s', async (_, row, pemilik, foto) => {
  await queueMutation(pemilik, { id: 'm', ...row });
  await queuePhoto(pemilik);
  await hapusMutasi('m');
  expect(await purgeAllOrphans()).toEqual({ foto });
});

test.each([
  ['for a day', {}, 1],
  ['since this morning', { created_at: Date.now() - HOUR_MS }, 0],
  ['only a few times', { last_error: `${REPORT_UNKNOWN}9)` }, 0],
  ['and another phone has made it', { resource_client_id: 't2' }, 0],
])('the photos of a report that the server doesn’t know %s', async (_, foto, yatim) => {
  await insertRow(getDb(), 'laporan_terkirim', { laporan_id: 't1', created_at: 0 });
  await queuePhoto('u1', { last_error: `${REPORT_UNKNOWN}30)`, ...foto });
  expect(await purgeAllOrphans()).toEqual({ foto: yatim });
});

/** Presses the last button of the question that is shown. */
async function jawabYa(): Promise<void> {
  await until(() => useDialogs.getState().waiting.length > 0);
  const [dialog] = useDialogs.getState().waiting;
  answerDialog(dialog!, dialog!.buttons.at(-1));
}

test('a photo that is deleted by hand isn’t taken for a delivered one', async () => {
  const terjadi: string[] = [];
  onDiscard({ begin: () => terjadi.push('begin'), end: () => Promise.resolve() });
  await queuePhoto('u1', { id: 'f' });
  buatAksiAntrean(async () => void terjadi.push(`sisa ${(await listActiveFotoRows()).length}`)).hapusFoto('f', 'Foto');
  await jawabYa();
  await until(() => terjadi.length === 2);
  expect(terjadi).toEqual(['begin', 'sisa 0']);
});

test.each([
  ['buat', '3 fotonya'],
  ['ubah', '1 fotonya'],
])('before a change is deleted (%s), the user is told how many photos will never arrive', async (id, pesan) => {
  await queueMutation('u1', { id: 'buat', ...DITOLAK });
  await queueMutation('u1', { id: 'ubah', type: 'temuan.edit' });
  await queuePhoto('u1');
  await queuePhoto('u1', { status: 'failed' });
  await queuePhoto('u1', { added_by_mutation: 'ubah' });
  await queuePhoto('u1', { status: 'success' });
  await queuePhoto('u1', { resource_client_id: 't2' });
  buatAksiAntrean(() => Promise.resolve()).hapusMutasi(id, 'Temuan');
  await until(() => useDialogs.getState().waiting.length > 0);
  expect(useDialogs.getState().waiting[0]?.message).toContain(pesan);
});

test('a change that arrives while the user is being asked isn’t deleted, and they are told', async () => {
  await queueMutation('u1', { id: 'm', status: 'in_flight' });
  buatAksiAntrean(() => Promise.resolve()).hapusMutasi('m', 'Temuan');
  await until(() => useDialogs.getState().waiting.length > 0);
  expect(useDialogs.getState().waiting[0]?.message).toContain('Server mungkin sudah menerimanya.');
  await getDb().run("UPDATE mutation_queue SET status = 'sync_scheduled'");
  await jawabYa();
  await until(() => useDialogs.getState().waiting[0]?.title === 'Tidak dihapus');
  expect(idsOf(await getMutations())).toEqual(['m']);
});

test.each([
  ['without a signal', { isConnected: false }, true, /tanpa sinyal/],
  ['in an offline session without a password', { isConnected: true }, false, /memasukkan password/],
  ['in an offline session that connects by itself', { isConnected: true }, 'segera', /menyambung sendiri/],
  ['with both', { isConnected: true }, true, /sekarang\.$/],
])('"Sinkron sekarang" %s says whether anything goes out', async (_, jaringan, sesiServer, pesan) => {
  useNetStore.setState({ isInternetReachable: null, ...jaringan });
  useAuth.setState({ sesiServer: sesiServer === true, butuhPassword: sesiServer === false });
  buatAksiAntrean(() => Promise.resolve()).sinkronSekarang(0);
  await until(() => useDialogs.getState().waiting.length > 0);
  expect(useDialogs.getState().waiting[0]?.message).toMatch(pesan);
});

test.each(['bangunkanPekerja', 'ulangiFoto', 'ulangiSemuaFoto', 'ulangiMutasi'] as const)(
  'who has something sent (%s) is asked for the missing password, also if he has put that off',
  async (tombol) => {
    tundaPassword(true);
    buatAksiAntrean(() => Promise.resolve())[tombol]('m');
    if (tombol === 'ulangiSemuaFoto') await jawabYa();
    await until(() => !useTundaPassword.getState().ditunda);
  },
);

test('"Bersihkan storage" removes only what was delivered, however old the rest is', async () => {
  await queuePhoto('u1', { id: 'gagal', status: 'failed', failed_at: 1 });
  await queuePhoto('u1', { status: 'success' });
  await queueMutation('u1', { id: 'ditolak', ...DITOLAK });
  await queueMutation('u1', { status: 'sync_scheduled' });
  let selesai = false;
  buatAksiAntrean(() => Promise.resolve(void (selesai = true))).bersihkanStorage();
  await jawabYa();
  await until(() => selesai);
  expect(idsOf([...(await listActiveFotoRows()), ...(await listActiveMutationRows())])).toEqual(['gagal', 'ditolak']);
});

test('the diagnostic report tells of every account’s rows, and goes on after a section that fails', async () => {
  await queuePhoto('u2');
  await recordActivity('foto_upload', true, { message: 'sebelum tersinkron', ref: 'r1' });
  await getDb().run('UPDATE sync_activity SET at = ?', [Date.UTC(2026, 0, 1, 23, 59, 59)]);
  databaseFaults.add(/size_bytes/);
  const laporan = await buildDiagnosticReport().finally(() => databaseFaults.clear());
  expect(laporan).toMatch(
    /^=== Dorirur — Laporan Diagnostik Sinkron ===\nWaktu: .* WITA\n\n--- Aplikasi ---\nVersi: 1.0.0 \(1\)\n/,
  );
  expect(laporan).toContain('\n\n--- Antrian ---\nFoto: pending=1\nMutasi: (kosong)\n\nStorage: gagal — ');
  expect(laporan).toMatch(/\n07:59:59 OK {2}foto_upload \[r1\] sebelum tersinkron\n\n=== Akhir Laporan ===$/);
});
