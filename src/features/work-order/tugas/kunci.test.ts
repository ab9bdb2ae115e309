/*
 * Checks how keys for tasks, drafts and queued reports are built and then matched. A task's key
 * comes from its start address and its own fields, a draft's from its form data, and `cocokKunci`
 * compares two of them. The cases share one work order, `1` on substation `g-1`, so a match can
 * rest on either of those.
 */
import { hariIniLokal } from '@/shared/util/hari';
import { antreLaporan } from '@/testing/antre-eksekutor';

import { normalisasiItemTugas } from './item';
import { cocokKunci, kunciDraf, kunciTugas, type ModulDraf } from './kunci';

const TUGAS = normalisasiItemTugas({ sumber: 'WO', id: '1', asetGarduId: 'g-1' })!;

const kunci = (wo: string | null, lain: string[], modul: ModulDraf = 'pemeliharaan-gardu') => ({ modul, wo, lain });

test.each([
  ['work orders decide where both have one', kunci('1', ['gardu:a']), kunci('2', ['gardu:a']), false],
  ['without one, a shared finding or substation does', kunci('1', ['gardu:a']), kunci(null, ['gardu:a']), true],
  ['another module never matches', kunci('1', []), kunci('1', [], 'eksekusi-row'), false],
])('%s', (_, a, b, cocok) => {
  expect(cocokKunci(a, b)).toBe(cocok);
});

test('a task has the key of the form that starts it, also when a parameter can’t be decoded', () => {
  // `%E0` is an incomplete UTF-8 sequence, so decoding throws and the raw text is kept; it still
  // wins over the task's own id `1`. Of the repeated `asetGarduId` the last value, `g`, stays,
  // followed by the task's `g-1`.
  expect(kunciTugas(TUGAS, '/pemeliharaan-gardu/create?workOrderId=%E0&asetGarduId=x&asetGarduId=g')).toEqual(
    kunci('%E0', ['gardu:pemeliharaan-gardu:g', 'gardu:pemeliharaan-gardu:g-1']),
  );
  expect(kunciTugas(TUGAS, '/temuan/create')).toBeNull();
});

test.each<[string, ModulDraf, object, boolean]>([
  ['a repair that was begun without an order', 'pemeliharaan-gardu', {}, true],
  ['a measurement of today', 'pengukuran-gardu', { tanggal: hariIniLokal() }, true],
  ['a measurement of today at the other time', 'pengukuran-gardu', { tanggal: hariIniLokal(), waktu: 'Siang' }, false],
  ['a measurement of another day', 'pengukuran-gardu', { tanggal: '2020-03-10' }, false],
  ['a balancing of today', 'penyeimbangan-gardu', { tanggal: hariIniLokal() }, true],
  ['a balancing of another day', 'penyeimbangan-gardu', { tanggal: '2020-03-10' }, false],
  ['its own measurement', 'pengukuran-gardu', { tanggal: '2020-03-10', workOrder: { id: '1' } }, true],
])('whether an order continues what is on its substation: %s', (_, modul, isian, cocok) => {
  // Every draft shares `g-1`, but only the last one names an order. Order `1` on both sides
  // settles that match before the dates are compared, so a reading from 2020 still belongs to it.
  // `Siang` fails against the `Malam` of this address.
  const tugas = kunciTugas(TUGAS, `/${modul}/create?workOrderId=1&waktu=Malam`)!;
  expect(cocokKunci(kunciDraf(modul, { ...isian, asetGarduId: 'g-1' }), tugas)).toBe(cocok);
});

test('the outbox tells of new reports, and unreadable or dropped rows are passed over', () => {
  expect(antreLaporan({ workOrderId: ' 1 ', temuanId: 't' }, 'conflict')).toMatchObject({
    gagal: true,
    kunci: { wo: '1', lain: ['temuan:t'] },
  });
  // Nothing comes of a dropped status, a type that is no executor's module, or a type that doesn't
  // end in `.create`.
  expect(antreLaporan({}, 'dropped')).toBeNull();
  expect(antreLaporan({}, 'pending', 'temuan.create')).toBeNull();
  expect(antreLaporan({}, 'pending', 'pemeliharaan_gardu.edit')).toBeNull();
});
