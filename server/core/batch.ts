import * as v from 'valibot';

import { checkRole, checkShape } from './checks';
import { type Applied, type Change, type MutationType } from './mutation';
import { Refusal } from './reply';
import { route } from './router';

const text = v.pipe(v.string(), v.minLength(1));

const batchSchema = v.object({
  mutations: v.pipe(
    v.array(
      v.object({
        id: v.pipe(v.string(), v.uuid()),
        type: text,
        resourceType: text,
        resourceId: text,
        payload: v.unknown(),
        clientActionAt: v.number(),
        attempts: v.number(),
      }),
    ),
    v.maxLength(20),
  ),
});

/** Where the outbox delivers. One change that is refused doesn't hold up the others. */
export function batchRoute(types: readonly MutationType[]) {
  return route('POST /api/mutations/batch', { body: batchSchema }, ({ body, ...context }) => {
    const user = { ...context.user, pernahDi: context.state.pernahDi.get(context.user.id) };
    const results = body.mutations.map((change) => {
      try {
        return { id: change.id, ...deliver(types, change.type, { ...context, ...change, user }) };
      } catch (failure) {
        return { id: change.id, ...refused(failure, context.log) };
      }
    });
    return { results };
  });
}

function deliver(types: readonly MutationType[], name: string, change: Change<unknown> & { id: string }) {
  const { state, ledger, id, user, resourceType, resourceId, payload } = change;
  const earlier = state.appliedMutations.get(id);
  if (earlier) return { ...earlier, status: 'idempotent_replay' };

  const type = types.find((candidate) => candidate.type === name);
  if (!type) throw new Refusal(400, `Jenis perubahan tidak dikenal: ${name}`);
  checkRole(user, type.demands.roles);
  const checked = { ...change, payload: checkShape(type.demands.payload, payload) };
  const { childIds, warning }: Applied = type.apply(checked) ?? {};

  const result = { status: 'ok', child_id_map: childIds, warning };
  state.appliedMutations.set(id, result);
  ledger.applied.push({
    id,
    type: name,
    resourceType,
    resourceId,
    payload,
    at: change.now(),
    username: user.username,
  });
  return result;
}

function refused(failure: unknown, log: (line: string) => void) {
  if (!(failure instanceof Refusal)) log(`A change couldn't be applied: ${String(failure)}`);
  const refusal = failure instanceof Refusal ? failure : new Refusal(500, 'Kesalahan di server');
  return { status: refusal.category === 'conflict' ? 'conflict' : 'failed', error: refusal.body };
}
