import { HttpError } from '@/shared/api/http';
import { tundaPassword, useTundaPassword } from '@/shared/auth/tanya-password';
import { MutationRejectedError } from '@/shared/mutation-queue/settle';
import { tunggu } from '@/shared/util/tunggu';
import { testUser } from '@/testing/sign-in';

import {
  deriveWorkflowAction,
  isOfflineCapableTransition,
  requiresNote,
  statusBolehDiubah,
  type LaporanStatus,
} from './alur';
import { bolehKoreksiEksekutor, eksekutorEfektif } from './eksekutor';
import { describeActionError, describeOwnAction } from './pesan-aksi';
import { catatanPengaju, penolakanTerakhir, riwayatLaporan, viaPembuatan, type WorkflowHistoryEntry } from './rekaman';
import { tawaranLaporan } from './tawaran';

test.each<[string | undefined, LaporanStatus, string, boolean, boolean]>([
  ['draft', 'PENDING', 'submit_new', true, false],
  [undefined, 'PENDING', 'submit_revision', true, false],
  ['PENDING', 'DRAFT', 'withdraw', true, false],
  ['REJECT', 'DRAFT', 'submit_new', true, false],
  ['OPEN', 'ON_PROGRESS', 'pickup', true, false],
  ['REVISION', 'REJECT', 'reject', false, true],
  ['CLOSED', 'REVISION', 'reopen', false, true],
  ['OPEN', 'CANCELLED', 'cancel', false, false],
])('the move from %s to %s is %s; may wait: %s; needs a note: %s', (from, target, ...expected) => {
  const transisi = { from, target };
  expect([deriveWorkflowAction(transisi), isOfflineCapableTransition(transisi), requiresNote(transisi)]).toEqual(
    expected,
  );
});

test('a KMS report under review is the UP3’s to change', () => {
  expect(statusBolehDiubah('kms_row', 'PENDING', 'TL_ULP')).toBe(false);
  expect(statusBolehDiubah('eksekusi_row', 'revision', 'tl_ulp')).toBe(true);
});

test.each<[string, Parameters<typeof testUser>[0], string, string]>([
  ['draft', { id: 'pembuat' }, 'submit_new', 'edit edit-kirim hapus'],
  ['PENDING', { id: 'pembuat' }, '', 'withdraw'],
  ['REJECT', { role: 'KOORDINATOR', ulp: 'ULP lawaro kota' }, 'edit-submit', 'edit-submit hapus'],
  ['REJECT', { role: 'KOORDINATOR', ulp: 'Mandiga' }, '', ''],
  ['REVISION', { role: 'TL_ULP', ulp: 'ALL' }, 'reject approve', 'edit hapus'],
  ['PENDING', { role: 'TL_ULP', ulp: 'Mandiga' }, '', ''],
  ['PENDING', { role: 'TL_UP3' }, 'reject approve', ''],
  ['PENDING', { role: 'ADMIN', id: 'pembuat' }, 'reject approve', 'edit withdraw hapus'],
  ['CLOSED', { role: 'ADMIN' }, 'reopen', ''],
  ['APPROVED', { role: 'ADMIN' }, '', ''],
])('a report that is %s offers %j the bar "%s" and the menu "%s"', (status, user, ...expected) => {
  const { bilah, menu } = tawaranLaporan(
    'eksekusi_row',
    { status, ulp: 'Lawaro Kota', createdBy: 'pembuat' },
    testUser(user),
  );
  expect([bilah.join(' '), menu.join(' ')]).toEqual(expected);
});

test.each([
  ['ADMIN', 'NON-YANTEK', true, true],
  ['tl_up3', 'NON-YANTEK', false, true],
  ['YANTEK', 'YANTEK', false, false],
  ['INSPEKTOR', null, false, false],
])('%s, choosing NON-YANTEK, gets the executor %s; corrects his own: %s, another’s: %s', (role, ...expected) => {
  const koreksi = ['u1', 'u2'].map((pembuat) => bolehKoreksiEksekutor(role, 'u1', pembuat));
  expect([eksekutorEfektif(role, 'NON-YANTEK'), ...koreksi]).toEqual(expected);
});

test.each([
  ['rbac', 'Out of Sub ULP scope', 'Laporan ini di luar Sub ULP Anda.'],
  ['rbac', 'Eksekutor laporan ini bukan Anda', 'Eksekutor laporan ini bukan Anda'],
  [
    'rbac',
    'cannot modify in status CLOSED',
    'Laporan berstatus CLOSED tidak bisa diubah. Laporan yang sudah selesai harus dibuka ulang dulu oleh TL.',
  ],
  ['rbac', 'cannot modify in status PENDING', 'Laporan berstatus PENDING tidak bisa diubah.'],
  ['rbac', 'cannot modify in status closed', 'Anda tidak berwenang untuk aksi ini.'],
  ['rbac', 'Temuan sudah diambil', 'Temuan sudah diambil'],
  ['deleted_record', 'gone', 'Laporan sudah tidak ada di server.'],
  ['business_rule', 'Ruas sudah dilaporkan', 'Ruas sudah dilaporkan'],
])('a refusal (%s) with the reason "%s" is put into words', (errorCategory, message, teks) => {
  const hasil = { outcome: 'rejected', queueId: 'q', status: 'failed_permanent', errorCategory, message } as const;
  expect(describeActionError(new MutationRejectedError(hasil))).toBe(teks);
});

test.each([
  [{ data: undefined, isPage: true }, 'Koneksi bermasalah, coba lagi.'],
  [{ data: { error: 'forbidden' } }, 'Role Anda (TL_ULP) tidak berwenang untuk aksi ini.'],
])('a 403 with %j is told as "%s"', (isi, teks) => {
  const failure = new HttpError('', { method: 'PATCH', path: '/', headers: new Headers() }, { status: 403, ...isi });
  expect(describeActionError(failure, 'TL_ULP')).toBe(teks);
});

test('a tap that fails for the missing session brings the question for the password back, and a screen that only draws the same failure does not', async () => {
  const ended = new HttpError('', { method: 'PATCH', path: '/', headers: new Headers() }, { status: 401, data: {} });
  tundaPassword(true);
  describeActionError(ended);
  await tunggu(1);
  expect(useTundaPassword.getState().ditunda).toBe(true);
  expect(describeOwnAction(ended)).toBe('Sesi berakhir. Silakan login ulang.');
  await tunggu(1);
  expect(useTundaPassword.getState().ditunda).toBe(false);
});

test('the history tells the first channel and the last rejection or reopening, whatever the author did since', () => {
  const riwayat = [
    { action: 'edit', via: 'api' },
    { action: 'reject', note: 'a' },
    { action: 'reopen', to: 'reject', note: 'b' },
    { action: 'edit', from: 'REJECT', to: 'REJECT' },
    { action: 'submit_revision', from: 'REJECT', to: 'REVISION' },
    { action: 'withdraw', from: 'REVISION', to: 'REJECT' },
  ];
  expect([viaPembuatan(riwayat), penolakanTerakhir(riwayat)?.note]).toEqual(['api', 'b']);
  expect(viaPembuatan([...riwayat, { action: 'create', via: 'mobile' }])).toBe('mobile');
});

const AJUKAN = { action: 'submit_revision', from: 'REJECT', to: 'REVISION' };
const TARIK = { action: 'withdraw', from: 'REVISION', to: 'REJECT', note: 'salah kirim' };
const TOLAK = { action: 'reject', from: 'REVISION', to: 'REJECT', note: 'buram' };

test.each<[string, WorkflowHistoryEntry[], string | null]>([
  ['the note of the revision', [TOLAK, { ...AJUKAN, note: 'foto' }], 'foto'],
  ['also after he has withdrawn it and sent it without one', [{ ...AJUKAN, note: 'foto' }, TARIK, AJUKAN], 'foto'],
  ['the newer of two', [{ ...AJUKAN, note: 'foto' }, TARIK, { ...AJUKAN, note: 'data' }], 'data'],
  ['nothing of what came before the last rejection', [{ ...AJUKAN, note: 'foto' }, TOLAK, AJUKAN], null],
])('whoever decides on a report reads from its author %s', (_, riwayat, catatan) => {
  expect(catatanPengaju(riwayat)).toBe(catatan);
});

test('an odd member of a step counts as missing, and what is no step at all is left out', () => {
  const [aneh, baik] = [
    { action: 'edit', via: 5, at: { detik: 3 }, seq: '1' },
    { action: 'reject', note: 'a', tambahan: 1 },
  ];
  expect(riwayatLaporan({ workflowHistory: [aneh, null, 'edit', baik] })).toEqual([
    { action: 'edit', via: null, at: null, seq: null },
    baik,
  ]);
});
