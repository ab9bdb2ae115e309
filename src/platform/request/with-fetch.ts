import type { FetchFile, SendRequest } from './types';

export function withFetch(cache?: RequestCache): SendRequest {
  return async ({ address, method, headers, body, signal }) => {
    const answer = await fetch(address, { method, headers, body, signal, credentials: 'omit', cache });
    return { status: answer.status, text: await answer.text(), date: answer.headers.get('Date') };
  };
}

async function readBytes({ body }: Response, onProgress: () => void): Promise<Uint8Array> {
  const parts: Uint8Array[] = [];
  const reader = body?.getReader();
  for (let next = await reader?.read(); next?.value; next = await reader?.read()) {
    parts.push(next.value);
    onProgress();
  }
  const bytes = new Uint8Array(parts.reduce((size, { length }) => size + length, 0));
  let at = 0;
  for (const part of parts) {
    bytes.set(part, at);
    at += part.length;
  }
  return bytes;
}

export const fetchFile: FetchFile = async ({ address, headers, signal, onProgress }) => {
  const answer = await fetch(address, { headers, signal, credentials: 'omit' });
  const bytes = await readBytes(answer, onProgress);
  return { status: answer.status, mediaType: answer.headers.get('Content-Type'), bytes };
};
