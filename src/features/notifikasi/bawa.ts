import { unduhRekaman } from '@/features/temuan/unduh-offline';
import { useAuth } from '@/shared/auth/store';
import { kabarkan } from '@/shared/offline/kabar';
import { isSaved } from '@/shared/offline/service';
import type { ModulKerja } from '@/shared/schemas/modul';

import type { NotifikasiItem } from './rekaman';

/** A report that its author is to correct, and the notice that says so. */
export interface Dikembalikan {
  kind: ModulKerja;
  id: string;
  kabar: NotifikasiItem;
}

/** The notices whose reports the server doesn't give to this user. */
const ditolak = new Set<string>();

/** Saves reports with their photos, unless their copies are newer than the notices. Ends once somebody else has signed in. */
export async function bawa(semua: readonly Dikembalikan[], userId: string | undefined): Promise<void> {
  for (const { kind, id, kabar } of semua) {
    if (useAuth.getState().user?.id !== userId) return;
    await kabarkan(kind, [{ id, updatedAt: kabar.createdAt }]);
    if (ditolak.has(kabar.id) || (await isSaved(kind, id))) continue;
    if ((await unduhRekaman(kind, id)) === 'ditolak') ditolak.add(kabar.id);
  }
}
