import { normalizeError } from '@/shared/api/client';
import { isRefusedByPage } from '@/shared/api/http';
import { useAuth } from '@/shared/auth/store';
import { tanyakanBilaKurang, tanyakanPassword } from '@/shared/auth/tanya-password';
import { MutationRejectedError } from '@/shared/mutation-queue/settle';
import { showDialog } from '@/shared/ui/dialog/dialog';

import type { LaporanActionResult } from './aksi';

const SUDAH_BERUBAH = 'Data sudah berubah di server. Muat ulang halaman lalu coba lagi.';

/**
 * What the user is told after an action. Only one that the server has accepted is called a success. Where only his password is
 * missing, that is asked for. `isi` names what waits.
 */
export function actionFeedback({ outcome }: LaporanActionResult, message: string, isi = 'Data') {
  if (outcome === 'applied') return { title: 'Berhasil', message, pending: false };
  const tersimpan = `${isi} tersimpan di perangkat dan dikirim`;
  return {
    title: 'Tersimpan',
    message: tanyakanBilaKurang()
      ? `${tersimpan} setelah Anda memasukkan password.`
      : `Belum ada sinyal. ${tersimpan} otomatis begitu koneksi tersedia.`,
    pending: true,
  };
}

/** Tells the user how an action has ended. */
export function showResult(result: LaporanActionResult, okMessage: string): void {
  const { title, message } = actionFeedback(result, okMessage);
  showDialog(title, message);
}

/** The server's reasons for a refusal; the first that matches counts. Null marks one that is written for users already. */
const PENJELASAN: readonly [RegExp, string | null][] = [
  [/manager is read-only/i, 'Role manajerial hanya bisa memantau, tidak mengubah data.'],
  [/out of sub ulp scope/i, 'Laporan ini di luar Sub ULP Anda.'],
  [/out of ulp scope/i, 'Laporan ini di luar ULP Anda.'],
  [/out of up3 scope/i, 'Laporan ini di luar UP3 Anda.'],
  [/di luar scope|di luar wilayah anda/i, 'Laporan ini di luar wilayah kerja Anda.'],
  [/eksekutor|buatan anda sendiri/i, null],
  [
    /no sub_ulp assigned/i,
    'Akun Anda belum ditempatkan di Sub ULP mana pun, jadi hanya bisa mengubah laporan buatan sendiri. Hubungi admin.',
  ],
  [
    /masih ada sesi .*berjalan/i,
    'Patroli lain masih berjalan. Selesaikan dulu patroli itu dari tab Rekap di halaman Inspeksi, lalu coba ulang.',
  ],
  [/not owner/i, 'Hanya pembuat laporan yang bisa mengubahnya.'],
];

const JALAN_KELUAR: Partial<Record<string, string>> = {
  CLOSED: ' Laporan yang sudah selesai harus dibuka ulang dulu oleh TL.',
  REVISION: ' Revisi sudah dikirim ke approver — tunggu sampai ditolak balik.',
};

const berstatus = (status: string | undefined) =>
  status ? `Laporan berstatus ${status} tidak bisa diubah.${JALAN_KELUAR[status] ?? ''}` : null;

/** What a reason of the server's means, unless it is written for users already. */
export function artiPenolakan(alasan: string): string | null {
  const dikenal = PENJELASAN.find(([pola]) => pola.test(alasan));
  return dikenal ? dikenal[1] : berstatus(/cannot modify .*in status ([A-Z_]+)/.exec(alasan)?.[1]);
}

const ALASAN_TERPANJANG = 120;

/** The beginning of the server's own words, which may be a page long. */
export const ringkasAlasan = (alasan: string): string =>
  alasan.length > ALASAN_TERPANJANG ? `${alasan.slice(0, ALASAN_TERPANJANG)}…` : alasan;

function jelaskanPenolakan(alasan: string, role: string | null | undefined): string {
  const dikenal = PENJELASAN.find(([pola]) => pola.test(alasan));
  if (dikenal) return dikenal[1] ?? alasan;
  const status = berstatus(/status ([A-Z_]+)/.exec(alasan)?.[1]);
  if (status) return status;
  if (/^temuan /i.test(alasan)) return alasan;
  return role ? `Role Anda (${role}) tidak berwenang untuk aksi ini.` : 'Anda tidak berwenang untuk aksi ini.';
}

/** Why an action, an edit or a delete has failed, in words for the user. */
export function describeActionError(failure: unknown, role?: string | null): string {
  if (failure instanceof MutationRejectedError) {
    if (failure.category === 'rbac') return jelaskanPenolakan(failure.message, role);
    if (failure.category === 'conflict') return SUDAH_BERUBAH;
    return failure.category === 'deleted_record' ? 'Laporan sudah tidak ada di server.' : failure.message;
  }
  const { status, message, isNetworkError } = normalizeError(failure);
  if (isNetworkError || isRefusedByPage(failure)) return 'Koneksi bermasalah, coba lagi.';
  if (status === 403) return jelaskanPenolakan(message, role);
  if (status === 401) return 'Sesi berakhir. Silakan login ulang.';
  return status === 409 ? SUDAH_BERUBAH : message;
}

/** The same for what the user himself has just started. Where it lacks only his password, that is asked for. */
export function describeOwnAction(failure: unknown): string {
  if (normalizeError(failure).status === 401) tanyakanPassword();
  return describeActionError(failure, useAuth.getState().user?.role);
}
