import * as laporan from '@/shared/monitoring/sync-breadcrumb';
import { testUser } from '@/testing/sign-in';

import { useAuth } from './store';

test.each([
  ['ULP Lawaro Kota', 'LAWARO KOTA'],
  ['ulp  Mandiga', 'MANDIGA'],
  ['Ulpina', 'ULPINA'],
  ['', null],
  [null, null],
])('whoever is signed in at %j is reported with the unit %j, until they sign out', (ulp, ulpKey) => {
  const set = jest.spyOn(laporan, 'setSyncUserScope');
  const clear = jest.spyOn(laporan, 'clearSyncUserScope').mockClear();
  const user = testUser({ id: 'u1', name: 'Eko', role: 'TL_ULP', ulp, up3: 'UP3 Lawaro' });
  useAuth.setState({ user });
  expect(set).toHaveBeenLastCalledWith({ id: 'u1', role: 'TL_ULP', ulpKey, up3Key: 'LAWARO' });
  expect(clear).not.toHaveBeenCalled();
  useAuth.setState({ user: null });
  expect(clear).toHaveBeenCalledTimes(1);
});
