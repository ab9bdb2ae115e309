import type { Href } from 'expo-router';

import type { EditMode } from '@/shared/form/opening';
import { ruteModul, type LaporanModul } from '@/shared/schemas/modul';

// Every module's route folder has the same three screens, which the compiler can't see from the module's key.

export const alamatDaftar = (modul: LaporanModul) => `/${ruteModul(modul)}` as Href;

/** The module's form, opened on a stored report. */
export function alamatEdit(modul: LaporanModul, id: string, mode: EditMode): Href {
  return `/${ruteModul(modul)}/create?id=${encodeURIComponent(id)}&mode=${mode}` as Href;
}

export const alamatDetail = (modul: LaporanModul, id: string) =>
  `/${ruteModul(modul)}/${encodeURIComponent(id)}` as Href;

/** The module's form, opened on a draft. */
export function alamatDraf(modul: LaporanModul, draftId: string): Href {
  return `/${ruteModul(modul)}/create?draftId=${encodeURIComponent(draftId)}` as Href;
}
