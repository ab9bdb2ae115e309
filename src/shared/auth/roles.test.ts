import { canAccessModule, canCreateInModule, labelPeranTampil, MODULE_CREATE_ROLES, MODULE_ROLES } from './roles';

test.each([
  ['MANAGER_UP3', 'temuan', true, true],
  ['MANAGER_UP3', 'eksekusi-row', true, false],
  ['INSPEKSI', 'pengukuran-gardu', true, true],
  ['INSPEKTOR', 'pengukuran-gardu', true, false],
  ['HAR_ROW', 'eksekusi-p0', false, false],
  ['ADMIN', 'wo-gardu', true, false],
  ['PEGAWAI', 'ringkasan', false, false],
  ['ADMIN', 'aset-jtm', false, false],
  ['ADMIN', 'constructor', false, false],
  ['', 'temuan', false, false],
  [undefined, 'temuan', false, false],
])('%s in %s: opens %s, creates %s', (role, key, opens, creates) => {
  expect([canAccessModule(role, key), canCreateInModule(role, key)]).toEqual([opens, creates]);
});

test('each module names its roles', () => {
  expect(MODULE_ROLES.gangguan).toEqual(['ADMIN', 'MANAGER_UP3', 'TL_UP3', 'MANAGER_ULP', 'TL_ULP', 'KOORDINATOR']);
  expect(MODULE_CREATE_ROLES.gangguan).toEqual(['ADMIN', 'TL_UP3', 'TL_ULP']);
});

test.each([
  ['MANAGER_UP3', 'Manager UP3'],
  ['HAR_KONSTRUKSI', 'Har Konstruksi'],
  ['TL__ULP', 'TL ULP'],
  ['', ''],
  [null, ''],
])('%s is shown as "%s"', (role, shown) => {
  expect(labelPeranTampil(role)).toBe(shown);
});
