import * as v from 'valibot';

import { type Feature } from '../../core/feature';
import { route } from '../../core/router';
import { records, type State } from '../../core/state';

interface PushToken {
  userId: string;
  deviceId: string;
  token: string;
  platform: string;
  appVersion: string;
}

declare module '../../core/state' {
  interface State {
    pushTokens: PushToken[];
  }
}

const text = v.pipe(v.string(), v.minLength(1));

export const push: Feature = [
  records('pushTokens', () => []),

  route(
    'POST /api/push/token',
    {
      body: v.object({ token: text, deviceId: text, platform: v.picklist(['android', 'ios']), appVersion: v.string() }),
    },
    ({ state, user, body }) => {
      forget(state, user.id, body.deviceId);
      state.pushTokens.push({ userId: user.id, ...body });
    },
  ),

  // Sent for a session that has been left already, so with the little that is known about it.
  route(
    'DELETE /api/push/token',
    { headers: ['x-app-source', 'x-device-id'], body: v.object({ token: v.optional(text), deviceId: text }) },
    ({ state, user, body }) => forget(state, user.id, body.deviceId),
  ),
];

/** Only this user's: by now somebody else may be signed in on the same phone. */
function forget(state: State, userId: string, deviceId: string) {
  const others = (known: PushToken) => known.userId !== userId || known.deviceId !== deviceId;
  state.pushTokens = state.pushTokens.filter(others);
}
