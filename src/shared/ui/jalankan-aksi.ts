import { failureMessage } from '@/shared/monitoring/log';
import { jelaskanPenuh } from '@/shared/util/penuh';

import { showDialog } from './dialog/dialog';
import { hapticError, hapticSuccess } from './haptics';

/** Shows a failure that the user must know of. */
export function kabarkanGagal(judul: string, failure: unknown): void {
  hapticError();
  showDialog(judul, jelaskanPenuh(failureMessage(failure)));
}

/**
 * Runs what a button does, and shows a failure in a dialog. Never rejects: it tells whether the action has succeeded, and
 * only then may its caller close a sheet or go to another screen.
 */
export async function jalankanAksi(aksi: () => Promise<unknown>, judulGagal: string): Promise<boolean> {
  try {
    await aksi();
    hapticSuccess();
    return true;
  } catch (failure) {
    kabarkanGagal(judulGagal, failure);
    return false;
  }
}
