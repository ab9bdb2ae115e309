import { isAppHeld } from '@/platform/page-leave/held';
import { useDialogs } from '@/shared/ui/dialog/dialog';

/** A reload is allowed only this soon after the user has opened the app, before they have begun any work. */
export const JENDELA_TERAPKAN_MS = 30_000;
export const JALUR_AMAN = '/';

interface Layar {
  jalur: string;
  sheetTerbuka: boolean;
  keyboardTampil: boolean;
}

interface Saat extends Layar {
  terunduh: boolean;
  sudahDicoba: boolean;
  sejakJendelaMs: number;
}

/** Whether the user is on the home and busy with nothing, so that the app can be covered or started again. */
export const senggang = ({ jalur, sheetTerbuka, keyboardTampil }: Layar): boolean =>
  jalur === JALUR_AMAN && !sheetTerbuka && !keyboardTampil;

/** Whether the app may start again on new scripts now, without the user losing anything. */
export function bolehTerapkan(saat: Saat): boolean {
  const { terunduh, sudahDicoba, sejakJendelaMs } = saat;
  return terunduh && !sudahDicoba && senggang(saat) && sejakJendelaMs >= 0 && sejakJendelaMs <= JENDELA_TERAPKAN_MS;
}

/** Whether a half-filled form, perhaps one below the home, or a dialog is open. A restart would lose both for good. */
export const adaUrusanTerbuka = (): boolean => isAppHeld() || useDialogs.getState().waiting.length > 0;
