import { buatUlpScope, stripSubUlpPrefix, stripUlpPrefix } from './scope';

test.each([
  [stripUlpPrefix(' ulp Kota Timur '), 'KOTA TIMUR'],
  [stripUlpPrefix('ULPKOTA'), 'ULPKOTA'],
  [stripSubUlpPrefix('Sub ULP Pantai'), 'PANTAI'],
  [stripSubUlpPrefix('sub pantai'), 'PANTAI'],
  [stripSubUlpPrefix('Sub ULP'), 'ULP'],
  [stripSubUlpPrefix(null), ''],
])('the key %j is %j', (kunci, expected) => {
  expect(kunci).toBe(expected);
});

const REKAMAN = {
  pantai: ['Kota', 'Barat', 'Pantai'],
  bukit: ['ULP Kota', 'UP3 Barat', 'Bukit'],
  kota: ['Kota', 'Barat', null],
  desa: ['Desa', 'Barat', null],
  timur: ['Jauh', 'Timur', null],
  kosong: [null, ' ', null],
} as const;
const SEMUA = 'pantai bukit kota desa timur kosong';
const UNIT = { ulp: 'ULP Kota', up3: 'UP3 Barat', subUlp: 'Sub Pantai' };

test.each([
  [{ ...UNIT, role: 'ADMIN' }, SEMUA, 'ADMIN · Semua Unit'],
  [{ ...UNIT, role: 'TL_UP3' }, 'pantai bukit kota desa kosong', 'UP3 BARAT · Semua ULP'],
  [{ ...UNIT, role: 'TL_UP3', up3: null }, SEMUA, 'Tanpa Batasan Unit'],
  [{ ...UNIT, role: 'YANTEK', ulp: 'ALL' }, 'pantai bukit kota desa kosong', 'UP3 BARAT · Semua ULP'],
  [{ role: 'KOORDINATOR', ulp: 'ALL' }, SEMUA, 'Semua Unit'],
  [{ role: 'KOORDINATOR', ulp: 'all' }, 'kosong', 'ULP ALL'],
  [{ ...UNIT, role: 'YANTEK' }, 'pantai kota kosong', 'Sub ULP PANTAI'],
  [{ ...UNIT, role: 'YANTEK', subUlp: null }, 'pantai bukit kota kosong', 'ULP KOTA'],
  [{ ...UNIT, role: 'TL_ULP' }, 'pantai bukit kota kosong', 'ULP KOTA'],
  [{}, SEMUA, 'Tanpa Batasan Unit'],
])('%j sees %s', (user, terlihat, label) => {
  const scope = buatUlpScope(user);
  const lolos = Object.entries(REKAMAN).filter(([, [ulp, up3, sub]]) => scope.matchesRecord(ulp, up3, sub));
  expect(lolos.map(([nama]) => nama).join(' ')).toBe(terlihat);
  expect(scope.scopeLabel).toBe(label);
});
