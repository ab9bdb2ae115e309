/*
 * Runs failureColumns under a frozen clock and checks what it writes for a failed delivery: the
 * counters, the category, the retry time and the stored message. Retry times are compared as exact
 * sums with NOW, so the fake timers have to be in place before the first test.
 */
import { failureColumns, type DeliveryFailure } from './jenjang';

const NOW = Date.UTC(2026, 0, 5, 8);

beforeAll(() => jest.useFakeTimers({ now: NOW }));

// The second column overrides counters that start at zero. Attempts of -125 find no step in the
// ladder and get the longest wait, just as 9 does. A conflict goes by its own counter, so nine
// attempts still give its first wait of 15 minutes.
test.each<[DeliveryFailure, { attempts?: number; conflict_attempts?: number }, number | null]>([
  [{ category: 'transient' }, {}, 1000],
  [{ category: 'transient' }, { attempts: 1 }, 5000],
  [{ category: 'transient' }, { attempts: 9 }, 600_000],
  [{ category: 'transient' }, { attempts: -125 }, 600_000],
  [{ category: 'conflict' }, { attempts: 9 }, 900_000],
  [{ category: 'conflict' }, { conflict_attempts: 3 }, 86_400_000],
  [{ category: 'conflict' }, { conflict_attempts: 4 }, null],
  [{ category: 'validation' }, {}, null],
  [{ category: 'validation', retryAfterMs: 120_000 }, {}, 120_000],
  // A moment where a span belongs.
  [{ category: 'transient', retryAfterMs: NOW }, {}, 86_400_000],
  [{ category: 'sedang_dirawat' }, { attempts: 9 }, 30_000],
  [{}, {}, 30_000],
])('%j after %j waits %p ms', (error, before, expected) => {
  const row = { attempts: 0, conflict_attempts: 0, error_category: null, ...before };
  expect(failureColumns(row, error)).toMatchObject({
    attempts: row.attempts + 1,
    conflict_attempts: row.conflict_attempts + (error.category === 'conflict' ? 1 : 0),
    error_category: error.category ?? null,
    next_retry_at: expected === null ? null : NOW + expected,
  });
});

// The JSON is cut to 200 characters: its opening takes 8 of them, which leaves 192 of the 300 x's.
test.each<[DeliveryFailure, string]>([
  [{ category: 'rbac', message: 'Bukan unit Anda' }, 'Bukan unit Anda'],
  [{ category: 'rbac', raw: { isi: 'x'.repeat(300) } }, `[rbac] {"isi":"${'x'.repeat(192)}`],
  [{ category: 'rbac' }, '[rbac] {}'],
  [{}, 'unknown'],
])('the message of %j', (error, expected) => {
  const row = { attempts: 0, conflict_attempts: 0, error_category: null };
  expect(failureColumns(row, error).last_error).toBe(expected);
});

// A refused batch says nothing about the single row, so the doubt left by an earlier transient
// failure stays.
test.each([
  ['transient', true, 'transient'],
  ['transient', false, 'validation'],
  ['rbac', true, 'validation'],
])('after %s, a refusal (of the whole batch: %p) leaves %s', (error_category, wholeBatch, expected) => {
  const row = { attempts: 1, conflict_attempts: 0, error_category };
  const ditolak = failureColumns(row, { category: 'validation', message: 'Terlalu besar', wholeBatch });
  expect(ditolak).toMatchObject({ error_category: expected, next_retry_at: null });
});
