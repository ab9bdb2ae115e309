/*
 * Checks which refused changes of a patrol are sent again while the server's state is unknown.
 * Outbox rows and the local session go into `rencanaUlang`, and the action names of the rows that
 * it picks are compared in order.
 */
import type { PatrolRow } from '@/shared/mutation-queue/queue/patroli';
import type { MutationStatus } from '@/shared/mutation-queue/row';

import type { SesiInspeksi } from '../rekaman';
import { rencanaUlang } from './ulangi';

const baris = (aksi: string, nasib: MutationStatus) =>
  ({ type: `inspeksi_rutin.${aksi}`, status: nasib, error_category: null }) as PatrolRow;
const DITOLAK = [baris('lanjut', 'failed_permanent'), baris('hasil', 'failed_permanent')];

/** Which refused changes go again while the server doesn't answer. */
const diulang = (lokal: Partial<SesiInspeksi>, semua: PatrolRow[]) =>
  rencanaUlang({ baris: semua, lokal: lokal as SesiInspeksi, server: null, hariIni: '2026-01-05' }).ulang.map(
    ({ type }) => type.split('.')[1],
  );

// A finish that is pending or was refused leaves the continuation useful. Once it is in flight or
// scheduled to sync, only the result goes again.
test.each<[MutationStatus, string[]]>([
  ['pending', ['lanjut', 'hasil']],
  ['failed_permanent', ['lanjut', 'hasil', 'selesai']],
  ['in_flight', ['hasil']],
  ['sync_scheduled', ['hasil']],
])('a refused continuation goes again unless its finish has gone before it: %s', (status, pergi) => {
  expect(diulang({ status: 'SELESAI' }, [...DITOLAK, baris('selesai', status)])).toEqual(pergi);
});

// With no finish row left, the local status decides. An automatic closing holds the continuation
// back unless `lewatHari` is set.
test.each<[Partial<SesiInspeksi>, string[]]>([
  [{ status: 'SELESAI' }, ['hasil']],
  [{ status: 'DITUTUP_OTOMATIS' }, ['hasil']],
  [{ status: 'DITUTUP_OTOMATIS', lewatHari: true }, ['lanjut', 'hasil']],
  [{ status: 'AKTIF' }, ['lanjut', 'hasil']],
])('the outbox has forgotten the finish of a patrol that is now %j: again go %j', (lokal, pergi) => {
  expect(diulang(lokal, DITOLAK)).toEqual(pergi);
});
