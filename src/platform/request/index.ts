import type { FetchFile, SendRequest } from './types';

/** Resolves when the whole answer has come. */
function complete(request: XMLHttpRequest, signal: AbortSignal, body?: string | FormData): Promise<void> {
  return new Promise((resolve, reject) => {
    const fail = () => reject(new Error('No whole answer came.'));
    if (signal.aborted) return fail();

    const abort = () => {
      request.abort();
      fail();
    };
    request.withCredentials = false;
    request.onload = () => resolve();
    request.onerror = fail;
    request.ontimeout = fail;
    request.onloadend = () => signal.removeEventListener('abort', abort);
    signal.addEventListener('abort', abort);
    request.send(body);
  });
}

/**
 * React Native's `fetch` hands over each answer through a timer, and Android holds timers while the screen is off. The
 * events of `XMLHttpRequest` need none, and its time limit is kept by the phone.
 */
export const sendRequest: SendRequest = async ({ address, method, headers, body, signal, timeoutMs }) => {
  const request = new XMLHttpRequest();
  request.open(method, address);
  request.timeout = timeoutMs;
  headers.forEach((value, name) => request.setRequestHeader(name, value));
  // A cache on the way knows answers by their address alone, and would hand them to the next user after a sign-out.
  request.setRequestHeader('Cache-Control', 'no-store');
  await complete(request, signal, body);
  return { status: request.status, text: request.responseText, date: request.getResponseHeader('Date') };
};

/** React Native's `fetch` tells nothing before the whole answer has come. */
export const fetchFile: FetchFile = async ({ address, headers = {}, signal, onProgress }) => {
  const request = new XMLHttpRequest();
  request.open('GET', address);
  request.responseType = 'arraybuffer';
  for (const [name, value] of Object.entries(headers)) request.setRequestHeader(name, value);
  request.onprogress = onProgress;
  await complete(request, signal);
  const bytes = new Uint8Array(request.response as ArrayBuffer);
  return { status: request.status, mediaType: request.getResponseHeader('Content-Type'), bytes };
};
