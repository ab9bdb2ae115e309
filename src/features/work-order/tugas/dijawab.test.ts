/*
 * Checks when a report counts as answering some work, with work given either as a task or as bare
 * ids.
 */
import { menjawab, pekerjaanTugas } from './dijawab';
import { normalisasiItemTugas, type ItemTugas } from './item';

const tugas = (isi: object): ItemTugas => normalisasiItemTugas({ sumber: 'WO', id: 'w1', ...isi })!;

// In the second case the differing orders w2 and w1 outweigh the shared finding t1.
test.each([
  ['its own order', { workOrderId: 'w1' }, { workOrderId: 'w1' }, true],
  ['another order of the same finding', { workOrderId: 'w2', temuanId: 't1' }, tugas({ temuanId: 't1' }), false],
  ['the order of its finding', { temuanId: 't1' }, tugas({ temuanId: 't1' }), true],
  ['the finding behind its order', { workOrderId: 'w2', temuanId: 't1' }, tugas({ sumber: 'TEMUAN', id: 't1' }), true],
  ['an order on its substation, which it doesn’t name', { workOrderId: null, temuanId: null }, tugas({}), false],
])('a report and %s', (_, laporan, pekerjaan, jawaban) => {
  // Only tasks have `sumber`; they are converted first.
  expect(menjawab(laporan, 'sumber' in pekerjaan ? pekerjaanTugas(pekerjaan) : pekerjaan)).toBe(jawaban);
});
