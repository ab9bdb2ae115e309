import { TurboModuleRegistry } from 'react-native';

import { setAppState } from '../app-state/index.node';
import type * as Phone from './index';

const mockOpen = jest.fn<Promise<unknown>, [object]>();
jest.mock('react-native-share', () => ({ __esModule: true, default: { open: mockOpen } }));
const { sharing } = jest.requireActual<typeof Phone>('./index.ts');

test('a share ends when the user is back, also on a phone that never says so', async () => {
  jest.spyOn(TurboModuleRegistry, 'get').mockReturnValue({});
  const opened = new Promise<void>((resolve) => {
    mockOpen.mockImplementationOnce(() => {
      resolve();
      return new Promise(() => {});
    });
  });
  const sharingText = sharing.share({ text: 'Laporan' });
  await opened;
  setAppState('background');
  setAppState('active');
  expect(await sharingText).toBe('shared');

  mockOpen.mockRejectedValueOnce('not_available');
  await expect(sharing.share({ text: 'Laporan' })).rejects.toBe('not_available');
});
