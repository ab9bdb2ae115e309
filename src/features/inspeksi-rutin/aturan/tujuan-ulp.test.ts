/*
 * Checks which ULPs an account may plan for, and which area is filled into a target without
 * asking. The options built from the master rows feed the second test, so names with and without
 * their prefix, in either letter case, must meet there.
 */
import { TUJUAN_KOSONG } from './tujuan';
import { denganWilayahPasti, labelUlpTujuan, opsiUlpTujuan } from './tujuan-ulp';

/**
 * The repeated row must give one option, and the row without a UP3 none.
 */
const MASTER = [
  { up3: 'UP3 Barat', ulp: 'ULP Kota' },
  { up3: 'UP3 Barat', ulp: 'ULP Kota' },
  { up3: 'UP3 Barat', ulp: 'ULP Desa' },
  { up3: 'UP3 Timur', ulp: 'ULP Pantai' },
  { up3: '', ulp: 'ULP Hilang' },
];
const TL_BARAT = { role: 'TL_UP3', up3: 'UP3 BARAT', ulp: null };
const TL_TIMUR = { role: 'TL_UP3', up3: 'Timur', ulp: null };
const PETUGAS = { role: 'PETUGAS', up3: 'UP3 Barat', ulp: 'ULP Kota' };

test('an account chooses among the ULPs of its UP3, and one without a UP3 among all', () => {
  // Labels name the UP3 only for an account without one, because only there can ULPs of several
  // UP3s stand side by side.
  expect([...opsiUlpTujuan(MASTER, TL_BARAT).keys()]).toEqual(['Kota', 'Desa']);
  const semua = opsiUlpTujuan(MASTER, { role: 'ADMIN', up3: null, ulp: null });
  expect([...semua.keys()]).toEqual(['Kota (Barat)', 'Desa (Barat)', 'Pantai (Timur)']);
  expect([labelUlpTujuan(semua, 'ulp pantai'), labelUlpTujuan(semua, 'Gunung')]).toEqual(['Pantai (Timur)', null]);
});

const DI_DESA = { ...TUJUAN_KOSONG, up3: 'Barat', ulp: 'Desa', penyulang: 'Mawar' };

// Null means that nothing has to be set, not that the target is empty.
test.each([
  ['an officer stays in their own ULP, and keeps the feeder', PETUGAS, DI_DESA, { ...DI_DESA, ulp: 'Kota' }],
  ['an area that is right already is left alone', PETUGAS, { ...DI_DESA, ulp: 'ULP KOTA' }, null],
  ['the only ULP is chosen', TL_TIMUR, TUJUAN_KOSONG, { ...TUJUAN_KOSONG, up3: 'Timur', ulp: 'Pantai' }],
  ['of several ULPs none is', TL_BARAT, TUJUAN_KOSONG, null],
  ['a missing UP3 is filled in', TL_BARAT, { ...DI_DESA, up3: null, ulp: 'ULP DESA' }, DI_DESA],
  ['a chosen area stays', TL_TIMUR, DI_DESA, null],
])('%s', (_, akun, nilai, hasil) => {
  expect(denganWilayahPasti(nilai, akun, opsiUlpTujuan(MASTER, akun))).toEqual(hasil);
});
