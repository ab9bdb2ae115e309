import * as v from 'valibot';

import { json, Reply } from './reply';

/**
 * How the next answers go wrong. With "after" and "no-content", the request has been carried out by then. After "gone-after" the next
 * request, whatever it asks, gets no answer either: the signal has gone.
 */
export const failureSchema = v.object({
  /** This path and everything below it. */
  path: v.string(),
  method: v.optional(v.string()),
  /** For how many requests; one when left out. */
  times: v.optional(v.number(), 1),
  how: v.union([
    v.picklist(['no-answer', 'drop-before', 'drop-after', 'gone-after', 'error-after', 'no-content', 'html']),
    v.strictObject({ lateMs: v.number() }),
    v.strictObject({ status: v.number(), body: v.optional(v.unknown()) }),
  ]),
});

const HTML = { 'content-type': 'text/html; charset=utf-8' };

export type FailureRule = v.InferInput<typeof failureSchema>;
export type Failure = FailureRule['how'];

export interface Failures {
  /** Returns a function that ends the failure early. */
  add: (rule: FailureRule) => () => void;
  /** Gives the failure that applies to a request, if any, and uses up one of its times. */
  take: (method: string, path: string) => Failure | undefined;
}

export function createFailures(): Failures {
  let rules: v.InferOutput<typeof failureSchema>[] = [];
  return {
    add(input) {
      const rule = v.parse(failureSchema, input);
      rules.push(rule);
      return () => {
        rules = rules.filter((other) => other !== rule);
      };
    },
    take(method, path) {
      const rule = rules.find(
        (candidate) =>
          candidate.times > 0 &&
          (candidate.method ?? method) === method &&
          `${path}/`.startsWith(`${candidate.path.replace(/\/$/, '')}/`),
      );
      if (rule) rule.times -= 1;
      if (rule?.how === 'gone-after') rules.unshift({ path: '/', times: 1, how: 'drop-before' });
      return rule?.how;
    },
  };
}

/** What a request that was carried out is answered with, instead of its result. */
export function answerAfter(failure: Failure | undefined): Reply | undefined {
  if (failure === 'no-content') return new Reply(204, {}, '');
  return failure === 'error-after' ? json(500, { error: 'Kesalahan di server' }) : undefined;
}

/** What is sent instead of the real answer, if anything. */
export function replacement(failure: Failure | undefined): Reply | undefined {
  // Imitates the login page of a public Wi-Fi, which answers every request with status 200.
  if (failure === 'html') return new Reply(200, HTML, '<!doctype html><title>Masuk ke Wi-Fi</title>');
  if (typeof failure !== 'object' || !('status' in failure)) return undefined;
  const { status, body = {} } = failure;
  return typeof body === 'string' ? new Reply(status, HTML, body) : json(status, body);
}
