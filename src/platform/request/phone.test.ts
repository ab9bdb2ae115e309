import type * as Phone from './index';

const { fetchFile } = jest.requireActual<typeof Phone>('./index.ts');

/** The phone's request, as far as it is used here. */
class FakeRequest {
  static last: FakeRequest;
  readonly headers: Record<string, string> = {};
  readonly status = 200;
  readonly response = Uint8Array.of(1, 2).buffer;
  sent: string | null = null;
  isAborted = false;
  onprogress = () => {};
  onload = () => {};

  constructor() {
    FakeRequest.last = this;
  }
  open(...call: string[]) {
    this.sent = call.join(' ');
  }
  setRequestHeader(name: string, value: string) {
    this.headers[name] = value;
  }
  getResponseHeader = (name: string) => (name === 'Content-Type' ? 'image/png' : null);
  send() {}
  abort() {
    this.isAborted = true;
  }
}

test('a file comes as bytes, tells its progress, and can be given up', async () => {
  Object.assign(globalThis, { XMLHttpRequest: FakeRequest });
  const [onProgress, call] = [jest.fn(), new AbortController()];
  const request = {
    address: 'https://foto.test/1',
    headers: { Authorization: 'Bearer t' },
    signal: call.signal,
    onProgress,
  };
  const file = fetchFile(request);
  const { last } = FakeRequest;
  expect([last.sent, last.headers]).toEqual(['GET https://foto.test/1', request.headers]);
  last.onprogress();
  expect(onProgress).toHaveBeenCalledTimes(1);
  last.onload();
  expect(await file).toEqual({ status: 200, mediaType: 'image/png', bytes: Uint8Array.of(1, 2) });

  const other = fetchFile(request);
  call.abort();
  await expect(other).rejects.toThrow('No whole answer came.');
  expect(FakeRequest.last.isAborted).toBe(true);
});
