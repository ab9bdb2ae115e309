import { act, render, screen } from '@testing-library/react-native';
import { Text } from 'react-native';

import { useAuth } from '@/shared/auth/store';
import { advance } from '@/testing/clock';
import { signIn } from '@/testing/sign-in';

import { getPowerSync } from './powersync';
import { PowerSyncProvider } from './PowerSyncProvider';

test('the replica opens for the first user, and is connected exactly while there is a server session', async () => {
  jest.useFakeTimers();
  const replica = getPowerSync();
  const steps: string[] = [];
  jest.spyOn(replica, 'connect').mockImplementation(() => Promise.resolve(void steps.push('connect')));
  jest.spyOn(replica, 'disconnect').mockImplementation(() => Promise.resolve(void steps.push('disconnect')));
  const ready = jest.spyOn(replica, 'ready').mockResolvedValue();
  const stepsAfter = async (who: Parameters<typeof signIn>[0], sesiServer: boolean) => {
    act(() => signIn(who, { sesiServer }));
    await advance(2000);
    return steps.splice(0);
  };

  render(
    <PowerSyncProvider>
      <Text>Beranda</Text>
    </PowerSyncProvider>,
  );
  expect(screen.getByText('Beranda')).toBeTruthy();
  expect(await stepsAfter(null, false)).toEqual([]);
  expect(ready).not.toHaveBeenCalled();
  expect(await stepsAfter('u1', false)).toEqual([]);
  expect(ready).toHaveBeenCalled();
  expect(await stepsAfter('u1', true)).toEqual(['connect']);
  expect(await stepsAfter('u2', true)).toEqual(['disconnect', 'connect']);
  expect(await stepsAfter({ id: 'u2', ulp: 'Mandiga' }, true)).toEqual(['disconnect', 'connect']);
  expect(await stepsAfter('u2', false)).toEqual(['disconnect']);

  // Whoever leaves at once is never connected.
  act(() => useAuth.setState({ sesiServer: true }));
  expect(await stepsAfter(null, false)).toEqual(['disconnect']);
});
