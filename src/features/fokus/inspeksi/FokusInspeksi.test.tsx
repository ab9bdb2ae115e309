import { renderHook } from '@testing-library/react-native';

import type { Role } from '@/shared/auth/roles';
import { advance } from '@/testing/clock';
import { emptyPhone } from '@/testing/phone';
import { renderScreen } from '@/testing/render';
import { signIn } from '@/testing/sign-in';

import { useTugasDibawa } from '../siap-offline/ringkas';
import { FokusInspeksi } from './FokusInspeksi';

test.each<[Role, boolean]>([
  ['INSPEKSI', true],
  ['KOORDINATOR', false],
])('%s has work orders that are taken along: %s', async (role, dibawa) => {
  await emptyPhone();
  signIn({ role });
  renderScreen(<FokusInspeksi />);
  await advance(100);
  expect(renderHook(useTugasDibawa).result.current).toBe(dibawa);
});
