import { randomUUID } from 'node:crypto';

import { type StandIn } from '../index';

const HEADERS = {
  'Content-Type': 'application/json',
  'X-App-Source': 'mobile',
  'X-App-Version': '1.0.0',
  'X-App-Platform': 'android',
  'X-App-OS-Version': '14',
  'X-Device-Id': randomUUID(),
  'X-Device-Model': 'uji',
  'X-Client-Timestamp': new Date().toISOString(),
};

/** Sends as the app does: `send('POST /api/temuan', body)`. A text is sent as it is. */
export function createClient({ url }: Pick<StandIn, 'url'>, token?: string, ask = fetch) {
  return async (signature: string, body?: unknown): Promise<{ status: number; body: unknown }> => {
    const [method, path] = signature.split(' ');
    const response = await ask(`${url}${path}`, {
      method,
      headers: { ...HEADERS, 'X-Request-Id': randomUUID(), ...(token && { Authorization: `Bearer ${token}` }) },
      body: typeof body === 'string' ? body : JSON.stringify(body),
    });
    return { status: response.status, body: await response.json() };
  };
}

export interface HasilMutasi {
  status: string;
  child_id_map?: Record<string, Record<string, string>>;
  error?: { error: string; category: string };
}

interface Perubahan {
  type: string;
  resourceId: string;
  payload: object;
  clientActionAt?: number;
}

/** Delivers one change as a phone's outbox does, and returns its answer. */
export async function deliver(send: ReturnType<typeof createClient>, change: Perubahan): Promise<HasilMutasi> {
  const [resourceType] = change.type.split('.');
  const mutations = [{ id: randomUUID(), resourceType, clientActionAt: Date.now(), attempts: 0, ...change }];
  const { body } = await send('POST /api/mutations/batch', { mutations });
  return (body as { results: HasilMutasi[] }).results[0]!;
}

/** The client of somebody who has just signed in. */
export async function signIn(server: StandIn, username: string, password = 'lapangan') {
  const { body } = await createClient(server)('POST /api/auth/sign-in/email', { email: username, password });
  return createClient(server, (body as { token: string }).token);
}
