import { randomBytes } from 'node:crypto';

import * as v from 'valibot';

import { type Context } from '../../core/context';
import { type Feature } from '../../core/feature';
import { type Incoming, originOf } from '../../core/incoming';
import { Refusal, Reply, withWholePhotoAddresses } from '../../core/reply';
import { openRoute, route } from '../../core/router';
import { records } from '../../core/state';
import { syncLines } from '../../sync/stream';

declare module '../../core/state' {
  interface State {
    /** By token. The sync service's tokens are not sessions. */
    syncTokens: Map<string, { userId: string; expiresAt: number }>;
  }
}

const TOKEN_LIFETIME_MS = 15 * 60_000;

const streamRequest = v.object({
  /** For each bucket, the last operation that the phone already has. */
  buckets: v.array(v.object({ name: v.string(), after: v.pipe(v.string(), v.toNumber()) })),
});

/** The sync service. Its own client calls it, without the app's headers and with a token of its own. */
export const powersync: Feature = [
  records('syncTokens', () => new Map()),

  route('POST /api/powersync/token', {}, ({ state, now, user, incoming }) => {
    const token = randomBytes(32).toString('base64url');
    const expiresAt = now() + TOKEN_LIFETIME_MS;
    state.syncTokens.set(token, { userId: user.id, expiresAt });
    return {
      powersync_url: originOf(incoming),
      token,
      expires_at: Math.floor(expiresAt / 1000),
    };
  }),

  openRoute('POST /sync/stream', { headers: [], body: streamRequest }, ({ body, ...call }) => {
    const { userId, expiresAt } = checkToken(call);
    const subscriber = {
      user: () => activeUser(call, userId),
      after: new Map(body.buckets.map(({ name, after }) => [name, after])),
      tokenSecondsLeft: () => Math.floor((expiresAt - call.now()) / 1000),
    };
    return new Reply(200, { 'content-type': 'application/x-ndjson' }, async function* (closed) {
      for await (const line of syncLines(call.sync, subscriber, closed)) {
        yield withWholePhotoAddresses(line, call.incoming);
      }
    });
  }),

  // The sync client asks for this after a local write to the replica, although the app discards such writes.
  openRoute('GET /write-checkpoint2.json', { headers: [] }, (call) => {
    checkToken(call);
    return { data: { write_checkpoint: String(call.sync.confirmWrites()) } };
  }),
];

function checkToken(call: Context & { incoming: Incoming }) {
  const token = call.incoming.headers.authorization?.replace(/^Token /, '') ?? '';
  const known = call.state.syncTokens.get(token);
  if (!known || known.expiresAt <= call.now() || !activeUser(call, known.userId)) {
    throw new Refusal(401, 'Token sinkronisasi tidak dikenal atau sudah berakhir');
  }
  return known;
}

function activeUser({ state }: Context, id: string) {
  const user = state.accounts.get(id);
  return user?.isActive ? user : undefined;
}
