import type * as Browser from './index.web';

const mockTable = jest.fn<unknown, [file: string]>();
jest.mock('expo-router/_ctx', () => ({ ctx: Object.assign((file: string) => mockTable(file), { keys: () => [] }) }));
const { routeTable } = jest.requireActual<typeof Browser>('./index.web');

test.each<[string, () => unknown]>([
  ['in the built app, which fetches it', () => Promise.resolve({})],
  ['without a network', () => Promise.reject(new Error('offline'))],
  ['in `npm run dev`, which has it already', () => ({})],
])('a screen is made ready %s', async (_, answer) => {
  mockTable.mockImplementation(answer);
  await routeTable.preload('./gardu.tsx');
  expect(mockTable).toHaveBeenLastCalledWith('./gardu.tsx');
});
