import * as v from 'valibot';

/** What the server says of a refused request, in the member `category` of its error body. */
export const ERROR_CATEGORIES = [
  'validation',
  'rbac',
  'business_rule',
  'conflict',
  'schema_drift',
  'deleted_record',
  'transient',
] as const;
export type ErrorCategory = (typeof ERROR_CATEGORIES)[number];

const serverErrorSchema = v.object({
  error: v.string(),
  /** A text for the user, shown in preference to `error`. */
  message: v.optional(v.string()),
  category: v.optional(v.picklist(ERROR_CATEGORIES)),
  /** The same request can never succeed. */
  permanent: v.optional(v.boolean()),
  retryAfterMs: v.optional(v.number()),
});
export type ServerError = v.InferOutput<typeof serverErrorSchema>;
