import { rowToAsetGardu } from '../rekaman';
import { garduDariLaporan, isianGarduBaru, lingkupForm, lingkupUnit, pilihAset } from './isian';

const MULAI = { asetGarduId: 'g1', workOrderId: 'wo-7' };
const PETUGAS = { role: 'HAR_KONSTRUKSI', up3: 'up3 Lawaro', ulp: 'ULP Lawaro Kota' };
const KOSONG = isianGarduBaru(PETUGAS, { kind: 'new' }, MULAI);

test('a new form starts in the units of its user, and only a new one takes a work order from its link', () => {
  expect(KOSONG).toMatchObject({
    up3: 'Lawaro',
    ulp: 'Lawaro Kota',
    workOrder: { id: 'wo-7', asetGarduId: 'g1', kode: null },
  });
  const pimpinan = { ...PETUGAS, role: 'TL_UP3' };
  const draf = isianGarduBaru(pimpinan, { kind: 'draft', draftId: 'd' }, MULAI);
  expect(draf).toMatchObject({ ulp: '', workOrder: null });
  expect(lingkupForm(pimpinan, draf).scopeAll).toBe(true);
});

test('substations are looked for under the bare name of the unit, however the report writes it', () => {
  const laporan = { up3: 'UP3 Lawaro', ulp: 'ULP Lawaro Timur' };
  expect(lingkupForm(PETUGAS, laporan)).toEqual({ userUp3: 'Lawaro', userUlp: 'Lawaro Timur', scopeAll: false });
});

test.each([
  ['ALL', 'UP3 Lawaro', 'Lawaro'],
  [null, 'UP3 Lawaro', 'Lawaro'],
  ['ALL', null, null],
])('who works for the ULP %s of %j finds all of its substations, also after he has chosen one', (ulp, up3, userUp3) => {
  const semua = { ...PETUGAS, up3, ulp };
  const kosong = isianGarduBaru(semua, { kind: 'new' }, MULAI);
  const terpilih = {
    ...kosong,
    ...pilihAset(rowToAsetGardu({ id: 'g1', up3: 'Lawaro', ulp: 'Lawaro Timur' }), kosong),
  };
  const lingkup = { userUp3, userUlp: null, scopeAll: false };
  expect([kosong, terpilih].map((isian) => lingkupForm(semua, isian))).toEqual([lingkup, lingkup]);
});

test.each([
  ['HAR_KONSTRUKSI', {}, 'Lawaro Kota', false],
  ['TL_UP3', {}, null, false],
  ['TL_UP3', { up3: 'UP3 Lawaro', ulp: 'ULP Lawaro Timur' }, 'Lawaro Timur', false],
  ['ADMIN', {}, null, true],
])('%s finds the substations of a record of %j in %s', (role, rekaman, userUlp, scopeAll) => {
  expect(lingkupUnit({ ...PETUGAS, role }, rekaman)).toEqual({ userUp3: 'Lawaro', userUlp, scopeAll });
});

test.each([{}, { latitude: 0, longitude: 0 }])(
  "a substation at %j keeps the phone's point, but not that of the substation before it",
  (letak) => {
    const tanpaTitik = rowToAsetGardu({ id: 'g2', kode_gardu: 'B', penyulang: 'Mawar', ...letak });
    const dariGps = { ...KOSONG, latitude: '-3.1', longitude: '114.1' };
    expect({ ...dariGps, ...pilihAset(tanpaTitik, dariGps) }).toMatchObject({
      latitude: '-3.1',
      namaGardu: 'Mawar',
      ulp: 'Lawaro Kota',
    });

    const pertama = {
      ...dariGps,
      ...pilihAset(rowToAsetGardu({ id: 'g1', latitude: -3.5, longitude: 114.5 }), dariGps),
    };
    expect(pertama.latitude).toBe('-3.5');
    expect(pilihAset(tanpaTitik, pertama)).toMatchObject({ latitude: '', longitude: '' });
  },
);

test('a report that waits in the outbox may name its substation only in its copy', () => {
  const isian = garduDariLaporan({ garduSnapshot: { id: 'g1' }, latitude: -3.5 });
  expect(isian.asetGarduId).toBe('g1');
  expect(isian.latitude).toBeUndefined();
});
