/*
 * Checks the rules by which queued changes leave in order: which rows make up the next batch, what
 * becomes of a conflict, and which changes fall with a failed one. antrean turns short tuples into
 * full rows whose created_at is their position in the list, so the order of the arguments is the
 * order of the queue. The functions under test only compute from the rows and the time they are
 * given, so no database or fake clock is needed.
 */
import { cascadeDropIds, putuskanKonflik, selectEligibleBatch, type LaneRow } from './lanes';
import type { MutationStatus } from './row';

const NOW = 1000;

type Singkat = [id: string, record: string, status?: MutationStatus, next_retry_at?: number];

/** Queued one after another. A record is written "type:id", or "type.action:id" when the action isn't an edit. */
const antrean = (...rows: Singkat[]) =>
  rows.map(([id, record, status = 'pending', next_retry_at], created_at): LaneRow => {
    // "temuan.create:1" gives type temuan.create and record 1, while "temuan:1" has no action and
    // becomes an edit.
    const [name = '', resource_id = ''] = record.split(':');
    const [resource_type = '', action = 'edit'] = name.split('.');
    // Only the type loses "_hasil". The resource type keeps it, because the lane of a patrol
    // result is found by that name.
    const type = `${resource_type.replace('_hasil', '')}.${action}`;
    const untried = { put_off: 0, batch_limit: null } as const;
    return {
      id,
      type,
      resource_type,
      resource_id,
      status,
      next_retry_at: next_retry_at ?? null,
      created_at,
      ...untried,
    };
  });

describe('the next batch', () => {
  // Each case lists the queued rows and then the ids that go. A row left out holds its whole lane:
  // "mulai lagi" waits behind "selesai" although it is another record. The lane of patrols has a
  // key of its own in place of the record id, so inspeksi_gardu:2 goes even while the patrol
  // result with id 2 waits.
  test.each<[string, Singkat[], string[]]>([
    [
      'takes a create together with one further change of its record',
      [
        ['buat', 'temuan.create:1'],
        ['ubah', 'temuan:1'],
        ['kirim', 'temuan.workflow_transition:1'],
      ],
      ['buat', 'ubah'],
    ],
    [
      'takes only the first of two changes of a record that exists',
      [
        ['ubah', 'temuan:1'],
        ['kirim', 'temuan.workflow_transition:1'],
        ['lain', 'temuan:2'],
      ],
      ['ubah', 'lain'],
    ],
    [
      'takes the start of a patrol with its results, and keeps its end and all after it for the next',
      [
        ['mulai', 'inspeksi_rutin.mulai:1'],
        ['hasil', 'inspeksi_rutin_hasil.hasil:2'],
        ['selesai', 'inspeksi_rutin.selesai:1'],
        ['mulai lagi', 'inspeksi_rutin.mulai:3'],
      ],
      ['mulai', 'hasil'],
    ],
    [
      'keeps the end of a patrol apart from its results',
      [
        ['hasil', 'inspeksi_rutin_hasil.hasil:2'],
        ['hasil lain', 'inspeksi_rutin_hasil.hasil:3'],
        ['selesai', 'inspeksi_rutin.selesai:1'],
      ],
      ['hasil', 'hasil lain'],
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
    // Handed over backwards, the rows come out right only if the function sorts them itself. The
    // limit of 3 is what keeps "d" out of the full batch.
    const acak = antrean(...rows).reverse();
    expect(selectEligibleBatch(acak, NOW, 3).map(({ id }) => id)).toEqual(expected);
  });

  // The columns are set on "buat", the second row. With a limit of 2 it still fits beside "a", but
  // then nothing more may join. With a limit of 1 it can't join "a" at all, and since it isn't in
  // the batch, its limit doesn't keep "b" out.
  test.each<[string, Partial<LaneRow>, string[]]>([
    ['was put off goes without the later rows of its lane', { put_off: 1 }, ['a', 'buat', 'b']],
    ['may only go in twos ends the batch', { batch_limit: 2 }, ['a', 'buat']],
    ['has to go alone is left out, with the later rows of its lane', { batch_limit: 1 }, ['a', 'b']],
  ])('a row that %s', (_name, columns, expected) => {
    const rows = antrean(['a', 'temuan:1'], ['buat', 'temuan.create:2'], ['ubah', 'temuan:2'], ['b', 'temuan:3']);
    Object.assign(rows[1]!, columns);
    expect(selectEligibleBatch(rows, NOW, 3).map(({ id }) => id)).toEqual(expected);
  });

  test('takes rows of one moment by their ids', () => {
    // Ids are compared as text, so "10" comes before "2".
    const rows = antrean(['2', 'temuan:1'], ['10', 'temuan:2']).map((row) => ({ ...row, created_at: 0 }));
    expect(selectEligibleBatch(rows, NOW, 3).map(({ id }) => id)).toEqual(['10', '2']);
  });
});

// A retry time, once set, decides alone: at exactly NOW the row goes again even after four
// conflicts. Without one the count decides, and four is the length of the conflict ladder.
test.each([
  [null, 3, 'jadwalkan'],
  [null, 4, 'failed_permanent'],
  [NOW, 4, 'pending'],
  [NOW + 1, 1, null],
])('a conflict with its next try at %p after %i of them: %p', (next_retry_at, conflict_attempts, expected) => {
  expect(putuskanKonflik({ next_retry_at, conflict_attempts }, NOW)).toBe(expected);
});

test('a failure takes the later changes of its record with it, in whatever lane and status', () => {
  // Record 1 appears here in two lanes, as a patrol and as a temuan. "a1" stays because it came
  // before the failure, and "b1" because it is another record.
  const rows = antrean(
    ['a1', 'inspeksi_rutin:1'],
    ['gagal', 'inspeksi_rutin:1'],
    ['b1', 'inspeksi_rutin:2'],
    ['a2', 'temuan:1', 'failed_permanent'],
    ['a3', 'inspeksi_rutin:1', 'in_flight'],
  );
  expect(cascadeDropIds(rows, rows[1]!)).toEqual(['a2', 'a3']);
});
