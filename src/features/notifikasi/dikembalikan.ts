import { createQueue } from '@/platform/queue';
import { useAuth } from '@/shared/auth/store';
import { MODUL_KERJA, ruteModul } from '@/shared/schemas/modul';

import type { Dikembalikan } from './bawa';
import { sanitizeDeepLink } from './deep-link';
import type { NotifikasiItem } from './rekaman';

/** The verdicts after which a report's author corrects it. */
const DIKEMBALIKAN: readonly unknown[] = ['reject', 'reopen'];

/** The reports that are to be corrected, by the newest notice of each. The notices come newest first. */
function laporanDikembalikan(rows: readonly NotifikasiItem[]): Dikembalikan[] {
  const terbaru = new Map([...rows].reverse().map((kabar) => [sanitizeDeepLink(kabar.deepLink), kabar]));
  return [...terbaru].flatMap(([alamat, kabar]) => {
    const [, rute, id] = alamat?.split(/[/?]/) ?? [];
    const kind = MODUL_KERJA.find((modul) => ruteModul(modul) === rute);
    return kind && id && DIKEMBALIKAN.includes(kabar.event) ? { kind, id, kabar } : [];
  });
}

const giliran = createQueue();

/**
 * Saves the reports that the user's notices tell him to correct, with their photos: where he does that, there may be no signal.
 * Without it, his copy would still call them unchecked there, and offer no correction.
 */
export async function bawaLaporanDikembalikan(rows: readonly NotifikasiItem[]): Promise<void> {
  const semua = laporanDikembalikan(rows);
  const userId = useAuth.getState().user?.id;
  if (semua.length === 0) return;
  // Most inboxes tell of no such report, and the first screen reads them.
  const { bawa } = await import('./bawa');
  await giliran(() => bawa(semua, userId));
}
