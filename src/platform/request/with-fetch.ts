import type { SendRequest } from './types';

export function withFetch(cache?: RequestCache): SendRequest {
  return async ({ address, method, headers, body, signal }) => {
    const answer = await fetch(address, { method, headers, body, signal, credentials: 'omit', cache });
    return { status: answer.status, text: await answer.text(), date: answer.headers.get('Date') };
  };
}
