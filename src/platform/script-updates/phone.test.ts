import type * as Phone from './index';

const mockAnswer = { isAvailable: false, isRollBackToEmbedded: false };
jest.mock('expo-updates', () => ({
  UpdatesCheckAutomaticallyValue: {},
  checkForUpdateAsync: () => Promise.resolve(mockAnswer),
}));
const { scriptUpdates } = jest.requireActual<typeof Phone>('./index.ts');

test('scripts that were withdrawn are given up like those that a newer update replaces', async () => {
  expect(await scriptUpdates.check()).toBe(false);
  mockAnswer.isRollBackToEmbedded = true;
  expect(await scriptUpdates.check()).toBe(true);
});
