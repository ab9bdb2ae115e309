import type { WorkflowHistoryEntry } from '@/shared/laporan/rekaman';
import { toInstant } from '@/shared/util/wita';

import { WARNA_RIWAYAT } from './warna';

const { biru, abu, kuning, jingga, hijau, merah, ungu } = WARNA_RIWAYAT;

/** The keys are the names that the server writes into the history. Some differ from those that the app sends. */
const LANGKAH = new Map<string, [label: string, warna: string]>([
  ['create', ['Dibuat', biru]],
  ['edit', ['Diedit', abu]],
  ['submit_new', ['Diajukan', biru]],
  ['submit_revision', ['Ajukan revisi', kuning]],
  ['approve', ['Disetujui', hijau]],
  ['reject', ['Ditolak', merah]],
  ['reopen', ['Dibuka ulang', kuning]],
  ['withdraw', ['Ditarik kembali', abu]],
  ['cancel', ['Dibatalkan', abu]],
  ['auto_transition', ['Transisi otomatis', ungu]],
  ['delegate', ['Didelegasi', ungu]],
  ['pickup', ['Diambil', biru]],
  ['koreksi_eksekutor', ['Koreksi eksekutor', jingga]],
]);

export function tampilanLangkah(action: WorkflowHistoryEntry['action']): { label: string; warna: string } {
  const [label, warna] = LANGKAH.get(action ?? '') ?? [action || 'Aktivitas', abu];
  return { label, warna };
}

const saat = ({ at }: WorkflowHistoryEntry) => toInstant(at ?? NaN).getTime() || 0;

/** The newest first; steps without a time last. */
export function urutkanRiwayat(riwayat: readonly WorkflowHistoryEntry[]): WorkflowHistoryEntry[] {
  return [...riwayat].sort((a, b) => saat(b) - saat(a) || (b.seq ?? 0) - (a.seq ?? 0));
}
