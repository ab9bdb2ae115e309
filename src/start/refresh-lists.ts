import type { InfiniteData, QueryKey } from '@tanstack/react-query';

import { kunciFokusUsang, QK_REKAP_FOKUS } from '@/features/fokus/data/kunci';
import { QK_GALERI } from '@/features/galeri-foto/kunci';
import { QK_GANGGUAN } from '@/features/gangguan/kunci';
import { QK_GARDU } from '@/features/gardu/kunci';
import { QK_INSPEKSI_GARDU } from '@/features/inspeksi-gardu/kunci';
import { QK_INSPEKSI } from '@/features/inspeksi-rutin/data/kunci';
import type { HalamanNotifikasi, NotifikasiItem } from '@/features/notifikasi/rekaman';
import { QK_POIN } from '@/features/peringkat/kunci';
import { MENAMPILKAN_TEMUAN, QK_TEMUAN } from '@/features/temuan/kunci';
import { QK_WORK_ORDER } from '@/features/work-order/data/kunci';
import { QK_BUKU_PENYULANG, QK_NOTIFIKASI, QK_RINGKASAN } from '@/shared/api/kunci-kueri';
import { onFotoUploaded } from '@/shared/foto-queue/acara';
import { isFotoWorkerTicking } from '@/shared/foto-queue/worker/worker';
import { sedangDiperiksa } from '@/shared/laporan/alur';
import { onRekamanDibaca, type RekamanDibaca } from '@/shared/laporan/baca-rekaman';
import { onRecordChanged, type RecordChange } from '@/shared/mutation-queue/acara';
import { isMutationWorkerTicking } from '@/shared/mutation-queue/worker/worker';
import { kindOfResource } from '@/shared/offline/server-record';
import { MODUL_KERJA } from '@/shared/schemas/modul';
import { MINUTE_MS } from '@/shared/util/durasi';
import { isPlainObject, type PlainObject } from '@/shared/util/json';

import { queryClient } from './query-client';

/** A report arrives in several pieces, and its list may have thousands of rows: it is fetched once for all of them. */
const QUIET_MS = 700;
/** A patrol sends dozens of photos, and the findings may be thousands: they are fetched once the photos have come. */
const PHOTOS_QUIET_MS = 10_000;
/** The longest pause between two fetches while deliveries go on. */
const LONGEST_PAUSE_MS = MINUTE_MS;

/** The queries that show the records of a type, where they don't begin with the type itself. */
const OWN_QUERIES: Readonly<Record<string, QueryKey>> = {
  inspeksi_rutin_hasil: QK_INSPEKSI.semuaDetail,
  inspeksi_gardu: QK_INSPEKSI_GARDU,
  gangguan_penyulang: QK_GANGGUAN,
};

/** These are findings, or make them on the server, or close them. */
const CHANGE_FINDINGS: ReadonlySet<string> = new Set([
  ...MODUL_KERJA,
  'temuan',
  'inspeksi_rutin',
  'inspeksi_rutin_hasil',
  'inspeksi_gardu',
]);

/** Findings also show the photos of what was recorded there. */
const SHARE_PHOTOS: readonly string[] = ['inspeksi_rutin_hasil', 'inspeksi_gardu'];

/** These show the photos of any record, or count the outages without one. */
const TELL_OF_PHOTOS: readonly QueryKey[] = [QK_REKAP_FOKUS, [QK_BUKU_PENYULANG], [QK_GALERI]];

/** The history, the coverage and each feeder count the results of patrols. They are long, and a photo doesn't change them. */
const COUNT_PATROL_RESULTS: readonly QueryKey[] = [
  QK_INSPEKSI.daftar,
  QK_INSPEKSI.semuaCakupan,
  QK_INSPEKSI.semuaPenyulang,
];

/** What any accepted change outdates beside the record's own queries. */
const ALSO_OUTDATED: readonly QueryKey[] = [
  // A task that was just reported must not offer its start again, whatever record it was about.
  QK_WORK_ORDER.semua,
  // Summaries, the feeder book and the boards of points count the same records.
  [QK_RINGKASAN],
  [QK_BUKU_PENYULANG],
  // A deleted report takes its photos along.
  [QK_GALERI],
  QK_POIN.papan,
  QK_POIN.laporan,
  // The inbox counts the work that waits for the user, and says what has become of each report.
  QK_NOTIFIKASI.semua,
  // An approved measurement changes its substation's health, and what a work order there rests on.
  QK_GARDU.healthIndex,
  QK_WORK_ORDER.ukurAcuan,
];

const ownQueries = (resourceType: string): QueryKey => OWN_QUERIES[resourceType] ?? [resourceType.replaceAll('_', '-')];

/** Deliveries that follow each other, and what they outdate. The times are from `performance.now`. */
interface Burst {
  begun: number;
  heard: number;
  outdated: number;
  timer?: ReturnType<typeof setTimeout>;
}

/**
 * Outdates queries once it has been quiet. After days without a signal, deliveries go on for an hour: fetched after each of them,
 * a long list would take the line from them. So the pauses double for as long as `isDelivering`.
 */
function outdateInBursts(isDelivering: () => boolean) {
  const bursts = new Map<string, Burst>();
  function outdate(queryKey: QueryKey, quietMs = QUIET_MS): void {
    const name = queryKey.join();
    const now = performance.now();
    const last = bursts.get(name);
    clearTimeout(last?.timer);
    const burst = last && now - last.heard < LONGEST_PAUSE_MS ? last : { begun: now, heard: now, outdated: now };
    const outdateIfDue = () => {
      const pause = Math.min(burst.outdated - burst.begun, LONGEST_PAUSE_MS);
      if (isDelivering() && performance.now() - burst.outdated < pause) {
        burst.timer = setTimeout(outdateIfDue, QUIET_MS);
        return;
      }
      burst.outdated = performance.now();
      void queryClient.invalidateQueries({ queryKey });
    };
    bursts.set(name, Object.assign(burst, { heard: now, timer: setTimeout(outdateIfDue, quietMs) }));
  }
  return { outdate, stop: () => bursts.forEach(({ timer }) => clearTimeout(timer)) };
}

/** Whether the answer to a list has the record in another status. The task box names its tasks' own status otherwise. */
function tellsOtherwise(answer: unknown, { resourceId, status }: RekamanDibaca): boolean {
  const isOtherwise = (row: unknown) =>
    isPlainObject(row) && row.id === resourceId && (row.statusAsli ?? row.status) !== status;
  return isPlainObject(answer) && Object.values(answer).some((rows) => Array.isArray(rows) && rows.some(isOtherwise));
}

/**
 * Shows a decision at once in the lists that have its record. On a weak signal they are read again only after many seconds, and what
 * was just approved or deleted would pass for what still waits.
 */
function showDecision({ resourceType, resourceId, status }: RecordChange): void {
  if (status === undefined) return;
  const isDecided = (row: unknown): row is PlainObject => isPlainObject(row) && row.id === resourceId;
  const decide = (row: unknown) => (!isDecided(row) ? [row] : status === null ? [] : [{ ...row, status }]);
  for (const query of queryClient.getQueryCache().findAll({ queryKey: ownQueries(resourceType) })) {
    const { data } = query.state;
    if (!isPlainObject(data)) continue;
    const lists = Object.entries(data).flatMap(([name, rows]) =>
      Array.isArray(rows) && rows.some(isDecided) ? [[name, rows.flatMap(decide)] as const] : [],
    );
    if (lists.length === 0) continue;
    // An answer that is on its way is from before the decision, and would take it back.
    void query.cancel({ revert: true });
    // A list that is shorter than its total is said to be cut.
    const total = status === null && typeof data.total === 'number' ? data.total - 1 : data.total;
    // Unlike `setQueryData`, this doesn't make an outdated answer fresh.
    query.setState({ data: { ...data, total, ...Object.fromEntries(lists) } });
  }
}

/** Whether the inbox still has its user decide on a record that waits for nobody any more. */
function stillAsks(inbox: unknown, { resourceId, status }: RekamanDibaca): boolean {
  const { pages = [] } = (inbox ?? {}) as Partial<InfiniteData<HalamanNotifikasi>>;
  const asks = ({ event, deepLink, selesai }: NotifikasiItem) =>
    selesai === null && event?.startsWith('submit') && deepLink?.includes(resourceId);
  return typeof status === 'string' && !sedangDiperiksa(status) && pages.some(({ rows }) => rows.some(asks));
}

/**
 * Outdates the queries that show a record whenever this phone has changed it on the server, or hears that a colleague has. Lists
 * stay fresh for minutes, and would go on showing an approved report as waiting. Returns the function that ends it.
 */
export function refreshListsAfterChanges(): () => void {
  // Apart from each other, so that an approval shows at once while photos are being sent.
  const changes = outdateInBursts(isMutationWorkerTicking);
  const photos = outdateInBursts(isFotoWorkerTicking);
  function outdateAll(resourceType: string): void {
    const { outdate } = changes;
    outdate(ownQueries(resourceType));
    [...ALSO_OUTDATED, ...kunciFokusUsang(resourceType)].forEach((queryKey) => outdate(queryKey));
    if (resourceType === 'inspeksi_rutin_hasil') COUNT_PATROL_RESULTS.forEach((queryKey) => outdate(queryKey));
    if (CHANGE_FINDINGS.has(resourceType)) MENAMPILKAN_TEMUAN.forEach((queryKey) => outdate(queryKey));
  }
  const stops = [
    onRecordChanged((change) => {
      if (change.where !== 'server') return;
      showDecision(change);
      outdateAll(change.resourceType);
    }),
    onRekamanDibaca((told) => {
      const lists = queryClient.getQueryCache().findAll({ queryKey: ownQueries(told.kind) });
      // One that nobody looks at stays as it is for minutes, and all else would be fetched anew with each look at the record.
      const isNews = lists.some(({ state }) => !state.isInvalidated && tellsOtherwise(state.data, told));
      if (isNews) return outdateAll(told.kind);
      // Who comes from a notice may have no such list.
      const inboxes = queryClient.getQueryCache().findAll({ queryKey: QK_NOTIFIKASI.semua });
      if (inboxes.some(({ state }) => stillAsks(state.data, told))) changes.outdate(QK_NOTIFIKASI.semua);
    }),
    onFotoUploaded(({ laporanType }) => {
      const { outdate } = photos;
      outdate(ownQueries(kindOfResource(laporanType)));
      TELL_OF_PHOTOS.forEach((queryKey) => outdate(queryKey, PHOTOS_QUIET_MS));
      if (SHARE_PHOTOS.includes(laporanType)) outdate(QK_TEMUAN.semua, PHOTOS_QUIET_MS);
    }),
    changes.stop,
    photos.stop,
  ];
  return () => stops.forEach((stop) => stop());
}
