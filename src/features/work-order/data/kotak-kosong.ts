import { failureText, log } from '@/shared/monitoring/log';
import { cakupanKini, cakupanLama } from '@/shared/offline/cakupan';
import { bacaSalinan, buangSalinan, simpanSalinan } from '@/shared/offline/offline-cache';
import { objekAtauKosong } from '@/shared/util/nilai';

/** A kind of its own, so that no list takes it for a task. */
const JENIS = 'kotak_tugas_kosong';

/**
 * Notes on the phone whether the server's last answer had any task for this user. An empty box leaves no copies of tasks, and without a
 * signal it would pass for one that was never read. A full box may leave none either, on a full phone, so it takes the note away.
 * Never fails.
 */
export async function catatKotakKosong(userId: string, kosong: boolean): Promise<void> {
  try {
    if (kosong) await simpanSalinan(JENIS, userId, { cakupan: cakupanKini(userId) }, userId);
    else await buangSalinan(JENIS, userId);
  } catch (galat) {
    log.warn('[work-order] kotak kosong gagal dicatat', { err: failureText(galat) });
  }
}

/** When the server last said that the user's box is empty, in epoch milliseconds. Null when its last answer isn't known or had tasks. */
export async function bacaKotakKosong(userId: string): Promise<number | null> {
  const salinan = await bacaSalinan(JENIS, userId);
  return salinan && !cakupanLama(objekAtauKosong(salinan.data).cakupan, userId) ? salinan.disimpan : null;
}
