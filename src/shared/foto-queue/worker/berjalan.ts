import { kickMutationWorker } from '@/shared/mutation-queue/worker/worker';

/** The reports whose photos are being sent, one entry for each photo. */
const berjalan: string[] = [];
/** The outbox holds a change back because of one of these photos. */
let ditunggu = false;

/** Whether a photo of the report is being sent. The outbox then waits with an edit of it, and is woken afterwards. */
export function sedangMengirimFoto(laporanId: string): boolean {
  const benar = berjalan.includes(laporanId);
  ditunggu ||= benar;
  return benar;
}

/** Runs the delivery of one photo. It begins before the photo looks for changes to wait for, so that neither misses the other. */
export async function selamaMengirim<Hasil>(laporanId: string, kirim: () => Promise<Hasil>): Promise<Hasil> {
  berjalan.push(laporanId);
  try {
    return await kirim();
  } finally {
    berjalan.splice(berjalan.indexOf(laporanId), 1);
    if (ditunggu) kickMutationWorker();
    ditunggu = false;
  }
}
