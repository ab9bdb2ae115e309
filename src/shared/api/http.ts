import { sendRequest } from '@/platform/request';
import { dalamBatas } from '@/shared/util/batas-waktu';
import { SECOND_MS } from '@/shared/util/durasi';
import { isPlainObject, type PlainObject } from '@/shared/util/json';

import { askInTurn, LARGE_LIST } from './large-lists';
import { parseJsonText } from './parse-json';

export interface HttpAnswer {
  status: number;
  /** Parsed JSON; null without a body, undefined for one that isn't JSON. */
  data: unknown;
  /** The body is a web page, such as that of a gateway on the way. */
  isPage?: boolean;
  /** There was no body, where the JSON text `null` would be an answer. */
  isEmpty?: boolean;
}

export interface RequestOptions {
  /** Covers the body of the answer too. */
  timeoutMs?: number;
  headers?: Record<string, string>;
  /** Query parameters; those without a value are left out. */
  params?: Record<string, string | number | boolean | null | undefined>;
  signal?: AbortSignal;
  /**
   * The server answers this with an object. An empty answer then comes from a proxy on the way, and counts as none. So does a mere
   * message, as during maintenance.
   */
  expectsObject?: boolean;
  /**
   * Tells from the record whether this write was done. It is asked after an empty answer, which may be the server's own or that
   * of a proxy on the way, after a mere message, and when the answer was lost. Without its yes the write counts as unanswered.
   */
  isDone?: (answer: unknown) => Promise<boolean>;
}

export type WriteOptions = Pick<RequestOptions, 'isDone'>;

export interface HttpClientSettings {
  /** Without a trailing "/". Read at each request. */
  baseUrl: () => string;
  timeoutMs: number;
  headers: Record<string, string>;
  /** Headers to set over all others. When it fails, nothing is sent and the caller gets that failure. */
  beforeRequest?: (url: string) => Promise<Record<string, string>>;
  /** Is told the `Date` of each answer that only the server can have given, whatever its status. */
  onServerDate?: (date: string, url: string) => void;
  /** Runs before the caller gets the failure, and can't change it. */
  onFailure?: (failure: HttpError) => Promise<void>;
}

/** What people are told when something other than the expected answer came. */
export const UNKNOWN_ANSWER = 'Server tidak memberi jawaban yang dikenali.';

/** What people are told when no answer came. Mostly the signal is too weak. */
export const NO_ANSWER = {
  tooLate: 'Server terlalu lama menjawab. Coba lagi.',
  unreachable: 'Tidak bisa terhubung ke server. Cek koneksi Anda.',
};

/** An answer that has to be an object. Anything else fails the read, so that it can't pass for a record without content. */
export function objectAnswer(data: unknown): PlainObject {
  if (!isPlainObject(data)) throw new Error(UNKNOWN_ANSWER);
  return data;
}

/** Whether an answer holds only a text, which may say that the server is under maintenance, or that all is done. */
export const isMereMessage = (data: unknown): boolean => isPlainObject(data) && Object.keys(data).join() === 'message';

/** Whether an answer to a write says nothing of it. Only the record tells then whether it was done. */
export const isWithoutContent = (data: unknown): boolean => !isPlainObject(data) || isMereMessage(data);

interface SentRequest {
  method: string;
  path: string;
  headers: Headers;
}

/**
 * A status outside 200 to 299, or no answer of the server at all; then `status` is undefined. Headers and body hold tokens
 * and personal data: as accessors they stay out of whatever prints or serialises the error.
 */
export class HttpError extends Error {
  override readonly name = 'HttpError';
  readonly method: string;
  /** As the caller gave it. */
  readonly path: string;
  readonly status: number | undefined;
  /** A gateway on the way has answered with a web page: the server has said nothing. */
  readonly isPage: boolean;
  readonly #headers: Headers;
  readonly #body: unknown;

  constructor(message: string, request: SentRequest, answer?: HttpAnswer) {
    super(message);
    this.method = request.method;
    this.path = request.path;
    this.status = answer?.status;
    this.isPage = answer?.isPage ?? false;
    this.#headers = request.headers;
    this.#body = answer?.data;
  }

  /** The headers of the request. */
  get headers(): Headers {
    return this.#headers;
  }

  /** The body of the answer. */
  get body(): unknown {
    return this.#body;
  }
}

/** The status of the server's own refusal. One without a JSON body comes from a gateway on the way. */
export function serversStatus(failure: unknown): number | undefined {
  return failure instanceof HttpError && isPlainObject(failure.body) ? failure.status : undefined;
}

/** Whether the server itself answered with one of these statuses. For what is gone (410), 404 stands too. */
export function isServersVerdict(failure: unknown, ...statuses: readonly number[]): boolean {
  const status = serversStatus(failure);
  return status !== undefined && statuses.includes(status === 410 ? 404 : status);
}

/**
 * Whether a web page has refused the request, such as that of a public Wi-Fi. It says nothing about the user's rights, session or
 * password.
 */
export const isRefusedByPage = (failure: unknown): boolean =>
  failure instanceof HttpError && failure.isPage && (failure.status ?? 500) < 500;

function fullAddress(baseUrl: string, path: string, params: RequestOptions['params'] = {}): string {
  // The "/" between them also keeps a path such as "@host" from naming another server.
  const address = /^https?:\/\//i.test(path) ? path : `${baseUrl}/${path.replace(/^\/+/, '')}`;
  const query = new URLSearchParams();
  for (const [name, value] of Object.entries(params)) {
    if (value !== null && value !== undefined) query.set(name, String(value));
  }
  if (query.size === 0) return address;
  return `${address}${address.includes('?') ? '&' : '?'}${query.toString()}`;
}

/**
 * Whether the server has answered. It may also have been somebody on the way, such as a public Wi-Fi with its login page: then
 * the server may know of nothing.
 */
function isFromServer({ data }: HttpAnswer, { expectsObject, isDone }: RequestOptions): boolean {
  if (data === undefined) return false;
  return !isWithoutContent(data) || !(expectsObject || isDone);
}

/** So long a write whose answer was lost may be looked for. Its user has been waiting for that answer already. */
const LOOK_MS = 10 * SECOND_MS;

/** Whether a write that has failed was done all the same, by what its record says. The server's own refusal needs no such look. */
async function wasDone(failure: unknown, told: unknown, { isDone, signal }: RequestOptions): Promise<boolean> {
  if (!isDone || signal?.aborted || (serversStatus(failure) ?? 500) < 500) return false;
  return (
    (await dalamBatas(
      isDone(told).catch(() => false),
      LOOK_MS,
    )) ?? false
  );
}

async function parseBody(text: string): Promise<Omit<HttpAnswer, 'status'>> {
  // A list may be 20 MB long, and `trim` would copy it.
  if (!/\S/.test(text)) return { data: null, isEmpty: true };
  const data = await parseJsonText(text).catch(() => undefined);
  return data === undefined ? { data, isPage: /^\s*</.test(text) } : { data };
}

interface Exchange {
  address: string;
  request: SentRequest;
  body: string | FormData | undefined;
  timeoutMs: number;
  cancel: AbortSignal | undefined;
}

async function exchange(
  { address, request, body, timeoutMs, cancel }: Exchange,
  onServerDate: HttpClientSettings['onServerDate'],
): Promise<HttpAnswer> {
  const timeout = new AbortController();
  const timer = setTimeout(() => timeout.abort(), timeoutMs);
  const signal = cancel ? AbortSignal.any([cancel, timeout.signal]) : timeout.signal;
  const { method, headers } = request;
  const startedAt = performance.now();
  try {
    const { status, text, date } = await sendRequest({ address, method, headers, body, signal, timeoutMs });
    const answer = { status, ...(await parseBody(text)) };
    // The clock of a public Wi-Fi with its login page, or of a gateway, says nothing.
    if (date && !isWithoutContent(answer.data)) onServerDate?.(date, address);
    return answer;
  } catch {
    // The failure is thrown below with our own text, because the platform's may quote headers.
  } finally {
    clearTimeout(timer);
  }
  if (cancel?.aborted) throw new HttpError('Permintaan dibatalkan.', request);
  // In the background our timer is held, and the phone has ended the request.
  const tooLate = timeout.signal.aborted || performance.now() - startedAt >= timeoutMs;
  if (tooLate) throw new HttpError(NO_ANSWER.tooLate, request);
  throw new HttpError(NO_ANSWER.unreachable, request);
}

/**
 * A body as JSON, without U+0000. A text that was pasted from a PDF may hold that character where nobody sees it, and a server with
 * PostgreSQL fails at each record that has it.
 */
function jsonText(body: unknown): string {
  const text = JSON.stringify(body);
  if (!text.includes(String.raw`\u0000`)) return text;
  // Each escape counts as a whole: a backslash before "u0000" that somebody has typed is one of its own.
  return text.replace(/\\(?:u0000|.)/g, (escape) => (escape === String.raw`\u0000` ? '' : escape));
}

export function createHttpClient(settings: HttpClientSettings) {
  async function send(method: string, path: string, body: unknown, options: RequestOptions = {}): Promise<HttpAnswer> {
    const address = fullAddress(settings.baseUrl(), path, options.params);
    const headers = new Headers(settings.headers);
    for (const more of [options.headers, await settings.beforeRequest?.(address)]) {
      for (const [name, value] of Object.entries(more ?? {})) headers.set(name, value);
    }
    const isForm = body instanceof FormData;
    // The platform writes the form's type itself, with the boundary between its parts.
    if (isForm) headers.delete('Content-Type');

    const request = { method, path, headers };
    const { timeoutMs = settings.timeoutMs, signal: cancel } = options;
    const content = isForm || body === undefined ? body : jsonText(body);
    const ask = (limitMs = timeoutMs) =>
      exchange({ address, request, body: content, timeoutMs: limitMs, cancel }, settings.onServerDate);
    let told: unknown;
    try {
      // The headers are there already, so that a list which has waited isn't asked for as the next user.
      const isLarge = Number(options.params?.limit) >= LARGE_LIST;
      const answer = await (isLarge ? askInTurn(path, ask) : ask());
      if (answer.status < 200 || answer.status > 299) {
        throw new HttpError(`Server merespons dengan status ${answer.status}`, request, answer);
      }
      if (isFromServer(answer, options)) return answer;
      told = answer.data;
      throw new HttpError(UNKNOWN_ANSWER, request);
    } catch (failure) {
      if (await wasDone(failure, told, options)) return { status: 204, data: null, isEmpty: true };
      await settings.onFailure?.(failure as HttpError).catch(() => {});
      throw failure;
    }
  }

  return {
    get: (path: string, options?: RequestOptions) => send('GET', path, undefined, options),
    post: (path: string, body?: unknown, options?: RequestOptions) => send('POST', path, body, options),
    patch: (path: string, body?: unknown, options?: RequestOptions) => send('PATCH', path, body, options),
    put: (path: string, body?: unknown, options?: RequestOptions) => send('PUT', path, body, options),
    delete: (path: string, body?: unknown, options?: RequestOptions) => send('DELETE', path, body, options),
  };
}
