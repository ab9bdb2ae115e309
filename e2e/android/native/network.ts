import { randomUUID } from 'node:crypto';
import { readFileSync } from 'node:fs';
import { request, type IncomingMessage } from 'node:http';
import { buffer } from 'node:stream/consumers';
import { fileURLToPath } from 'node:url';

import { SharedObject } from './expo-core';
import { constants, inBackground, listeners, nothing, type Device, type Fakes, type Native } from './fake';

/** The address that `scripts/android-test.mjs` builds the bundle for. */
export const SERVER = new URL('https://lapangan.test');

type HeaderList = [string, string][];

interface Outgoing {
  method: string;
  headers: HeaderList;
  body?: Uint8Array | string | null;
  signal: AbortSignal;
}

/** Sends a request for `SERVER` to the journey's stand-in. No other address can be reached. */
export function send({ engine, device }: Native, address: string, outgoing: Outgoing): Promise<IncomingMessage> {
  const { origin, pathname, search } = new URL(address);
  if (!device.hasSignal || origin !== SERVER.origin) return Promise.reject(new Error('Unable to resolve host'));
  const { method, body, signal } = outgoing;
  const headers = { ...Object.fromEntries(outgoing.headers), host: SERVER.host };
  return new Promise((resolve, reject) => {
    const sent = request(device.serverUrl + pathname + search, { method, headers, signal, agent: false }, resolve);
    sent.on('error', reject).end(body ?? undefined);
    engine.atExit(() => sent.destroy());
  });
}

/** The stand-in doesn't know that it is reached by https, and names itself with "http" in its answers. */
async function bodyOf(answer: IncomingMessage): Promise<Buffer> {
  const bytes = await buffer(answer);
  if (!answer.headers['content-type']?.includes('json')) return bytes;
  return Buffer.from(bytes.toString().replaceAll(`http://${SERVER.host}`, SERVER.origin));
}

interface RequestBody {
  string?: string;
  formData?: { string?: string; uri?: string; headers: HeaderList }[];
}

function encode({ string, formData }: RequestBody, headers: HeaderList): Pick<Outgoing, 'headers' | 'body'> {
  if (!formData) return { headers, body: string };
  const boundary = randomUUID();
  const parts = formData.flatMap((part) => [
    Buffer.from(`--${boundary}\r\n${part.headers.map((header) => `${header.join(': ')}\r\n`).join('')}\r\n`),
    part.uri ? readFileSync(fileURLToPath(part.uri)) : Buffer.from(part.string ?? ''),
    Buffer.from('\r\n'),
  ]);
  return {
    headers: [...headers, ['content-type', `multipart/form-data; boundary=${boundary}`]],
    body: Buffer.concat([...parts, Buffer.from(`--${boundary}--\r\n`)]),
  };
}

export const networkState = ({ hasSignal }: Device) => ({
  type: hasSignal ? 'cellular' : 'none',
  isConnected: hasSignal,
  isInternetReachable: hasSignal,
  details: {},
});

type RequestArguments = [string, string, number, HeaderList, RequestBody, 'text' | 'blob' | 'base64', boolean, number];

/** What `XMLHttpRequest` and React Native's `fetch` stand on, and the state of the network. */
export function networkModules(native: Native): Fakes {
  const blobs = new Map<string, Buffer>();
  const running = new Map<number, AbortController>();

  function asBlob(bytes: Buffer) {
    const blobId = randomUUID();
    blobs.set(blobId, bytes);
    return { blobId, offset: 0, size: bytes.length };
  }

  async function exchange(...[method, address, id, headers, data, type, , timeoutMs]: RequestArguments) {
    const call = new AbortController();
    running.set(id, call);
    const limit = timeoutMs > 0 ? setTimeout(() => call.abort(), timeoutMs) : undefined;
    let failure: string | null = null;
    try {
      const answer = await send(native, address, { method, ...encode(data, headers), signal: call.signal });
      native.emit('didReceiveNetworkResponse', [id, answer.statusCode, answer.headers, address]);
      const bytes = await bodyOf(answer);
      native.emit('didReceiveNetworkData', [
        id,
        type === 'blob' ? asBlob(bytes) : bytes.toString(type === 'base64' ? type : 'utf8'),
      ]);
    } catch (reason) {
      failure = String(reason);
    }
    clearTimeout(limit);
    running.delete(id);
    native.emit('didCompleteNetworkResponse', [id, failure]);
  }

  const read = ({ blobId }: { blobId: string }) => blobs.get(blobId)!;
  return {
    Networking: {
      sendRequest: (...args: RequestArguments) => void exchange(...args),
      abortRequest: (id: number) => running.get(id)?.abort(),
    },
    BlobModule: {
      ...constants({ BLOB_URI_SCHEME: 'content', BLOB_URI_HOST: null }),
      addNetworkingHandler: nothing,
      createFromParts: nothing,
    },
    FileReaderModule: {
      readAsText: inBackground((blob: { blobId: string }) => read(blob).toString()),
      readAsDataURL: inBackground((blob: { blobId: string }) => `data:;base64,${read(blob).toString('base64')}`),
    },
    RNCNetInfo: { ...listeners, configure: nothing, getCurrentState: inBackground(() => networkState(native.device)) },
  };
}

/** Expo's own `fetch`, through which the replica reads its stream. */
export function expoFetch(native: Native): object {
  const { engine } = native;

  class NativeResponse extends SharedObject {
    answer!: IncomingMessage;
    statusText = '';

    get status() {
      return this.answer.statusCode;
    }
    get _rawHeaders() {
      return engine.adopt(Object.entries(this.answer.headers));
    }
    text() {
      return engine.adopt(bodyOf(this.answer).then(String));
    }
    startStreaming() {
      const tell = (event: string, ...args: unknown[]) => engine.callLater(this.emit.bind(this, event), ...args);
      this.answer.on('data', (bytes) => tell('didReceiveResponseData', bytes));
      this.answer.on('end', () => tell('didComplete'));
      this.answer.on('error', ({ message }) => tell('didFailWithError', message));
      return engine.adopt(Promise.resolve(null));
    }
    cancelStreaming() {
      this.answer.destroy();
    }
  }

  class NativeRequest extends SharedObject {
    readonly #call = new AbortController();

    constructor(readonly response: NativeResponse) {
      super();
    }
    start(address: string, { method, headers }: Outgoing, body: Uint8Array | null) {
      const sending = send(native, address, { method, headers, body, signal: this.#call.signal });
      return engine.adopt(sending.then((answer) => void (this.response.answer = answer)));
    }
    cancel() {
      this.#call.abort();
    }
  }

  return { NativeRequest, NativeResponse };
}
