import { getDb, initDatabase } from '@/shared/db/sqlite';
import { queueMutation } from '@/testing/outbox-rows';

import {
  CAN_BECOME_DRAFT,
  CREATES_RECORD,
  createsRecord,
  GIVEN_UP,
  IS_STATUS_MOVE,
  isRefusedOutright,
  isStatusMove,
  MAY_BE_APPLIED,
  mayBeApplied,
  NOT_YET_REPLICATED,
  type MutationQueueRow,
} from './row';

const TYPES = ['temuan.create', 'temuan.edit', 'temuan.workflow_transition', 'gangguan.catat', 'inspeksi_rutin.hasil'];

beforeEach(initDatabase);

test.each<[string, string, (row: MutationQueueRow) => boolean]>([
  ['creates its record', CREATES_RECORD, ({ type }) => createsRecord(type)],
  ['moves its status', IS_STATUS_MOVE, ({ type }) => isStatusMove(type)],
  ['may be applied', MAY_BE_APPLIED, mayBeApplied],
  ['was plainly refused', CAN_BECOME_DRAFT, isRefusedOutright],
])('the database and the app agree on whether a change %s', async (_, condition, rule) => {
  for (const type of TYPES) {
    for (const status of [...NOT_YET_REPLICATED, ...GIVEN_UP]) {
      for (const error_category of [null, 'transient', 'conflict', 'validation']) {
        await queueMutation('u1', { type, status, error_category, draft: '{}' });
      }
    }
  }
  const rows = await getDb().all<MutationQueueRow>('SELECT * FROM mutation_queue');
  const found = await getDb().all<{ id: string }>(`SELECT id FROM mutation_queue WHERE ${condition}`);
  expect(found.map(({ id }) => id).sort()).toEqual(
    rows
      .filter(rule)
      .map(({ id }) => id)
      .sort(),
  );
  await getDb().run('DELETE FROM mutation_queue');
});
