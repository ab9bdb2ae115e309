import { databaseFaults } from '@/platform/database/index.node';
import { getDb } from '@/shared/db/sqlite';
import { recordActivity } from '@/shared/db/sync-activity';
import { listActiveFotoRows } from '@/shared/foto-queue/queue/daftar';
import { retryAllFailed } from '@/shared/foto-queue/queue/ulang';
import { listActiveMutationRows } from '@/shared/mutation-queue/queue/daftar';
import { runQuickPurge } from '@/shared/sync/housekeeping';
import { queueMutation, queuePhoto } from '@/testing/outbox-rows';
import { emptyPhone } from '@/testing/phone';
import { signIn } from '@/testing/sign-in';

import { detectOrphanKeys, getStorageStats, purgeAllOrphans } from '../data/list';
import { buildDiagnosticReport } from '../diagnostic';
import { hapusMutasi, ulangiMutasi } from './antrean';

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

test('the photos of a refused report become orphans once all of it is deleted, and only then are they purged', async () => {
  await queueMutation('u1', { id: 'buat', ...DITOLAK });
  await queueMutation('u1', { id: 'kirim', ...IKUT_BATAL });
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
  ['the refusal was a conflict', { ...DITOLAK, error_category: 'conflict' }, 'u1', 0],
  ['only an edit was refused', { ...DITOLAK, type: 'temuan.edit' }, 'u1', 0],
  ['the phone itself dropped the change', IKUT_BATAL, 'u1', 0],
  ['they are a colleague’s', DITOLAK, 'u2', 0],
])('orphans after a deleted change when %s', async (_, row, pemilik, foto) => {
  await queueMutation(pemilik, { id: 'm', ...row });
  await queuePhoto(pemilik);
  await hapusMutasi('m');
  expect(await purgeAllOrphans()).toEqual({ foto });
});

test('the manual clean-up removes only what was delivered, however old the rest is', async () => {
  await queuePhoto('u1', { id: 'gagal', status: 'failed', failed_at: 1 });
  await queuePhoto('u1', { status: 'success' });
  await queueMutation('u1', { id: 'ditolak', ...DITOLAK });
  await queueMutation('u1', { status: 'sync_scheduled' });
  expect(await runQuickPurge({ onlyDelivered: true })).toMatchObject({ foto: 1, mutation: 1 });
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
