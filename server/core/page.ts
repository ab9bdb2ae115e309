import * as v from 'valibot';

const wholeNumber = (from: number, to: number) =>
  v.pipe(v.string(), v.regex(/^\d+$/, 'harus bilangan bulat'), v.transform(Number), v.minValue(from), v.maxValue(to));

/** The part of a list's query that chooses a page. */
export const pageQuery = (maxLimit: number) => ({
  limit: v.optional(wholeNumber(1, maxLimit), '200'),
  offset: v.optional(wholeNumber(0, Number.MAX_SAFE_INTEGER), '0'),
});

/** One page of the rows that match, under the name that the list has in its answer. */
export function page<Row>(
  name: string,
  matching: readonly Row[],
  { limit, offset }: { limit: number; offset: number },
) {
  const rows = matching.slice(offset, offset + limit);
  return { total: matching.length, count: rows.length, limit, offset, [name]: rows };
}
