/*
 * Checks which category a failure ends up with, both for a status with its body and for a whole
 * request that failed.
 */
import { HttpError, type HttpAnswer } from '@/shared/api/http';

import { classifyError, classifyRequestFailure } from './galat';

// A category in the body wins only when it is a non-empty string: 503 with `business_rule` stays
// `business_rule`, while 409 with the number 7 falls back to `conflict`. A missing status counts
// as 0 and so becomes `validation`.
test.each([
  [400, null, 'validation'],
  [401, null, 'rbac'],
  [403, {}, 'rbac'],
  [404, undefined, 'deleted_record'],
  [409, { category: 7 }, 'conflict'],
  [412, null, 'schema_drift'],
  [413, {}, 'validation'],
  [429, null, 'transient'],
  [500, { category: '' }, 'transient'],
  [503, { category: 'business_rule' }, 'business_rule'],
  [undefined, null, 'validation'],
])('status %p with %j is %s', (status, body, category) => {
  expect(classifyError({ status }, body)).toEqual({ category });
});

test.each<[string, HttpAnswer | undefined, string]>([
  ['that got no answer', undefined, 'transient'],
  // The server may have done everything before the connection broke.
  ['whose answer arrived in part', { status: 200, data: undefined }, 'transient'],
  ['that was refused', { status: 422, data: { category: 'business_rule' } }, 'business_rule'],
])('a request %s', (_name, answer, category) => {
  const request = { method: 'POST', path: '/', headers: new Headers() };
  expect(classifyRequestFailure(new HttpError('Gagal', request, answer))).toEqual({ category });
});
