import { HttpError } from '@/shared/api/http';
import type { ErrorCategory } from '@/shared/schemas/galat-server';

interface Golongan {
  /** One of `ERROR_CATEGORIES`, or a word of the server's own. */
  category: string;
}

const GOLONGAN_STATUS: Readonly<Partial<Record<number, ErrorCategory>>> = {
  401: 'rbac',
  403: 'rbac',
  404: 'deleted_record',
  408: 'transient',
  409: 'conflict',
  410: 'deleted_record',
  412: 'schema_drift',
  425: 'transient',
  428: 'schema_drift',
  429: 'transient',
};

function golonganStatus(status = 0): ErrorCategory {
  return GOLONGAN_STATUS[status] ?? (status >= 500 ? 'transient' : 'validation');
}

/** Takes the category that the server names in its answer, or else the one of the HTTP status. */
export function classifyError({ status }: { status?: number }, body: unknown): Golongan {
  const category = (body as { category?: unknown } | null | undefined)?.category;
  return { category: typeof category === 'string' && category !== '' ? category : golonganStatus(status) };
}

/** Classifies the failure of a request for a whole batch. */
export function classifyRequestFailure(failure: unknown): Golongan {
  // A success with an unreadable body counts as no answer, because it doesn't say what the server did.
  const terjawab = failure instanceof HttpError && failure.status !== undefined && failure.status >= 300;
  return terjawab ? classifyError(failure, failure.body) : { category: 'transient' };
}
