import type { QueryKey } from '@tanstack/react-query';

import { onFotoUploaded } from '@/shared/foto-queue/acara';
import { onRecordChanged } from '@/shared/mutation-queue/acara';
import { MODUL_KERJA } from '@/shared/schemas/modul';

import { queryClient } from './query-client';

/** A report arrives in several pieces, and its list may have thousands of rows: it is fetched once for all of them. */
const QUIET_MS = 700;
/** A patrol sends dozens of photos, and the findings may be thousands: they are fetched once the photos have come. */
const PHOTOS_QUIET_MS = 10_000;

/** The queries that show the records of a type, where they don't begin with the type itself. */
const OWN_QUERIES: Readonly<Record<string, QueryKey>> = {
  inspeksi_rutin_hasil: ['inspeksi-rutin', 'detail'],
  inspeksi_gardu: ['inspeksi-gardu-laporan'],
  gangguan_penyulang: ['gangguan'],
};

/** These records make findings on the server, or close them. */
const CHANGE_FINDINGS: ReadonlySet<string> = new Set([
  ...MODUL_KERJA,
  'inspeksi_rutin',
  'inspeksi_rutin_hasil',
  'inspeksi_gardu',
]);

/** Findings also show the photos of what was recorded there. */
const SHARE_PHOTOS: readonly string[] = ['inspeksi_rutin_hasil', 'inspeksi_gardu'];

/** The history and the coverage count the results of patrols. They are long, and a photo doesn't change them. */
const COUNT_PATROL_RESULTS: readonly QueryKey[] = [
  ['inspeksi-rutin', 'saya'],
  ['inspeksi-rutin', 'cakupan'],
];

/** What any accepted change outdates beside the record's own queries. */
const ALSO_OUTDATED: readonly QueryKey[] = [
  // A task that was just reported must not offer its start again, whatever record it was about.
  ['work-order'],
  ['fokus'],
  // Summaries, the feeder book and the boards of points count the same records.
  ['ringkasan-hp'],
  ['buku-penyulang-hp'],
  ['poin-peringkat'],
  ['poin-laporan'],
  // The inbox counts the work that waits for the user, and says what has become of each report.
  ['notifikasi'],
  // An approved measurement changes its substation's health, and what a work order there rests on.
  ['gardu', 'health-index'],
  ['aset-gardu'],
];

const ownQueries = (resourceType: string): QueryKey => OWN_QUERIES[resourceType] ?? [resourceType.replaceAll('_', '-')];

/**
 * Outdates the queries that show a record whenever this phone has changed it on the server. Lists stay fresh for minutes,
 * and would go on showing an approved report as waiting. Returns the function that ends it.
 */
export function refreshListsAfterChanges(): () => void {
  const timers = new Map<string, ReturnType<typeof setTimeout>>();
  function outdate(queryKey: QueryKey, quietMs = QUIET_MS): void {
    const name = queryKey.join();
    clearTimeout(timers.get(name));
    timers.set(
      name,
      setTimeout(() => void queryClient.invalidateQueries({ queryKey }), quietMs),
    );
  }
  const stops = [
    onRecordChanged(({ resourceType, where }) => {
      if (where !== 'server') return;
      outdate(ownQueries(resourceType));
      ALSO_OUTDATED.forEach((queryKey) => outdate(queryKey));
      if (resourceType === 'inspeksi_rutin_hasil') COUNT_PATROL_RESULTS.forEach((queryKey) => outdate(queryKey));
      if (CHANGE_FINDINGS.has(resourceType)) outdate(['temuan']);
    }),
    onFotoUploaded(({ laporanType }) => {
      outdate(ownQueries(laporanType.replace(/^laporan_/, '')));
      if (SHARE_PHOTOS.includes(laporanType)) outdate(['temuan'], PHOTOS_QUIET_MS);
    }),
  ];
  return () => {
    stops.forEach((stop) => stop());
    timers.forEach((timer) => clearTimeout(timer));
  };
}
