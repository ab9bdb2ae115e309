import { act, fireEvent, screen } from '@testing-library/react-native';

import { SyncStatusButton } from '@/features/beranda/bagian/bilah-atas/SyncStatusButton';
import { databaseFaults } from '@/platform/database/index.node';
import { files } from '@/platform/files';
import type { TestReplica } from '@/platform/replica/index.node';
import { NOT_OPEN } from '@/platform/replica/status';
import { useAuth } from '@/shared/auth/store';
import { tundaPassword, useTundaPassword } from '@/shared/auth/tanya-password';
import { insertRow } from '@/shared/db/sql';
import { getDb } from '@/shared/db/sqlite';
import { formDraft } from '@/shared/form/draft';
import { REPORT_UNKNOWN } from '@/shared/foto-queue/queue/baris';
import { useNetStore } from '@/shared/network/net';
import { writeCache } from '@/shared/offline/write-cache';
import { getPowerSync } from '@/shared/replica/powersync';
import { useSyncPendingCount } from '@/shared/sync/pending-count';
import { useDialogs } from '@/shared/ui/dialog/dialog';
import { Text } from '@/shared/ui/Text';
import { HOUR_MS } from '@/shared/util/durasi';
import { advance, advanceUntil, stopClock } from '@/testing/clock';
import { queueMutation, queuePhoto } from '@/testing/outbox-rows';
import { emptyPhone } from '@/testing/phone';
import { renderPiece, renderScreen } from '@/testing/render';
import { signIn } from '@/testing/sign-in';

import { MIB } from '../aturan/ukuran-berkas';
import { MASTER_TABLES } from '../data/master';
import { hapusMutasi } from '../perbaikan/antrean';
import { SyncStatusView } from './antrean/SyncStatusView';
import { GlobalStorageBanner } from './lapisan/GlobalStorageBanner';
import { GlobalSyncBanner } from './lapisan/GlobalSyncBanner';
import { SyncDownloadProgress } from './lapisan/SyncDownloadProgress';
import { PreviewModal } from './master/PreviewModal';
import { PengingatHpBersama } from './PengingatHpBersama';

const replica = getPowerSync() as TestReplica;
const tampil = (teks: string | RegExp) => screen.queryAllByText(teks).length > 0;
const sampai = (teks: string | RegExp) => advanceUntil(() => tampil(teks));
const tekan = (name: string) => fireEvent.press(screen.getAllByRole('button', { name }).at(-1)!);
const sisaMutasi = () => getDb().all('SELECT user_id FROM mutation_queue ORDER BY user_id');

beforeEach(async () => {
  await emptyPhone();
  stopClock();
  signIn('u1');
  useNetStore.setState({ isConnected: true });
  useDialogs.setState({ waiting: [] });
  replica.setStatus(NOT_OPEN);
});

afterEach(() => {
  databaseFaults.clear();
  jest.restoreAllMocks();
});

test('the entries of a refused request for a substation can be read, also by who has lost the right to it', async () => {
  signIn({ role: 'INSPEKSI' });
  const type = 'aset_gardu_update_request.create';
  await queueMutation('u1', {
    type,
    resource_type: type.split('.')[0]!,
    resource_id: 'p1',
    status: 'failed_permanent',
  });
  renderScreen(<SyncStatusView />, { routes: { 'gardu/update/[id]': () => <Text>Isi pengajuan</Text> } });
  await sampai('Lihat Isi');
  tekan('Lihat isi Update Aset Gardu · Buat baru');
  await sampai('Isi pengajuan');
});

test('the view tells how many changes wait, and calls a queue empty only when it has read it', async () => {
  await queueMutation('u1');
  databaseFaults.add(/mutation_queue/);
  renderPiece(<SyncStatusView />);
  await sampai('Antrian tidak terbaca');
  databaseFaults.clear();
  await sampai('1 data menunggu giliran kirim');
  expect(tampil(/kosong$/)).toBe(false);
  await getDb().run("UPDATE mutation_queue SET status = 'sync_scheduled'");
  await sampai('Antrian kosong');
});

test('an empty queue doesn’t look as if all were sent while there are drafts, such as a refused report that was opened to be corrected', async () => {
  await formDraft.save('kms-row', 'u1', { title: '', data: {} });
  renderPiece(<SyncStatusView />);
  await sampai('1 draft belum dikirim');
  expect(tampil(/kosong$/)).toBe(false);
});

test('a failed photo is told beside the photos of a report that is gone, which still wait', async () => {
  await insertRow(getDb(), 'laporan_terkirim', { laporan_id: 't1', created_at: 0 });
  await queuePhoto('u1', { last_error: `${REPORT_UNKNOWN}30)` });
  await queuePhoto('u1', { resource_client_id: 't2', status: 'failed' });
  renderPiece(<SyncStatusView />);
  await sampai('1 laporan sudah dihapus');
  expect(tampil('1 item belum diterima server')).toBe(true);
});

test('a colleague’s rows have no buttons, and "Hapus Semua" leaves them and what is being sent', async () => {
  await queuePhoto('u2', { status: 'failed' });
  await queueMutation('u1', { status: 'in_flight', type: 'temuan.edit' });
  for (const user of ['u1', 'u1', 'u2']) await queueMutation(user, { status: 'failed_permanent' });
  renderPiece(<SyncStatusView />);
  await sampai('Milik Akun tidak dikenal');
  const jumlahTombol = (name: RegExp) => screen.queryAllByRole('button', { name }).length;
  expect([/^Hapus Temuan/, /^Coba ulang Temuan/, /^Retry semua/].map(jumlahTombol)).toEqual([3, 2, 0]);
  tekan('Hapus Semua');
  await sampai(/^2 data akan dihapus.*1 data milik akun lain tidak ikut dihapus/s);
  tekan('Hapus Semua');
  await advanceUntil(() => !tampil('2 gagal'));
  expect(await sisaMutasi()).toEqual([{ user_id: 'u1' }, { user_id: 'u2' }]);
});

test('only a plainly refused new report of the user’s own offers to open its form again, also after his role has changed', async () => {
  signIn({ id: 'u1', role: 'TL_ULP' });
  const ditolak = { type: 'kms_row.create', resource_type: 'kms_row', status: 'failed_permanent', draft: '{}' };
  await queueMutation('u1', ditolak);
  await queueMutation('u1', { ...ditolak, error_category: 'conflict' });
  await queueMutation('u1', { ...ditolak, draft: null });
  await queueMutation('u2', ditolak);
  renderPiece(<SyncStatusView />);
  await sampai('Milik Akun tidak dikenal');
  expect(screen.getAllByText('Edit Laporan')).toHaveLength(1);
  act(() => signIn({ id: 'u1', role: 'HAR_ROW' }));
  expect(screen.getAllByText('Edit Laporan')).toHaveLength(1);
});

test('the user’s own refused changes show what he wrote, and his photo opens in full; a colleague’s don’t', async () => {
  const edit = {
    type: 'temuan.edit',
    status: 'failed_permanent',
    resource_id: 't7',
    payload: JSON.stringify({ changes: { deskripsi: 'Tiang miring ke jalan', ulp: 'Lawaro Kota' } }),
    seen: JSON.stringify({ deskripsi: 'Tiang miring', ulp: 'Lawaro Kota' }),
  };
  const baru = {
    type: 'kms_row.create',
    status: 'dropped',
    draft: JSON.stringify({ title: 'S12 · 5 Jan' }),
    payload: JSON.stringify({ header: { ulp: 'Lawaro Kota', keterangan: 'Akses lewat kebun' } }),
  };
  const salinan = { kind: 'temuan', resourceId: 't7', data: { id: 't7', idLaporan: 'TMN-7', segmen: 'S7' } };
  await writeCache(getDb(), 'u1', [salinan], Date.now());
  for (const user of ['u1', 'u2']) {
    await queueMutation(user, edit);
    await queueMutation(user, baru);
    await queueMutation(user, { type: 'kms_row.workflow_transition', status: 'dropped' });
    await queuePhoto(user, { status: 'failed', local_path: `file:///${user}.jpg`, foto_group: user });
  }
  renderPiece(<SyncStatusView />);
  await sampai('Milik Akun tidak dikenal');
  expect(screen.getAllByText(/“/)).toHaveLength(2);
  expect([tampil('TMN-7 · S7\n“Tiang miring ke jalan”'), tampil('S12 · 5 Jan\n“Akses lewat kebun”')]).toEqual([
    true,
    true,
  ]);
  // The submission that was dropped with the report, and the report's photo.
  expect(screen.getAllByText('S12 · 5 Jan')).toHaveLength(2);
  expect(screen.queryByRole('button', { name: 'Foto Temuan · u2' })).toBeNull();
  tekan('Foto Temuan · u1');
  expect(screen.getByTestId('halaman-foto').props).toMatchObject({ data: [{ url: 'file:///u1.jpg' }] });
  await advance();
});

test('the question before a row is deleted names it, since the list may have moved under the finger', async () => {
  await queueMutation('u1', { status: 'failed_permanent', type: 'kms_row.create', draft: '{"title":"S12 · 5 Jan"}' });
  await queuePhoto('u1', { foto_group: 'sebelum' });
  renderPiece(<SyncStatusView />);
  await sampai('S12 · 5 Jan');
  tekan('Hapus Temuan · Buat baru');
  await sampai(/^Temuan · Buat baru S12 · 5 Jan Data ini akan dihapus/);
  tekan('Batal');
  tekan('Hapus Temuan · sebelum');
  await sampai(/^Temuan · sebelum S12 · 5 Jan Foto ini tidak akan diupload lagi/);
});

test('the preview of a master table that can’t be read says so, and doesn’t count its rows', async () => {
  const baca = jest.spyOn(replica, 'all').mockRejectedValueOnce(new Error('replika rusak'));
  renderPiece(<PreviewModal table={MASTER_TABLES[0]!} onClose={() => {}} />);
  await sampai('replika rusak');
  expect(tampil(/ row/)).toBe(false);
  baca.mockResolvedValue([]);
  tekan('Coba lagi');
  await sampai('0 row');
});

test('the reminder tells of a colleague’s work once for each sign-in', async () => {
  await queueMutation('u2');
  await queuePhoto('u2');
  signIn(null);
  signIn('u1');
  const { unmount } = renderPiece(<PengingatHpBersama />);
  await sampai(/• Akun tidak dikenal: 1 laporan · 1 foto/);
  tekan('Mengerti');
  unmount();
  renderPiece(<PengingatHpBersama />);
  await advance(5000);
  expect(useDialogs.getState().waiting).toEqual([]);

  act(() => signIn(null));
  act(() => signIn('u1'));
  await sampai('HP dipakai bergantian');
});

test('the reminder doesn’t wait for a replica that never opens', async () => {
  await queueMutation('u2');
  jest.spyOn(replica, 'all').mockReturnValue(new Promise(() => {}));
  signIn(null);
  signIn('u1', { sesiServer: false });
  renderPiece(<PengingatHpBersama />);
  await sampai(/• Akun tidak dikenal: 1 laporan/);
});

test.each([
  ['is whole', {}, true],
  ['fails', { downloadError: new Error('putus') }, false],
  ['loses its connection', { connected: false }, false],
])('the progress pill after a download that %s', async (_, akhir, selesai) => {
  replica.setStatus({ connected: true, downloading: true, progress: { fraction: 0.25, done: 1, total: 4 } });
  renderPiece(<SyncDownloadProgress />);
  expect(tampil('25%')).toBe(true);
  act(() => replica.setStatus({ downloading: false, progress: null, ...akhir }));
  expect(tampil('100% Selesai')).toBe(selesai);
  await advance(1500);
  expect(tampil(/%|···/)).toBe(false);
});

test('a low storage is put away for six hours, also over a restart, and a critical one is not', async () => {
  const sisa = jest.spyOn(files, 'freeSpace').mockResolvedValue(300 * MIB);
  const { unmount } = renderPiece(<GlobalStorageBanner />);
  await sampai('Storage rendah · sisa 300 MB');
  tekan('OK');
  await advanceUntil(() => !tampil(/^Storage/));
  unmount();
  renderPiece(<GlobalStorageBanner />);
  await advance(30_000);
  expect(tampil(/^Storage/)).toBe(false);

  sisa.mockResolvedValue(MIB / 2);
  await advance(30_000);
  expect([tampil('Storage kritis · sisa 512 KB'), tampil('OK')]).toEqual([true, false]);
  sisa.mockResolvedValue(200 * MIB);
  jest.setSystemTime(Date.now() + 6 * HOUR_MS);
  await advance(30_000);
  expect(tampil('Storage rendah · sisa 200 MB')).toBe(true);

  // Put away while the date was a year ahead.
  const benar = Date.now();
  jest.setSystemTime(benar + 8760 * HOUR_MS);
  tekan('OK');
  await advanceUntil(() => !tampil(/^Storage/));
  jest.setSystemTime(benar);
  sisa.mockResolvedValue(199 * MIB);
  await advance(30_000);
  expect(tampil('Storage rendah · sisa 199 MB')).toBe(true);
});

test('who has put off the question for the password isn’t told that his work is being sent', async () => {
  await queueMutation('u1');
  signIn('u1', { sesiServer: false });
  renderScreen(<GlobalSyncBanner />);
  stopClock();
  await sampai('Offline · 1 item menunggu');
  act(() => signIn('u1'));
  await sampai('Menyinkronkan 1 item…');
});

test.each([
  ['keeps everything on the phone', 1, '1 data menunggu giliran kirim'],
  ['a list needs while nothing waits', 0, 'Antrian kosong'],
])('the sync status asks for the password that %s, also after it was put off', async (_, jumlah, judul) => {
  if (jumlah > 0) await queueMutation('u1');
  renderPiece(<SyncStatusView />);
  await sampai(judul);
  expect(tampil(/memasukkan password/)).toBe(false);
  act(() => useAuth.setState({ sesiServer: false, butuhPassword: true }));
  tundaPassword(true);
  await sampai('Laporan dan foto dikirim setelah Anda memasukkan password.');
  tekan('Masukkan password');
  await advance(0);
  expect(useTundaPassword.getState().ditunda).toBe(false);
  act(() => useAuth.setState({ butuhPassword: false }));
});

test('the banner and the top bar announce a delivery, and not a deletion', async () => {
  await queueMutation('u1', { id: 'm' });
  const TombolAtas = () => <SyncStatusButton counts={useSyncPendingCount()} online onPress={() => {}} />;
  renderScreen(
    <>
      <GlobalSyncBanner />
      <TombolAtas />
    </>,
  );
  stopClock();
  await sampai('Menyinkronkan 1 item…');
  await act(() => hapusMutasi('m'));
  expect([tampil(/sinkron/), screen.queryByLabelText('Sinkronisasi selesai')]).toEqual([false, null]);

  await queueMutation('u1');
  await sampai('Menyinkronkan 1 item…');
  await getDb().run("UPDATE mutation_queue SET status = 'sync_scheduled'");
  await sampai('Semua data tersinkron');
  await advance(2500);
  expect(tampil(/sinkron/)).toBe(false);
});

test.each([
  ['report', 'temuan.create', {}],
  ['edit', 'temuan.edit', { added_by_mutation: 'm' }],
])(
  'photos that wait for a refused %s are not told as being sent, and its deletion warns of them',
  async (_, type, foto) => {
    await queueMutation('u1', { id: 'm', type, status: 'failed_permanent' });
    await queuePhoto('u1', foto);
    const banner = renderScreen(<GlobalSyncBanner />);
    stopClock();
    await sampai(/^1 item gagal terkirim/);
    banner.unmount();

    renderPiece(<SyncStatusView />);
    await sampai(/^Tertahan sampai/);
    tekan('Sinkron sekarang');
    await sampai(/1 item yang gagal tidak ikut/);
    tekan('OK');
    tekan('Hapus Semua');
    await sampai(/1 fotonya juga tidak akan terkirim/);
    await getDb().run("UPDATE mutation_queue SET status = 'pending'");
    await sampai(/^Menunggu upload/);
  },
);
