import { createQueue } from '@/platform/queue';
import { useAuth } from '@/shared/auth/store';
import { MODUL_KERJA, ruteModul, type ModulKerja } from '@/shared/schemas/modul';

import { sanitizeDeepLink } from './deep-link';
import type { NotifikasiItem } from './rekaman';

/** The verdicts after which a report's author corrects it. */
const DIKEMBALIKAN: readonly unknown[] = ['reject', 'reopen'];

interface Dikembalikan {
  kind: ModulKerja;
  id: string;
  kabar: NotifikasiItem;
}

/** The reports that are to be corrected, by the newest notice of each. The notices come newest first. */
function laporanDikembalikan(rows: readonly NotifikasiItem[]): Dikembalikan[] {
  const terbaru = new Map([...rows].reverse().map((kabar) => [sanitizeDeepLink(kabar.deepLink), kabar]));
  return [...terbaru].flatMap(([alamat, kabar]) => {
    const [, rute, id] = alamat?.split(/[/?]/) ?? [];
    const kind = MODUL_KERJA.find((modul) => ruteModul(modul) === rute);
    return kind && id && DIKEMBALIKAN.includes(kabar.event) ? { kind, id, kabar } : [];
  });
}

/** The notices whose reports the server doesn't give to this user. */
const ditolak = new Set<string>();

async function bawa(semua: readonly Dikembalikan[], userId: string | undefined): Promise<void> {
  // Most inboxes tell of no such report, and the first screen reads them.
  const { kabarkan } = await import('@/shared/offline/kabar');
  const { isSaved } = await import('@/shared/offline/service');
  const { unduhRekaman } = await import('@/features/temuan/unduh-offline');
  for (const { kind, id, kabar } of semua) {
    if (useAuth.getState().user?.id !== userId) return;
    await kabarkan(kind, [{ id, updatedAt: kabar.createdAt }]);
    if (ditolak.has(kabar.id) || (await isSaved(kind, id))) continue;
    if ((await unduhRekaman(kind, id)) === 'ditolak') ditolak.add(kabar.id);
  }
}

const giliran = createQueue();

/**
 * Saves the reports that the user's notices tell him to correct, with their photos: where he does that, there may be no signal.
 * Without it, his copy would still call them unchecked there, and offer no correction.
 */
export async function bawaLaporanDikembalikan(rows: readonly NotifikasiItem[]): Promise<void> {
  const semua = laporanDikembalikan(rows);
  const userId = useAuth.getState().user?.id;
  if (semua.length > 0) await giliran(() => bawa(semua, userId));
}
