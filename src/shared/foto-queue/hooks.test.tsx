import { act, renderHook } from '@testing-library/react-native';

import { databaseFaults } from '@/platform/database/index.node';
import { getDb, initDatabase, resetDbConnection } from '@/shared/db/sqlite';
import { emitRecordChanged } from '@/shared/mutation-queue/acara';
import { useNetStore } from '@/shared/network/net';
import { advance } from '@/testing/clock';
import { queuePhoto } from '@/testing/outbox-rows';

import { emitFotoUploaded } from './acara';
import {
  useFotoUploadedListener,
  usePendingFotoMap,
  usePendingFotoOverride,
  usePendingFotoOverrideBatch,
} from './hooks';
import { fotoKey } from './kunci-slot';

beforeEach(async () => {
  jest.useFakeTimers();
  await initDatabase();
  await getDb().run('DELETE FROM foto_upload_queue');
  useNetStore.setState({ isConnected: true });
});
afterAll(resetDbConnection);

const foto = (id: string, grup: string, lain: Parameters<typeof queuePhoto>[1] = {}) =>
  queuePhoto('u1', { id, local_path: `file:///${id}.jpg`, foto_group: grup, photo_index: 0, ...lain });

test('a report shows its newest photos from the phone until the server has them', async () => {
  // The phone's clock was set back before each.
  for (const [index, id] of ['a', 'b', 'c'].entries()) await foto(id, 'sebelum', { created_at: 3 - index });
  await foto('d', 'sesudah', { status: 'failed' });
  await foto('e', 'eviden');
  const { result, rerender } = renderHook(({ id }: { id: string }) => usePendingFotoOverride(id), {
    initialProps: { id: 't1' },
  });
  await advance(0);
  expect(result.current).toEqual({ sebelum: 'file:///c.jpg' });

  await getDb().run("UPDATE foto_upload_queue SET status = 'success', retain_until = ? WHERE id = 'c'", [
    Date.now() + 60_000,
  ]);
  await advance(4000);
  expect(result.current).toEqual({ sebelum: 'file:///b.jpg' });
  useNetStore.setState({ isConnected: false });
  await advance(4000);
  expect(result.current).toEqual({ sebelum: 'file:///c.jpg' });
  await advance(60_000);
  expect(result.current).toEqual({ sebelum: 'file:///b.jpg' });

  rerender({ id: '' });
  expect(result.current).toEqual({});
});

test('a list asks for all its reports, and is only drawn anew when something changed', async () => {
  await foto('a', 'collage');
  await foto('b', 'batang', { resource_client_id: 't2' });
  const { result } = renderHook(() => usePendingFotoOverrideBatch(['t3', 't2', 't1', 't1']));
  await advance(0);
  const peta = result.current;
  expect([...peta]).toEqual([
    ['t1', { collage: 'file:///a.jpg' }],
    ['t2', { batang: 'file:///b.jpg' }],
  ]);
  databaseFaults.add(/foto_upload_queue/);
  await advance(10_000);
  databaseFaults.clear();
  await advance(10_000);
  expect(result.current).toBe(peta);
});

test('a long list names no reports, and an entry keeps its identity while another one changes', async () => {
  await foto('a', 'collage');
  await foto('sampai', 'collage', { resource_client_id: 't3', status: 'success' });
  const { result } = renderHook(() => usePendingFotoOverrideBatch());
  await advance(0);
  const entry = result.current.get('t1');
  await foto('b', 'batang', { resource_client_id: 't2' });
  await advance(4000);
  expect([...result.current.keys()]).toEqual(['t1', 't2']);
  expect(result.current.get('t1')).toBe(entry);
});

test('a form finds its photos by their place, the failed ones too', async () => {
  await foto('a', 'sesudah', { status: 'failed' });
  await foto('b', 'sesudah', { sub_path: '/eviden/e1', replaces: '[]', photo_index: 0, foto_hash: 'hash-b' });
  const { result, rerender } = renderHook(({ id }: { id: string | null }) => usePendingFotoMap('temuan', id), {
    initialProps: { id: 't1' },
  });
  await advance(0);
  expect([...result.current]).toEqual([
    ['sesudah:0', { localPath: 'file:///a.jpg', hash: null, replaces: null }],
    [fotoKey('sesudah', 0, '/eviden/e1'), { localPath: 'file:///b.jpg', hash: 'hash-b', replaces: '[]' }],
  ]);
  rerender({ id: null });
  expect(result.current.size).toBe(0);
});

test('a photo that an edit has replaced shows at once, however long nothing has changed before', async () => {
  await foto('lama', 'sesudah');
  const { result } = renderHook(() => usePendingFotoMap('temuan', 't1'));
  await advance(60_000);
  await foto('baru', 'sesudah');
  act(() => emitRecordChanged({ resourceType: 'temuan', resourceId: 't1', where: 'outbox' }));
  await advance(0);
  expect(result.current.get('sesudah:0')?.localPath).toBe('file:///baru.jpg');
});

test('a screen is told of the photos of its own report', () => {
  const callback = jest.fn();
  const { unmount } = renderHook(() => useFotoUploadedListener('t1', callback));
  const sampai = (laporanId: string) =>
    emitFotoUploaded({ laporanType: 'temuan', laporanId, group: 'kondisi', serverUrl: '' });
  sampai('t2');
  sampai('t1');
  unmount();
  sampai('t1');
  expect(callback).toHaveBeenCalledTimes(1);
});
