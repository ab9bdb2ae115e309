import { normalizeError } from '@/shared/api/client';
import { failureMessage } from '@/shared/monitoring/log';
import { galatRuang } from '@/shared/util/penuh';

export const MEMORI_PENUH = 'Gagal disimpan di HP — memori penuh. Kosongkan ruang penyimpanan lalu simpan lagi.';

/** Says why a save has failed. A full phone gets words that tell the officer what to do; the storage's own are English. */
export function describeSaveFailure(
  failure: unknown,
  describe: (failure: unknown) => string = (other) => normalizeError(other).message,
): string {
  if (!galatRuang(failureMessage(failure))) return describe(failure);
  return MEMORI_PENUH;
}
