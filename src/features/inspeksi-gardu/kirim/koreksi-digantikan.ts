import type { PartedField } from '@/shared/mutation-queue/change-rules';
import { seenBy } from '@/shared/mutation-queue/isian';
import type { MutationQueueRow } from '@/shared/mutation-queue/row';
import { parseJson, type PlainObject } from '@/shared/util/json';
import { daftarDari, daftarTeks, objekAtauKosong, sebagaiTeks, teksAtauNull } from '@/shared/util/nilai';

/** The components that a correction of an inspection changes: of its list, `seen` names those that its author has left alone. */
function correctedComponents({ payload, ...row }: MutationQueueRow): string[] {
  const untouched = daftarTeks(seenBy(row)?.komponen);
  const all = daftarDari(objekAtauKosong(parseJson(payload)).komponen, ({ komponen }) => teksAtauNull(komponen));
  return all.filter((name) => !untouched.includes(name));
}

/**
 * Some of a refused correction's components may have been corrected again later. Those then count as left alone: a retry sends
 * them as the server has them, without their photos.
 */
export const komponenKoreksi: PartedField = {
  name: 'komponen',

  isReplaced(row, later) {
    const components = correctedComponents(later);
    return correctedComponents(row).some((one) => components.includes(one));
  },

  withoutReplaced(row, later) {
    const seen = seenBy(row);
    const mine = correctedComponents(row);
    const others = later.flatMap(correctedComponents);
    const replaced = mine.filter((name) => others.includes(name));
    if (!seen || replaced.length === 0 || replaced.length === mine.length) return null;

    const { fotoRefs, ...payload } = objekAtauKosong(parseJson(row.payload));
    const photos = daftarDari(fotoRefs, (photo) => photo);
    const isReplaced = ({ komponen }: PlainObject) => replaced.includes(sebagaiTeks(komponen));
    const kept = photos.filter((photo) => !isReplaced(photo));
    return {
      content: {
        payload: JSON.stringify({ ...payload, ...(kept.length > 0 && { fotoRefs: kept }) }),
        seen: JSON.stringify({ ...seen, komponen: [...daftarTeks(seen.komponen), ...replaced] }),
      },
      photoGroups: photos
        .filter(isReplaced)
        .map(({ group, komponen }) => `${sebagaiTeks(group)}:${sebagaiTeks(komponen)}`),
    };
  },
};
