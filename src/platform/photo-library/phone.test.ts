import { Platform } from 'react-native';

import type * as Phone from './index';

const mockAsked: string[] = [];
jest.mock('expo', () => ({ requireOptionalNativeModule: () => ({}) }));
jest.mock('expo-media-library/legacy', () => {
  const refused = (name: string) => (writeOnly: boolean) => {
    mockAsked.push(`${name} ${writeOnly ? 'write' : 'full'}`);
    return Promise.resolve({ granted: false, canAskAgain: false });
  };
  return { getPermissionsAsync: refused('get'), requestPermissionsAsync: refused('request') };
});
const { photoLibrary } = jest.requireActual<typeof Phone>('./index.ts');

test.each([
  [34, true, []],
  [33, true, []],
  [32, false, ['get write', 'request write']],
])('Android %d lets photos be added without a permission: %s', async (version, granted, asked) => {
  jest.spyOn(Platform, 'Version', 'get').mockReturnValue(version);
  mockAsked.length = 0;
  const answers = [await photoLibrary.getPermission('write'), await photoLibrary.requestPermission('write')];
  expect([answers.map((answer) => answer.granted), mockAsked]).toEqual([[granted, granted], asked]);
});

test('whether the user can still be asked only shows after another question', async () => {
  const answers = [await photoLibrary.getPermission('full'), await photoLibrary.requestPermission('full')];
  expect(answers.map(({ canAskAgain }) => canAskAgain)).toEqual([true, false]);
});
