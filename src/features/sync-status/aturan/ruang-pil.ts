/** These screens say at length what the pills say, and so show none. */
export const LAYAR_STATUS = ['/sync-status', '/powersync'];

interface Keadaan {
  /** The address of the shown screen. */
  layar: string;
  baruDibuka: boolean;
  mengetik: boolean;
  /** How far the pills reach below the phone's own edge now. */
  tinggi: number;
  /** What the screens leave free for them so far. */
  ruang: number;
}

/**
 * The room that a screen leaves free above its title. Content that moves by itself makes a finger miss. So a screen gives
 * room that the pills no longer need back only when the next one opens, and makes none while somebody types.
 */
export function ruangPil({ layar, baruDibuka, mengetik, tinggi, ruang }: Keadaan): number {
  if (LAYAR_STATUS.includes(layar)) return 0;
  if (baruDibuka) return tinggi;
  return mengetik ? ruang : Math.max(ruang, tinggi);
}
