import { fireEvent, render, screen } from '@testing-library/react-native';
import { Text } from 'react-native';

import { databaseFaults } from '@/platform/database/index.node';
import { getDb, initDatabase, resetDbConnection } from '@/shared/db/sqlite';
import { hasAnyPending, useLaporanSyncStatusBatch } from '@/shared/sync/hooks-laporan';
import { useDialogs } from '@/shared/ui/dialog/dialog';
import { advance } from '@/testing/clock';
import { queueMutation, queuePhoto } from '@/testing/outbox-rows';
import { signIn } from '@/testing/sign-in';

import { LaporanIdLabel } from './LaporanIdLabel';
import { LaporanSyncBadge } from './LaporanSyncBadge';
import { SyncTray } from './SyncTray';

const ubahStatus = (status: string | null, lain = {}) =>
  queueMutation('u1', {
    type: 'temuan.workflow_transition',
    optimistic_snapshot: status && JSON.stringify({ status }),
    ...lain,
  });

beforeEach(async () => {
  jest.useFakeTimers();
  await initDatabase();
  await getDb().run('DELETE FROM foto_upload_queue');
  await getDb().run('DELETE FROM mutation_queue');
  signIn('u1');
});
afterAll(resetDbConnection);

function Baris({ id }: { id: string }) {
  const status = useLaporanSyncStatusBatch(['t1', 't2']).get(id);
  return (
    <>
      <LaporanSyncBadge status={status} />
      <Text>{hasAnyPending(status) ? 'tertinggal' : 'beres'}</Text>
    </>
  );
}

test('a row of a list counts what failed, and without that what waits', async () => {
  await queuePhoto('u1');
  await queuePhoto('u1', { status: 'in_progress' });
  await queuePhoto('u1', { resource_client_id: 't2', status: 'success' });
  await ubahStatus('CLOSED', { status: 'dropped' });
  await queueMutation('u1', { type: 'temuan.edit' });
  const { rerender } = render(<Baris id="t1" />);
  await advance(0);
  expect(screen.getByText('1')).toBeTruthy();
  expect(screen.getByLabelText('1 gagal dikirim')).toBeTruthy();

  await getDb().run("UPDATE mutation_queue SET status = 'pending'");
  await advance(12_000);
  expect(screen.getByLabelText('3 menunggu dikirim')).toBeTruthy();
  expect(screen.getByText('tertinggal')).toBeTruthy();

  rerender(<Baris id="t2" />);
  expect(screen.queryByLabelText(/dikirim/)).toBeNull();
  expect(screen.getByText('beres')).toBeTruthy();
});

test('photos behind a refused edit aren’t shown as on their way', async () => {
  await queueMutation('u1', { id: 'ditolak', type: 'temuan.edit', status: 'failed_permanent' });
  await queuePhoto('u1', { added_by_mutation: 'ditolak' });
  render(
    <>
      <Baris id="t1" />
      <SyncTray laporanId="t1" />
    </>,
  );
  await advance(0);
  expect(screen.getByLabelText('1 gagal dikirim')).toBeTruthy();
  expect(screen.queryByText(/upload/)).toBeNull();
});

test.each([
  [{ idLaporan: 'ROW-7' }, 'ROW-7'],
  [{ idLaporan: ' ' }, 'Menunggu sinkronisasi…'],
  [{ idLaporan: 'ROW-7', pending: true }, 'Menunggu sinkronisasi…'],
  [{ idLaporan: 'ROW-7', pending: true, draft: true }, 'Draft · belum diajukan'],
])('the number of %j reads "%s"', (props, teks) => {
  render(<LaporanIdLabel {...props} />);
  expect(screen.getByText(teks)).toBeTruthy();
});

test('a report names the status that it will get', async () => {
  render(<SyncTray laporanId="t1" />);
  await advance(0);
  expect(screen.toJSON()).toMatchObject({ children: null });
  await ubahStatus('PENDING', { created_at: 1 });
  await ubahStatus('CLOSED', { created_at: 2, status: 'in_flight' });
  await advance(8000);
  expect(screen.getByText('→ CLOSED')).toBeTruthy();

  await getDb().run("UPDATE mutation_queue SET optimistic_snapshot = 'rusak'");
  await advance(8000);
  expect(screen.getByText('Menunggu kirim')).toBeTruthy();
  await getDb().run("UPDATE mutation_queue SET status = 'sync_scheduled'");
  await advance(8000);
  expect(screen.queryByText('Menunggu kirim')).toBeNull();
});

test('photos that failed can be sent again with a tap', async () => {
  for (const status of ['pending', 'pending', 'in_progress', 'failed']) await queuePhoto('u1', { status });
  render(<SyncTray laporanId="t1" />);
  await advance(0);
  expect(screen.queryByText(/upload/)).toBeNull();
  const dialog = async () => {
    fireEvent.press(screen.getByRole('button'));
    await advance(0);
    const terakhir = useDialogs.getState().waiting.at(-1);
    return `${terakhir?.title}: ${terakhir?.message}`;
  };
  databaseFaults.add(/^UPDATE/, new Error('database or disk is full'));
  expect(await dialog()).toMatch(/^Gagal retry: Memori HP penuh/);
  databaseFaults.clear();
  expect(await dialog()).toBe('Retry: 1 foto akan di-upload ulang di background.');
  await advance(8000);
  expect(screen.getByText('4 upload…')).toBeTruthy();
});

test('what a colleague has left on the phone marks no list, waits for him, and isn’t sent again with the user’s own photos', async () => {
  const ditolak = { status: 'failed', last_error: 'Server tolak 413' } as const;
  await queuePhoto('u2', ditolak);
  await queueMutation('u2', { type: 'temuan.workflow_transition' });
  render(
    <>
      <Baris id="t1" />
      <SyncTray laporanId="t1" />
    </>,
  );
  await advance(0);
  expect([screen.getByText('beres'), screen.queryByRole('button'), screen.queryByText('Menunggu kirim')]).toEqual([
    expect.anything(),
    null,
    null,
  ]);
  // Screens show his photo from the phone, as if the server had it.
  expect(screen.getByText('1 belum terkirim')).toBeTruthy();

  await queuePhoto('u1', ditolak);
  await queuePhoto('u1', { ...ditolak, owner_user_id: null });
  await advance(12_000);
  expect(screen.getByLabelText('2 gagal dikirim')).toBeTruthy();
  fireEvent.press(screen.getByLabelText('2 foto gagal, kirim ulang'));
  await advance(0);
  expect(await getDb().all("SELECT owner_user_id, last_error FROM foto_upload_queue WHERE status = 'failed'")).toEqual([
    { owner_user_id: 'u2', last_error: 'Server tolak 413' },
  ]);
});
