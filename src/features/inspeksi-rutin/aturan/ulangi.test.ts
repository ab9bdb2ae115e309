import type { PatrolRow } from '@/shared/mutation-queue/queue/patroli';
import type { MutationStatus } from '@/shared/mutation-queue/row';

import type { SesiInspeksi } from '../rekaman';
import { rencanaUlang } from './ulangi';

test.each<[MutationStatus, string[]]>([
  ['pending', ['lanjut', 'hasil']],
  ['failed_permanent', ['lanjut', 'hasil', 'selesai']],
  ['in_flight', ['hasil']],
  ['sync_scheduled', ['hasil']],
])('a refused continuation goes again unless its finish has gone before it: %s', (status, diulang) => {
  const baris = (aksi: string, nasib: MutationStatus) =>
    ({ type: `inspeksi_rutin.${aksi}`, status: nasib, error_category: null }) as PatrolRow;
  const semua = [baris('lanjut', 'failed_permanent'), baris('hasil', 'failed_permanent'), baris('selesai', status)];
  const lokal = { status: 'SELESAI' } as SesiInspeksi;
  const { ulang } = rencanaUlang({ baris: semua, lokal, server: null, hariIni: '2026-01-05' });
  expect(ulang.map(({ type }) => type.split('.')[1])).toEqual(diulang);
});
