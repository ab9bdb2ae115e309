import { normalizeError } from '@/shared/api/client';
import { failureMessage } from '@/shared/monitoring/log';

/** How SQLite, the file system and a browser say that there is no room left. */
const NO_ROOM = /disk (is )?full|SQLITE_FULL|ENOSPC|no space left|exceed\w* (the |its storage )?quota/i;

/** Says why a save has failed. A full phone gets words that tell the officer what to do; the storage's own are English. */
export function describeSaveFailure(
  failure: unknown,
  describe: (failure: unknown) => string = (other) => normalizeError(other).message,
): string {
  if (!NO_ROOM.test(failureMessage(failure))) return describe(failure);
  return 'Gagal disimpan di HP — memori penuh. Kosongkan ruang penyimpanan lalu simpan lagi.';
}
