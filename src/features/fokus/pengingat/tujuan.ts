import { ruteDetailTugas } from '@/features/work-order/tugas/rute';
import type { Alamat } from '@/shared/ui/alamat';

import { RUTE_ANTREAN_KIRIM } from '../antrean/susun';
import type { TugasPengingat } from './rute';
import { bacaAntrean, type Pengguna } from './sudah-dilaporkan';

// Only a tap on a reminder loads this file, and with it the whole queue. Import it plainly nowhere.

/** Where the reminder of a task leads now. `rute` is where it led when it was made. */
export async function tujuanPengingat(tugas: TugasPengingat, rute: Alamat, pengguna: Pengguna): Promise<Alamat> {
  const { adaKotak, barisTugas, laporan } = await bacaAntrean(pengguna);
  const baris = barisTugas(tugas);
  if (baris) return baris.rute;
  const menunggu = laporan(tugas);
  if (menunggu === 'gagal') return RUTE_ANTREAN_KIRIM;
  // What has left the box was cancelled, or done by somebody else: its own screen says so.
  return adaKotak || menunggu === 'menunggu' ? ruteDetailTugas(tugas) : rute;
}
