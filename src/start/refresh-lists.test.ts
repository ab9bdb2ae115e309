import { QueryObserver, type QueryKey } from '@tanstack/react-query';

import { QK_REKAP_FOKUS } from '@/features/fokus/data/kunci';
import { QK_GALERI } from '@/features/galeri-foto/kunci';
import { QK_GANGGUAN } from '@/features/gangguan/kunci';
import { QK_GARDU } from '@/features/gardu/kunci';
import { QK_INSPEKSI_GARDU } from '@/features/inspeksi-gardu/kunci';
import { QK_INSPEKSI } from '@/features/inspeksi-rutin/data/kunci';
import { QK_POIN } from '@/features/peringkat/kunci';
import { QK_TEMUAN } from '@/features/temuan/kunci';
import { QK_WORK_ORDER } from '@/features/work-order/data/kunci';
import { QK_BUKU_PENYULANG, QK_FOKUS, QK_NOTIFIKASI, QK_RINGKASAN } from '@/shared/api/kunci-kueri';
import { emitFotoUploaded } from '@/shared/foto-queue/acara';
import type { LaporanType } from '@/shared/foto-queue/jenis';
import * as fotoWorker from '@/shared/foto-queue/worker/worker';
import { umumkanDibaca } from '@/shared/laporan/baca-rekaman';
import { emitRecordChanged, type RecordChange } from '@/shared/mutation-queue/acara';

import { queryClient } from './query-client';
import { refreshListsAfterChanges } from './refresh-lists';

const QUERIES: QueryKey[] = [
  ['eksekusi-row', 'list'],
  QK_INSPEKSI.daftar,
  QK_INSPEKSI.detail('s1'),
  QK_INSPEKSI.rincian('Penyulang A'),
  QK_INSPEKSI.riwayatPenyulang('Penyulang A'),
  QK_INSPEKSI.tiang('u1', 'l1'),
  [...QK_INSPEKSI_GARDU, 'daftar'],
  [...QK_GANGGUAN, 'daftar'],
  QK_TEMUAN.daftar({}),
  QK_WORK_ORDER.saya('HAR_ROW'),
  [...QK_REKAP_FOKUS, 'u1'],
  [QK_RINGKASAN, 'u1'],
  [QK_BUKU_PENYULANG, 'u1'],
  [QK_GALERI, 'u1'],
  [...QK_POIN.papan, 'eksekusi_row'],
  [...QK_POIN.laporan, 'eksekusi_row'],
  QK_NOTIFIKASI.tindakan('u1'),
  [...QK_GARDU.healthIndex, 'g1'],
  [...QK_WORK_ORDER.ukurAcuan, 'g1'],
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
  return QUERIES.filter((queryKey) => queryClient.getQueryState(queryKey)?.isInvalidated).map(([name]) => String(name));
}

const TASKS = [
  ...['work-order', 'fokus', 'ringkasan-hp', 'buku-penyulang-hp', 'galeri', 'poin-peringkat', 'poin-laporan'],
  ...['notifikasi', 'gardu', 'aset-gardu'],
];

/** A patrol and its feeder also show how far their findings are. */
const PATROLS = ['inspeksi-rutin', 'inspeksi-rutin', 'inspeksi-rutin'];

test.each<[string, RecordChange['where'], string[]]>([
  ['eksekusi_row', 'server', ['eksekusi-row', ...PATROLS, 'temuan', ...TASKS]],
  ['eksekusi_row', 'outbox', []],
  ['temuan', 'server', [...PATROLS, 'temuan', ...TASKS]],
  ['inspeksi_rutin', 'server', [...Array<string>(5).fill('inspeksi-rutin'), 'temuan', ...TASKS]],
  ['inspeksi_rutin_hasil', 'server', [...Array<string>(4).fill('inspeksi-rutin'), 'temuan', ...TASKS]],
  ['inspeksi_gardu', 'server', [...PATROLS, 'inspeksi-gardu-laporan', 'temuan', ...TASKS]],
  ['gangguan_penyulang', 'server', ['gangguan', ...TASKS]],
  ['aset_gardu_update_request', 'server', TASKS],
])('a change of %s on the %s outdates %j', (resourceType, where, expected) => {
  expect(outdatedAfter(() => emitRecordChanged({ resourceType, resourceId: 'r1', where }))).toEqual(expected);
});

test.each([
  ['a report', 'eksekusi_row', ['eksekusi-row', 'list'], { laporan: [{ id: 'r1', status: 'PENDING' }] }],
  ['a work order', 'work_order', QK_WORK_ORDER.saya('TL_ULP'), { rows: [{ id: 'r1', statusAsli: 'PENDING' }] }],
  [
    'a notice of a report',
    'eksekusi_row',
    QK_NOTIFIKASI.daftar('u1'),
    { pages: [{ rows: [{ event: 'submit_new', deepLink: '/eksekusi-row/r1', selesai: null }] }] },
  ],
])('whoever opens %s on which a colleague has decided sees that in its list too', (_, kind, queryKey, answer) => {
  const isOutdatedBy = (status: string) => {
    queryClient.setQueryData(queryKey, answer);
    const stop = refreshListsAfterChanges();
    umumkanDibaca({ kind, resourceId: 'r1', status });
    jest.advanceTimersByTime(700);
    stop();
    return queryClient.getQueryState(queryKey)?.isInvalidated;
  };
  expect([isOutdatedBy('PENDING'), isOutdatedBy('CLOSED')]).toEqual([false, true]);
});

test.each([
  ['approved', 'CLOSED', ['2 in all', 'r1 CLOSED', 'r2 PENDING']],
  ['deleted', null, ['1 in all', 'r2 PENDING']],
])('a report that was just %s shows as that before its list is read again', (_, status, expected) => {
  const list = ['eksekusi-row', 'list'];
  const laporan = ['r1', 'r2'].map((id) => ({ id, status: 'PENDING' }));
  queryClient.setQueryData(list, { laporan, total: 2 });
  const stop = refreshListsAfterChanges();
  emitRecordChanged({ resourceType: 'eksekusi_row', resourceId: 'r1', where: 'server', status });
  stop();
  const shown = queryClient.getQueryData<{ laporan: typeof laporan; total: number }>(list)!;
  const rows = shown.laporan.map((row) => `${row.id} ${row.status}`);
  expect([`${shown.total} in all`, ...rows]).toEqual(expected);
});

test.each([
  ['is shown', false],
  ['was left meanwhile', true],
])('a list that %s doesn’t have a finding as open that was cancelled since', async (_, left) => {
  const queryKey = QK_TEMUAN.daftar({});
  const open = { temuan: [{ id: 't1', status: 'OPEN' }] };
  queryClient.setQueryData(queryKey, open, { updatedAt: 1 });
  const asked: ((answer: typeof open) => void)[] = [];
  const queryFn = () => new Promise<typeof open>((answer) => asked.push(answer));
  const leave = new QueryObserver(queryClient, { queryKey, queryFn }).subscribe(() => {});
  if (left) leave();
  const stop = refreshListsAfterChanges();
  emitRecordChanged({ resourceType: 'temuan', resourceId: 't1', where: 'server', status: 'CANCELLED' });
  await jest.advanceTimersByTimeAsync(100);
  asked[0]!(open);
  await jest.advanceTimersByTimeAsync(100);
  expect(queryClient.getQueryData(queryKey)).toEqual({ temuan: [{ id: 't1', status: 'CANCELLED' }] });
  stop();
  leave();
});

test('a list that nobody looks at is outdated once, and not with each look at a record that it has otherwise', () => {
  const [list, shown] = [
    ['eksekusi-row', 'list'],
    [QK_RINGKASAN, 'u1'],
  ];
  queryClient.setQueryData(list, { laporan: [{ id: 'r1', status: 'PENDING' }] });
  const stop = refreshListsAfterChanges();
  const isOutdatedByLook = () => {
    queryClient.removeQueries({ queryKey: shown });
    queryClient.setQueryData(shown, []);
    umumkanDibaca({ kind: 'eksekusi_row', resourceId: 'r1', status: 'CLOSED' });
    jest.advanceTimersByTime(700);
    return queryClient.getQueryState(shown)?.isInvalidated;
  };
  const looks = [isOutdatedByLook(), isOutdatedByLook()];
  stop();
  expect(looks).toEqual([true, false]);
});

test.each([
  ['inspeksi_rutin_hasil', ['gardu-perlu-ukur']],
  ['inspeksi_gardu', ['gardu-jatuh-tempo', 'gardu-perlu-ukur']],
])('a change of %s has these lists of substations fetched anew: %j', (resourceType, expected) => {
  const names = ['gardu-jatuh-tempo', 'gardu-perlu-ukur'];
  for (const name of names) queryClient.setQueryData([...QK_FOKUS, name, 'u1'], []);
  outdatedAfter(() => emitRecordChanged({ resourceType, resourceId: 'r1', where: 'server' }));
  const isOutdated = (name: string) => queryClient.getQueryState([...QK_FOKUS, name, 'u1'])?.isInvalidated;
  expect(names.filter(isOutdated)).toEqual(expected);
});

test.each<[LaporanType, string[]]>([
  ['laporan_eksekusi_row', ['eksekusi-row', 'fokus', 'buku-penyulang-hp', 'galeri']],
  ['inspeksi_rutin_hasil', ['inspeksi-rutin', 'temuan', 'fokus', 'buku-penyulang-hp', 'galeri']],
])('a photo of %s outdates %j', (laporanType, expected) => {
  const photo = { laporanType, laporanId: 'r1', group: 'sesudah', serverUrl: '' };
  expect(outdatedAfter(() => emitFotoUploaded(photo), 10_000)).toEqual(expected);
});

test('in an hour of deliveries a list is outdated once a minute, and once more when all has arrived', () => {
  const isSending = jest.spyOn(fotoWorker, 'isFotoWorkerTicking').mockReturnValue(true);
  const stop = refreshListsAfterChanges();
  const outdate = jest.spyOn(queryClient, 'invalidateQueries').mockResolvedValue();
  const list = { queryKey: ['eksekusi-row'] };
  const times = () =>
    outdate.mock.calls.filter(([filter]) => String(filter?.queryKey) === String(list.queryKey)).length;
  const deliver = () => {
    emitFotoUploaded({ laporanType: 'laporan_eksekusi_row', laporanId: 'r1', group: 'sesudah', serverUrl: '' });
    jest.advanceTimersByTime(5000);
  };
  deliver();
  expect(times()).toBe(1);
  for (let photo = 0; photo < 720; photo++) deliver();
  expect(times()).toBeLessThan(70);

  outdate.mockClear();
  deliver();
  isSending.mockReturnValue(false);
  jest.advanceTimersByTime(700);
  expect(times()).toBe(1);
  stop();
  jest.restoreAllMocks();
});
