import type { QueryKey } from '@tanstack/react-query';

import { onFotoUploaded } from '@/shared/foto-queue/acara';
import { onRecordChanged } from '@/shared/mutation-queue/acara';
import { REPORT_KINDS } from '@/shared/offline/server-record';

import { queryClient } from './query-client';

/** A report arrives in several pieces, and its list may have thousands of rows: it is fetched once for all of them. */
const QUIET_MS = 700;

/** The queries that show the records of a type, where they don't begin with the type itself. */
const OWN_QUERIES: Readonly<Record<string, QueryKey>> = {
  inspeksi_rutin_hasil: ['inspeksi-rutin', 'detail'],
  inspeksi_gardu: ['inspeksi-gardu-laporan'],
  gangguan_penyulang: ['gangguan'],
};

/** These records make findings on the server, or close them. */
const CHANGE_FINDINGS: ReadonlySet<string> = new Set([
  ...REPORT_KINDS,
  'inspeksi_rutin',
  'inspeksi_rutin_hasil',
  'inspeksi_gardu',
]);

/** What an accepted change outdates beside the record's own queries. */
const ALSO_OUTDATED: readonly { queries: QueryKey; by: (resourceType: string) => boolean }[] = [
  // A task that was just reported must not offer its start again, whatever record it was about.
  { queries: ['work-order'], by: () => true },
  { queries: ['fokus'], by: () => true },
  // Summaries, the feeder book and the boards of points count the same records.
  { queries: ['ringkasan-hp'], by: () => true },
  { queries: ['buku-penyulang-hp'], by: () => true },
  { queries: ['poin-peringkat'], by: () => true },
  { queries: ['poin-laporan'], by: () => true },
  // The inbox counts the work that waits for the user, and says what has become of each report.
  { queries: ['notifikasi'], by: () => true },
  { queries: ['temuan'], by: (resourceType) => CHANGE_FINDINGS.has(resourceType) },
];

const ownQueries = (resourceType: string): QueryKey => OWN_QUERIES[resourceType] ?? [resourceType.replaceAll('_', '-')];

/**
 * Outdates the queries that show a record whenever this phone has changed it on the server. Lists stay fresh for minutes,
 * and would go on showing an approved report as waiting. Returns the function that ends it.
 */
export function refreshListsAfterChanges(): () => void {
  const timers = new Map<string, ReturnType<typeof setTimeout>>();
  function outdate(queryKey: QueryKey): void {
    const name = queryKey.join();
    clearTimeout(timers.get(name));
    timers.set(
      name,
      setTimeout(() => void queryClient.invalidateQueries({ queryKey }), QUIET_MS),
    );
  }
  const stops = [
    onRecordChanged(({ resourceType, where }) => {
      if (where !== 'server') return;
      outdate(ownQueries(resourceType));
      for (const { queries, by } of ALSO_OUTDATED) if (by(resourceType)) outdate(queries);
    }),
    onFotoUploaded(({ laporanType }) => outdate(ownQueries(laporanType.replace(/^laporan_/, '')))),
  ];
  return () => {
    stops.forEach((stop) => stop());
    timers.forEach((timer) => clearTimeout(timer));
  };
}
