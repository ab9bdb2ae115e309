import { emitFotoUploaded } from '@/shared/foto-queue/acara';
import type { LaporanType } from '@/shared/foto-queue/jenis';
import { emitRecordChanged, type RecordChange } from '@/shared/mutation-queue/acara';

import { queryClient } from './query-client';
import { refreshListsAfterChanges } from './refresh-lists';

const QUERIES = [
  ['eksekusi-row', 'list'],
  ['inspeksi-rutin', 'saya'],
  ['inspeksi-rutin', 'detail', 's1'],
  ['inspeksi-rutin', 'tiang-cache', 'u1'],
  ['inspeksi-gardu-laporan', 'daftar'],
  ['gangguan', 'daftar'],
  ['temuan', 'list'],
  ['work-order', 'kotak-tugas'],
  ['fokus', 'temuan-open'],
  ['ringkasan-hp', 'u1'],
  ['buku-penyulang-hp', 'u1'],
  ['poin-peringkat', 'eksekusi_row'],
  ['poin-laporan', 'eksekusi_row'],
  ['notifikasi', 'u1', 'tindakan'],
  ['gardu', 'health-index', 'g1'],
  ['aset-gardu', 'g1', 'ukur-acuan'],
];

beforeEach(() => jest.useFakeTimers());
afterEach(() => queryClient.clear());

/** The queries that are outdated once it has been quiet for a while. */
function outdatedAfter(happen: () => void, ms = 700): string[] {
  for (const queryKey of QUERIES) queryClient.setQueryData(queryKey, []);
  const stop = refreshListsAfterChanges();
  happen();
  jest.advanceTimersByTime(ms);
  stop();
  return QUERIES.filter((queryKey) => queryClient.getQueryState(queryKey)?.isInvalidated).map(([name]) => name ?? '');
}

const TASKS = [
  ...['work-order', 'fokus', 'ringkasan-hp', 'buku-penyulang-hp', 'poin-peringkat', 'poin-laporan'],
  ...['notifikasi', 'gardu', 'aset-gardu'],
];

test.each<[string, RecordChange['where'], string[]]>([
  ['eksekusi_row', 'server', ['eksekusi-row', 'temuan', ...TASKS]],
  ['eksekusi_row', 'outbox', []],
  ['temuan', 'server', ['temuan', ...TASKS]],
  ['inspeksi_rutin', 'server', ['inspeksi-rutin', 'inspeksi-rutin', 'inspeksi-rutin', 'temuan', ...TASKS]],
  ['inspeksi_rutin_hasil', 'server', ['inspeksi-rutin', 'inspeksi-rutin', 'temuan', ...TASKS]],
  ['inspeksi_gardu', 'server', ['inspeksi-gardu-laporan', 'temuan', ...TASKS]],
  ['gangguan_penyulang', 'server', ['gangguan', ...TASKS]],
  ['aset_gardu_update_request', 'server', TASKS],
])('a change of %s on the %s outdates %j', (resourceType, where, expected) => {
  expect(outdatedAfter(() => emitRecordChanged({ resourceType, resourceId: 'r1', where }))).toEqual(expected);
});

test.each<[LaporanType, string[]]>([
  ['laporan_eksekusi_row', ['eksekusi-row']],
  ['inspeksi_rutin_hasil', ['inspeksi-rutin', 'temuan']],
])('a photo of %s outdates %j', (laporanType, expected) => {
  const photo = { laporanType, laporanId: 'r1', group: 'sesudah', serverUrl: '' };
  expect(outdatedAfter(() => emitFotoUploaded(photo), 10_000)).toEqual(expected);
});
