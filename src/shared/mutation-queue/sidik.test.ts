import { sidikMutasi } from './sidik';

test('the fingerprint names what changes in a row, in its order', () => {
  const lengkap = { updated_at: 5, attempts: 2, last_error: 'x', payload: '{}', optimistic_snapshot: '{"a":1}' };
  const rows = [
    { id: 'a', status: 'pending' as const, ...lengkap },
    { id: 'b', status: 'conflict' as const },
  ];
  expect(sidikMutasi(rows)).toBe('a|pending|5|2|x|2|7;b|conflict|0|0||0|0;');
});
