import { type StandIn } from '../index';
import { signIn } from './client';

interface Bucket {
  bucket: string;
  checksum: number;
  count: number;
}

interface Operation {
  op_id: string;
  op: 'PUT' | 'REMOVE';
  object_type: string;
  object_id: string;
  checksum: number;
  data: string | null;
}

interface Line {
  token_expires_in?: number;
  checkpoint?: { last_op_id: string; write_checkpoint: string; buckets: Bucket[] };
  data?: { bucket: string; after: string; next_after: string; data: Operation[] };
  checkpoint_complete?: { last_op_id: string };
}

/** A small sync client, which stores operations and checks their sums as the real one does. */
export async function createPhone(server: StandIn, username: string) {
  const send = await signIn(server, username);
  const { body } = await send('POST /api/powersync/token');
  const { powersync_url, token } = body as { powersync_url: string; token: string; expires_at: number };
  const operations = new Map<string, Operation[]>();

  const ask = (path: string, init: RequestInit = {}) =>
    fetch(powersync_url + path, {
      ...init,
      headers: { authorization: `Token ${token}`, 'content-type': 'application/json' },
    });

  const connect = (signal?: AbortSignal) => {
    const buckets = [...operations].map(([name, known]) => ({ name, after: known.at(-1)?.op_id ?? '0' }));
    return ask('/sync/stream', { method: 'POST', body: JSON.stringify({ buckets, client_id: 'uji' }), signal });
  };

  function drop(names: readonly string[]) {
    for (const name of operations.keys()) if (!names.includes(name)) operations.delete(name);
  }

  return {
    ask,
    connect,

    /** Each step of the iteration is a checkpoint that was reached, with the operations that were sent for it. */
    async *sync() {
      const ending = new AbortController();
      try {
        let buckets: Bucket[] = [];
        let sent: Operation[] = [];
        for await (const { checkpoint, data, checkpoint_complete } of readLines(await connect(ending.signal))) {
          if (checkpoint) {
            buckets = checkpoint.buckets;
            drop(buckets.map(({ bucket }) => bucket));
          }
          if (data) {
            operations.set(data.bucket, [...(operations.get(data.bucket) ?? []), ...data.data]);
            sent.push(...data.data);
          }
          if (checkpoint_complete) {
            buckets.forEach((bucket) => compare(bucket, operations.get(bucket.bucket) ?? []));
            yield sent;
            sent = [];
          }
        }
      } finally {
        ending.abort();
      }
    },

    /** The rows of a table by id. */
    table(name: string): Map<string, Record<string, unknown>> {
      const all = [...operations.values()].flat().sort((a, b) => Number(a.op_id) - Number(b.op_id));
      const rows = new Map<string, Record<string, unknown>>();
      for (const { object_type, object_id, data } of all) {
        if (object_type !== name) continue;
        if (data === null) rows.delete(object_id);
        else rows.set(object_id, JSON.parse(data) as Record<string, unknown>);
      }
      return rows;
    },
  };
}

/** The real client throws a bucket away that doesn't add up, and downloads it again. */
function compare({ bucket, checksum, count }: Bucket, operations: readonly Operation[]) {
  const sum = operations.reduce((total, operation) => (total + operation.checksum) % 2 ** 32, 0);
  if (sum !== checksum || operations.length !== count) throw new Error(`${bucket} doesn't add up`);
}

/** What arrives until the connection ends or breaks. As on a phone, the next one goes on from there. */
async function* chunksOf({ body }: Response): AsyncGenerator<Uint8Array> {
  try {
    yield* body as unknown as AsyncIterable<Uint8Array>;
  } catch {
    // Node 20 takes a broken answer of the stand-in for complete, newer ones fail here.
  }
}

export async function* readLines(response: Response): AsyncGenerator<Line> {
  const decoder = new TextDecoder();
  let rest = '';
  for await (const chunk of chunksOf(response)) {
    const lines = (rest + decoder.decode(chunk, { stream: true })).split('\n');
    rest = lines.pop()!;
    for (const line of lines) yield JSON.parse(line) as Line;
  }
}
