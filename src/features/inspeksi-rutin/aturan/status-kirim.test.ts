/*
 * Checks how `hitungKirim` splits one session's records into waiting and refused.
 */
import type { MutationStatus } from '@/shared/mutation-queue/row';
import { testHasil } from '@/testing/inspeksi-rutin';

import { hitungKirim } from './status-kirim';

test('a refused result no longer waits, and a refused start counts too', () => {
  const semua: [string, MutationStatus][] = [
    ['sesi', 'failed_permanent'],
    ['a', 'pending'],
    ['b', 'suspect'],
    ['c', 'dropped'],
    ['d', 'sync_scheduled'],
    ['lain', 'pending'],
  ];
  const status = new Map(semua.map(([id, satu]) => [id, { status: satu, type: '', last_error: null }]));
  const hasil = ['a', 'b', 'c', 'd', 'e'].map((id) => testHasil(id));
  // Waiting are a and b; refused are c and the session itself. Accepted d, rowless e and foreign
  // "lain" count nowhere.
  expect(hitungKirim({ status, terbaca: () => true }, { id: 'sesi', hasil })).toEqual({ menunggu: 2, ditolak: 2 });
});
