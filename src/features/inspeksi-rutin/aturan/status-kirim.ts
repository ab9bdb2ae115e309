import type { PatrolRow } from '@/shared/mutation-queue/queue/patroli';
import { ACCEPTED, GIVEN_UP, type MutationStatus } from '@/shared/mutation-queue/row';

import type { SesiInspeksi } from '../rekaman';

/** What an officer should hear of first comes last. */
const KEPARAHAN: readonly MutationStatus[] = [
  'pending',
  'in_flight',
  'suspect',
  'conflict',
  'dropped',
  'failed_permanent',
];

/** How far a session or a result has got on its way to the server: its change that says most about that. */
export type StatusKirim = Pick<PatrolRow, 'type' | 'status' | 'last_error'>;

/** Of each record the worst state that isn't acceptance. Of equally bad changes the latest counts. */
export function statusTerparah(rows: readonly PatrolRow[]): Map<string, StatusKirim> {
  const status = new Map<string, StatusKirim>();
  const parah = (satu: MutationStatus) => KEPARAHAN.indexOf(satu);
  for (const row of rows) {
    const ada = status.get(row.resource_id);
    if (row.status === ACCEPTED || (ada && parah(row.status) < parah(ada.status))) continue;
    status.set(row.resource_id, row);
  }
  return status;
}

/** What was read of the outbox, as `useStatusKirimInspeksi` gives it. */
export interface BacaanKirim {
  status: ReadonlyMap<string, StatusKirim>;
  terbaca: (hasilId: string) => boolean;
}

/** How far one result has got: null when it has arrived, and undefined as long as nobody can tell. */
export const statusHasil = ({ status, terbaca }: BacaanKirim, hasilId: string): StatusKirim | null | undefined =>
  status.get(hasilId) ?? (terbaca(hasilId) ? null : undefined);

/** Whether the records of a session still wait for the server, or were refused for good. */
export type KirimSesi = 'menunggu' | 'ditolak';

/** How many of a session's results wait for the server, and how many of its records the server has refused. */
export function hitungKirim(
  { status }: BacaanKirim,
  { id, hasil }: Pick<SesiInspeksi, 'id' | 'hasil'>,
): { menunggu: number; ditolak: number } {
  const dari = (satu: string) => status.get(satu)?.status;
  const ditolak = (satu: string) => GIVEN_UP.some((akhir) => akhir === dari(satu));
  const hasilIds = hasil.map((satu) => satu.id);
  return {
    menunggu: hasilIds.filter((satu) => dari(satu) && dari(satu) !== ACCEPTED && !ditolak(satu)).length,
    ditolak: [id, ...hasilIds].filter(ditolak).length,
  };
}
