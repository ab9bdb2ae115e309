import { mayRefetchOnFocus } from './query-client';

const NOW = 1_000_000_000;
const query = (key: readonly unknown[], ageMs: number) =>
  ({ queryKey: key, state: { dataUpdatedAt: NOW - ageMs } }) as unknown as Parameters<typeof mayRefetchOnFocus>[0];

test.each([
  ['a small list', query(['gardu', { limit: 999 }], 1), true],
  ['a large list of five minutes', query(['gardu', { limit: 1000 }], 300_000), false],
  ['a large list older than that', query(['gardu', { limit: 1000 }], 300_001), true],
  ['a large list that never arrived', query(['gardu', { limit: 5000 }], NOW), true],
  ['a limit that is no number', query(['gardu', { limit: '5000' }], 1), true],
  ['a key without limits', query(['temuan', null, 'u1'], 1), true],
])('%s is fetched again on a return to the app, or not: %#', (_what, subject, allowed) => {
  expect(mayRefetchOnFocus(subject, NOW)).toBe(allowed);
});
