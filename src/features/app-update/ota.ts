/** A reload is allowed only this soon after the user has opened the app, before they have begun any work. */
export const JENDELA_TERAPKAN_MS = 30_000;
export const JALUR_AMAN = '/';

interface Saat {
  terunduh: boolean;
  sudahDicoba: boolean;
  jalur: string;
  sheetTerbuka: boolean;
  keyboardTampil: boolean;
  sejakJendelaMs: number;
}

/** Whether the app may start again on new scripts now, without the user losing anything. */
export function bolehTerapkan(saat: Saat): boolean {
  const { terunduh, sudahDicoba, jalur, sheetTerbuka, keyboardTampil, sejakJendelaMs } = saat;
  const senggang = jalur === JALUR_AMAN && !sheetTerbuka && !keyboardTampil;
  return terunduh && !sudahDicoba && senggang && sejakJendelaMs >= 0 && sejakJendelaMs <= JENDELA_TERAPKAN_MS;
}
