import { catatanTuntas } from '@/shared/laporan/jaga-salinan';
import { getCreates } from '@/shared/mutation-queue/queue/rekaman';
import { atauKosong, useBacaanHp, useBacaanOutbox, type BacaanHp } from '@/shared/sync/use-bacaan-hp';

import { antreDariMutasi, MODUL_DRAF_EKSEKUTOR, type AntreEksekutor } from '../tugas/kunci';

const JENIS_REKAMAN = MODUL_DRAF_EKSEKUTOR.map((modul) => modul.replaceAll('-', '_'));

/** The executor reports that this user has made on this phone and that the outbox still knows. */
export async function bacaAntreEksekutor(userId: string): Promise<AntreEksekutor[]> {
  return (await getCreates(userId, JENIS_REKAMAN)).flatMap((row) => antreDariMutasi(row) ?? []);
}

/** Those of them that the server doesn't have. */
export async function bacaBelumSampai(userId: string): Promise<AntreEksekutor[]> {
  // By then the task of an accepted report says itself that it was reported.
  await catatanTuntas();
  return (await bacaAntreEksekutor(userId)).filter(({ diterima }) => !diterima);
}

const BACAAN: BacaanHp<AntreEksekutor[]> = { nama: 'antre', baca: bacaAntreEksekutor };
const BELUM_SAMPAI: BacaanHp<AntreEksekutor[]> = { nama: 'belum-sampai', baca: bacaBelumSampai };

/** Follows `bacaAntreEksekutor` of the signed-in user. */
export const useAntreEksekutor = (): AntreEksekutor[] => atauKosong(useBacaanHp(BACAAN));

/** Whether `useBelumSampai` has read the outbox. Until then it knows of no report. */
export const useBelumSampaiTerbaca = (): boolean => useBacaanOutbox(BELUM_SAMPAI) !== undefined;

/** Follows `bacaBelumSampai` of the signed-in user. */
export const useBelumSampai = (): AntreEksekutor[] => atauKosong(useBacaanOutbox(BELUM_SAMPAI));
