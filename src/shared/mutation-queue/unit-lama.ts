import type { SessionUser } from '@/shared/auth/schemas';
import { isModulKerja } from '@/shared/schemas/modul';
import { parseJson, type PlainObject } from '@/shared/util/json';
import { objekAtauKosong, teksAtauNull } from '@/shared/util/nilai';
import { buatUlpScope, stripUlpPrefix, stripUp3Prefix } from '@/shared/wilayah/scope';

import { seenBy } from './isian';
import { isEditType, type MutationQueueRow } from './row';

const kunciUnit = ({ up3, ulp }: PlainObject) =>
  `${stripUp3Prefix(teksAtauNull(up3))}|${stripUlpPrefix(teksAtauNull(ulp))}`;

/**
 * Whether a report's edit names units that its author has left since, only because its form has them. The server may refuse such an
 * edit for good.
 */
export function menyebutUnitLama(row: MutationQueueRow, akun: SessionUser | null): boolean {
  const seen = seenBy(row);
  if (!akun || !seen || !isEditType(row.type) || !isModulKerja(row.resource_type)) return false;
  const { up3 = null, ulp = null } = objekAtauKosong(objekAtauKosong(parseJson(row.payload)).changes);
  // The area is noted as a whole, also when only its segment was changed.
  const isChanged = kunciUnit({ up3, ulp }) !== kunciUnit({ up3, ulp, ...seen });
  return !isChanged && !buatUlpScope(akun).matchesRecord(teksAtauNull(ulp), teksAtauNull(up3), null);
}

/** The payload of such an edit as it is sent. The row keeps the units: a retry needs them once somebody has moved the report. */
export const tanpaUnit = (payload: PlainObject): PlainObject => ({
  ...payload,
  changes: { ...objekAtauKosong(payload.changes), up3: undefined, ulp: undefined },
});
