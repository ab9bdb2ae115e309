/*
 * Answers reads of the substation register from the state: a filtered list by pages, and single
 * rows by code or id.
 */
import * as v from 'valibot';
import { found } from '../core/checks';
import { route } from '../core/router';

/**
 * Query values arrive as text. The pattern refuses "-1", "1.5" and an empty text before Number
 * sees them, and the range is checked on the number. The defaults are texts because they pass
 * through here too.
 */
const wholeNumber = (from: number, to: number) =>
  v.pipe(v.string(), v.regex(/^\d+$/, 'harus bilangan bulat'), v.transform(Number), v.minValue(from), v.maxValue(to));

const listQuery = v.object({
  ulp: v.optional(v.string(), ''),
  up3: v.optional(v.string(), ''),
  search: v.optional(v.string(), ''),
  limit: v.optional(wholeNumber(1, 5000), '200'),
  offset: v.optional(wholeNumber(0, Number.MAX_SAFE_INTEGER), '0'),
});

export const gardu = [
  route('GET /api/aset-gardu', { query: listQuery }, ({ state, query }) => {
    const { ulp, up3, search, limit, offset } = query;
    const wanted = search.trim().toLowerCase();
    // An empty filter lets every row through, since each code includes the empty text.
    const matching = [...state.gardu.values()].filter(
      ({ ulpKey, up3Key, ...teks }) =>
        (!ulp || ulpKey === unitKey(ulp)) &&
        (!up3 || up3Key === unitKey(up3)) &&
        [teks.kodeGardu, teks.alamat, teks.penyulang].some((isi) => isi?.toLowerCase().includes(wanted)),
    );
    // The total counts all matches, not the page: of 2000 rows, offset 1990 with limit 30 gives
    // 10.
    const page = matching.slice(offset, offset + limit);
    return { total: matching.length, count: page.length, limit, offset, gardu: page };
  }),

  route('GET /api/aset-gardu/by-kode/:kode', {}, ({ state, params }) => {
    const kode = params.kode.toUpperCase();
    const gardu = [...state.gardu.values()].find(({ kodeGardu }) => kodeGardu.toUpperCase() === kode);
    return found(gardu, 'Gardu');
  }),

  route('GET /api/aset-gardu/:id', {}, ({ state, params }) => found(state.gardu.get(params.id), 'Gardu')),
];

/** A unit's name as its key: "ULP Tompeha" and "Tompeha" are both TOMPEHA. */
function unitKey(name: string): string {
  // Upper case must come before the pattern, which knows the prefix only in capitals.
  return name
    .trim()
    .toUpperCase()
    .replace(/^(ULP|UP3)\s+/, '');
}
