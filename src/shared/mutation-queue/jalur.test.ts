/*
 * Checks the rules for the order of delivery with plain rows, without a database. Rows get their
 * creation time from their place in the list, so a test reads from the oldest change to the
 * newest. The same rows serve to pick a batch, where lanes count, and to find what falls with a
 * failed change, where they don't.
 */
import { cascadeDropIds, putuskanKonflik, selectEligibleBatch } from './jalur';
import type { MutationStatus } from './row';

const NOW = 1000;

/**
 * The record is its type and id joined by a colon. A row without a status is pending, and one
 * without a time may go at once.
 */
type Singkat = [id: string, record: string, status?: MutationStatus, next_retry_at?: number];

/** Queued one after another. */
const antrean = (...rows: Singkat[]) =>
  rows.map(([id, record, status = 'pending', next_retry_at], created_at) => {
    const [resource_type = '', resource_id = ''] = record.split(':');
    return { id, resource_type, resource_id, status, next_retry_at: next_retry_at ?? null, created_at };
  });

describe('the next batch', () => {
  // A row due exactly at `NOW` goes, one due at `NOW + 1` holds back its lane. In the patrol case
  // `hasil` has another record id than `mulai` and still waits, while `lain` shares the id 2 with
  // `hasil` but has its own lane.
  test.each<[string, Singkat[], string[]]>([
    [
      'takes a create together with what follows it',
      [
        ['buat', 'temuan:1'],
        ['kirim', 'temuan:1'],
      ],
      ['buat', 'kirim'],
    ],
    ...(['in_flight', 'conflict', 'suspect'] as const).map((status): [string, Singkat[], string[]] => [
      `leaves a record alone behind a change that is ${status}`,
      [
        ['a1', 'temuan:1', status],
        ['b1', 'temuan:2'],
        ['a2', 'temuan:1'],
      ],
      ['b1'],
    ]),
    [
      'waits with a record for the time of its first change',
      [
        ['a1', 'temuan:1', 'pending', NOW + 1],
        ['a2', 'temuan:1'],
        ['b1', 'temuan:2', 'pending', NOW],
      ],
      ['b1'],
    ],
    [
      'passes over what is finished',
      [
        ['a1', 'temuan:1', 'failed_permanent'],
        ['a2', 'temuan:1', 'dropped'],
        ['a3', 'temuan:1', 'sync_scheduled'],
        ['a4', 'temuan:1'],
      ],
      ['a4'],
    ],
    [
      'keeps all patrols and their results in one lane',
      [
        ['mulai', 'inspeksi_rutin:1', 'pending', NOW + 1],
        ['hasil', 'inspeksi_rutin_hasil:2'],
        ['lain', 'inspeksi_gardu:2'],
      ],
      ['lain'],
    ],
    [
      'ends when it is full',
      [
        ['a', 'temuan:1'],
        ['b', 'temuan:2'],
        ['c', 'temuan:3'],
        ['d', 'temuan:4'],
      ],
      ['a', 'b', 'c'],
    ],
  ])('%s', (_name, rows, expected) => {
    // Handed over newest first, so the expected order comes from the function's own sorting.
    const acak = antrean(...rows).reverse();
    expect(selectEligibleBatch(acak, NOW, 3).map(({ id }) => id)).toEqual(expected);
  });

  test('takes rows of one moment by their ids', () => {
    // Ids are compared as text, which puts '10' before '2'.
    const rows = antrean(['2', 'temuan:1'], ['10', 'temuan:1']).map((row) => ({ ...row, created_at: 0 }));
    expect(selectEligibleBatch(rows, NOW, 3).map(({ id }) => id)).toEqual(['10', '2']);
  });
});

// The attempts count only while no next try is set: the fourth ends the row then, but with a time
// that has come it still gets its try.
test.each([
  [null, 3, 'jadwalkan'],
  [null, 4, 'failed_permanent'],
  [NOW, 4, 'pending'],
  [NOW + 1, 1, null],
])('a conflict with its next try at %p after %i of them: %p', (next_retry_at, conflict_attempts, expected) => {
  expect(putuskanKonflik({ next_retry_at, conflict_attempts }, NOW)).toBe(expected);
});

test('a failure takes the later changes of its record with it, in whatever lane and status', () => {
  const rows = antrean(
    ['a1', 'inspeksi_rutin:1'],
    ['gagal', 'inspeksi_rutin:1'],
    ['b1', 'inspeksi_rutin:2'],
    ['a2', 'temuan:1', 'failed_permanent'],
    ['a3', 'inspeksi_rutin:1', 'in_flight'],
  );
  // `a1` is older than the failed row and `b1` has another record id, so both stay. The match is
  // on the record id alone, which is why `a2` goes too despite its other type.
  expect(cascadeDropIds(rows, rows[1]!)).toEqual(['a2', 'a3']);
});
