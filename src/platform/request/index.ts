import type { SendRequest } from './types';

/**
 * React Native's `fetch` hands over each answer through a timer, and Android holds timers while the screen is off. The
 * events of `XMLHttpRequest` need none, and its time limit is kept by the phone.
 */
export const sendRequest: SendRequest = ({ address, method, headers, body, signal, timeoutMs }) =>
  new Promise((resolve, reject) => {
    const fail = () => reject(new Error('No whole answer came.'));
    if (signal.aborted) return fail();

    const request = new XMLHttpRequest();
    const abort = () => {
      request.abort();
      fail();
    };
    request.open(method, address);
    request.withCredentials = false;
    request.timeout = timeoutMs;
    headers.forEach((value, name) => request.setRequestHeader(name, value));
    // The phone keeps answers by their address alone, and would hand them to the next user after a sign-out.
    request.setRequestHeader('Cache-Control', 'no-store');
    request.onload = () =>
      resolve({ status: request.status, text: request.responseText, date: request.getResponseHeader('Date') });
    request.onerror = fail;
    request.ontimeout = fail;
    request.onloadend = () => signal.removeEventListener('abort', abort);
    signal.addEventListener('abort', abort);
    request.send(body);
  });
