import { unitKerja } from './aturan';

test('the smallest unit that means something names the place of work', () => {
  expect(unitKerja({ subUlp: 'Sub A', ulp: 'ULP A', up3: 'UP3 A' })).toBe('Sub A');
  expect(unitKerja({ subUlp: null, ulp: 'ALL', up3: 'UP3 A' })).toBe('UP3 A');
  expect(unitKerja({ subUlp: null, ulp: null, up3: null })).toBeNull();
});
