import { type Incoming, originOf } from './incoming';

/** An answer that goes on for as long as the other side listens. */
export type Lines = (closed: AbortSignal) => AsyncIterable<string>;

/** What goes back over the wire. Handlers mostly return plain values instead, which are sent as JSON. */
export class Reply {
  constructor(
    readonly status: number,
    readonly headers: Record<string, string>,
    readonly body: string | Buffer | Lines,
  ) {}
}

export function json(status: number, value: unknown): Reply {
  return new Reply(status, { 'content-type': 'application/json; charset=utf-8' }, JSON.stringify(value));
}

export type Category =
  | 'validation'
  | 'rbac'
  | 'business_rule'
  | 'conflict'
  | 'schema_drift'
  | 'deleted_record'
  | 'transient';

const CATEGORY_OF_STATUS: Record<number, Category> = {
  401: 'rbac',
  403: 'rbac',
  404: 'deleted_record',
  409: 'conflict',
  412: 'schema_drift',
  429: 'transient',
  500: 'transient',
  503: 'transient',
};

interface Details {
  category?: Category;
  retryAfterMs?: number;
}

/** Throw it anywhere in a handler or a mutation: the app gets it as the server's error body. */
export class Refusal extends Error {
  readonly category: Category;
  readonly permanent: boolean;
  readonly retryAfterMs?: number;

  constructor(
    readonly status: number,
    message: string,
    details: Details = {},
  ) {
    super(message);
    this.category = details.category ?? CATEGORY_OF_STATUS[status] ?? 'validation';
    this.permanent = this.category !== 'conflict' && this.category !== 'transient';
    this.retryAfterMs = details.retryAfterMs;
  }

  get body() {
    const { message: error, category, permanent, retryAfterMs } = this;
    return { error, category, permanent, retryAfterMs };
  }
}

/** Records hold their photos as "/foto/…". The app gets them with the address by which it reached this server. */
export const withWholePhotoAddresses = (json: string, incoming: Incoming) =>
  json.replaceAll('"/foto/', `"${originOf(incoming)}/foto/`);
