import { denganPerubahanMenunggu } from './lapisan';

const edit = (keterangan: string, status: 'pending' | 'sync_scheduled', updated_at: number) => ({
  type: 'eksekusi_row.edit',
  status,
  updated_at,
  expected_from: null,
  version: null,
  optimistic_snapshot: JSON.stringify({ keterangan }),
});

test.each([
  ['one that waits', [edit('baru', 'pending', 5)], 'baru'],
  ['one that was accepted after the record was read', [edit('baru', 'sync_scheduled', 11)], 'baru'],
  ['none that the record holds', [edit('lama', 'sync_scheduled', 9)], 'di server'],
  [
    'none that came before one that the record holds, though the clock was put back between them',
    [edit('lama', 'sync_scheduled', 11), edit('baru', 'sync_scheduled', 4)],
    'di server',
  ],
  [
    'one that was refused, and waits again before one that the record holds',
    [edit('baru', 'pending', 11), edit('lama', 'sync_scheduled', 9)],
    'baru',
  ],
])('of the edits of a record, a screen lays over it %s', (_which, perubahan, keterangan) => {
  expect(denganPerubahanMenunggu({ keterangan: 'di server' }, perubahan, 10)).toEqual({ keterangan });
});
