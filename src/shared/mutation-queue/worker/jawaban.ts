import * as v from 'valibot';

import { UNKNOWN_ANSWER } from '@/shared/api/http';
import { log } from '@/shared/monitoring/log';
import { isPlainObject } from '@/shared/util/json';

import { CONFLICT_GIVEN_UP, JENJANG_KONFLIK_MS } from '../jenjang';
import { kunciUrutan, PATROL_TYPES } from '../lanes';
import { cascadeOfConflict, type DeliveryResult } from '../queue/hasil';
import { ACCEPTED, createsRecord, GIVEN_UP, UNSETTLED, type MutationQueueRow } from '../row';

/** A member of another type than expected counts as absent. */
const lenient = <Schema extends v.GenericSchema>(schema: Schema) => v.fallback(v.optional(schema), undefined);
const text = lenient(v.string());

const resultSchema = v.pipe(
  v.object({
    id: v.string(),
    status: text,
    error: lenient(
      v.object({
        error: text,
        message: text,
        category: text,
        permanent: lenient(v.boolean()),
        retryAfterMs: lenient(v.number()),
        hint: text,
      }),
    ),
    warning: v.optional(v.unknown()),
    /** Under names of the server's own: maps from the phone's temporary ids of child records to the server's. */
    child_id_map: lenient(v.record(v.string(), lenient(v.record(v.string(), text)))),
  }),
  // Without either, the server has neither accepted nor refused the change.
  v.check(({ status, error }) => status !== undefined || error !== undefined),
);

/** The server's answer to one change. */
export type MutationBatchResult = v.InferOutput<typeof resultSchema>;

export interface Verdict extends DeliveryResult {
  /** From the phone's temporary ids of child records to the server's. */
  childIds?: Record<string, string>;
}

export function normalizeStatus(status = ''): 'accepted' | 'conflict' | 'failed' {
  if (['ok', 'success', 'idempotent_replay'].includes(status)) return 'accepted';
  return status === 'conflict' ? 'conflict' : 'failed';
}

/** Reads the results in the body of an answer by their ids, and says whether all of it could be read. */
function readResults(body: unknown) {
  const entries = (isPlainObject(body) ? body.results : undefined) ?? [];
  const parsed = (Array.isArray(entries) ? entries : [null]).map((entry) => v.safeParse(resultSchema, entry));
  return {
    results: new Map(parsed.flatMap((one) => (one.success ? [[one.output.id, one.output] as const] : []))),
    readable: parsed.every(({ success }) => success),
  };
}

/**
 * Decides what becomes of the rows of a batch that the server has answered. A change that was refused while an earlier one
 * of its lane was put off may only have come too early, so it goes again after that one.
 */
export function judgeBatch(rows: readonly MutationQueueRow[], body: unknown): Verdict[] {
  const { results, readable } = readResults(body);
  const unanswered = { category: 'transient', message: readable ? 'no result in batch response' : UNKNOWN_ANSWER };
  const heldLanes = new Set<string>();
  return rows.map((row): Verdict => {
    const result = results.get(row.id);
    const verdict: Verdict = result ? judge(row, result) : { row, status: 'pending', error: unanswered };
    const lane = kunciUrutan(row);
    if (heldLanes.has(lane) && GIVEN_UP.includes(verdict.status)) return { row, status: 'pending' };
    if (UNSETTLED.includes(verdict.status)) heldLanes.add(lane);
    return verdict;
  });
}

function judge(row: MutationQueueRow, result: MutationBatchResult): Verdict {
  const status = normalizeStatus(result.status);
  switch (status) {
    case 'accepted':
      return accepted(row, result);
    case 'conflict':
      return inConflict(row, result);
    case 'failed':
      return failed(row, result);
    default:
      return status satisfies never;
  }
}

function accepted(row: MutationQueueRow, { status, warning, child_id_map = {} }: MutationBatchResult): Verdict {
  const { id, type } = row;
  if (warning) log.warn('mutation ok dengan peringatan server', { id, type, resourceId: row.resource_id, warning });
  log.debug('mutation ok', { id, type, replay: status === 'idempotent_replay' });
  const childIds: Record<string, string> = {};
  for (const [temporaryId, serverId] of Object.values(child_id_map).flatMap((map) => Object.entries(map ?? {}))) {
    if (serverId) childIds[temporaryId] = serverId;
  }
  return { row, status: ACCEPTED, childIds };
}

const messageOf = ({ error }: MutationBatchResult, fallback: string) => error?.error ?? error?.message ?? fallback;

function inConflict(row: MutationQueueRow, result: MutationBatchResult): Verdict {
  const message = messageOf(result, 'conflict');
  const error = { category: 'conflict', message, retryAfterMs: result.error?.retryAfterMs };
  if (row.conflict_attempts < JENJANG_KONFLIK_MS.length) return { row, status: 'conflict', error };
  return {
    row,
    status: 'failed_permanent',
    error: { ...error, message: CONFLICT_GIVEN_UP + message },
    cascade: cascadeOfConflict(row.type),
  };
}

function failed(row: MutationQueueRow, result: MutationBatchResult): Verdict {
  const { hint, retryAfterMs, category = 'validation', permanent = category !== 'transient' } = result.error ?? {};
  const message = [messageOf(result, 'failed'), hint].filter(Boolean).join(' — ');
  const error = { category, message, retryAfterMs };
  if (!permanent) return { row, status: 'pending', error };
  // A patrol can be finished without its refused correction. Otherwise it would run on, and the next start be refused too.
  const cascade = PATROL_TYPES.includes(row.resource_type) && !createsRecord(row.type) ? undefined : 'all';
  return { row, status: category === 'deleted_record' ? 'dropped' : 'failed_permanent', error, cascade };
}
