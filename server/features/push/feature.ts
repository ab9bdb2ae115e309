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

  // The app sends this after it has signed out, from a separate client with only these headers.
  route(
    'DELETE /api/push/token',
    { headers: ['x-app-source', 'x-device-id'], body: v.object({ token: v.optional(text), deviceId: text }) },
    ({ state, user, body }) => forget(state, user.id, body.deviceId),
  ),
];

/** Removes only this user's token, because somebody else may be signed in on the same phone by now. */
function forget(state: State, userId: string, deviceId: string) {
  const others = (known: PushToken) => known.userId !== userId || known.deviceId !== deviceId;
  state.pushTokens = state.pushTokens.filter(others);
}
