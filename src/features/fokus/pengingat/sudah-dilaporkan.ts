import { useSesiInspeksi } from '@/features/inspeksi-rutin/data/sesi';
import { bacaSalinanKotak } from '@/features/work-order/data/dilaporkan';
import { bacaDiajukan, bacaDitarik } from '@/features/work-order/data/ditarik';
import { laporanMenungguUntuk } from '@/features/work-order/data/laporan-menunggu';
import { menjawab, pekerjaanTugas } from '@/features/work-order/tugas/dijawab';
import { tugasDenganSemuaLaporan } from '@/features/work-order/tugas/dilaporkan';
import type { Role } from '@/shared/auth/roles';
import { todayWita } from '@/shared/util/wita';

import { bacaDrafDanAntre } from '../eksekutor/data';
import { susunBarisEksekutor, tugasDiingatkan } from '../eksekutor/susun';
import type { BahanJadwal } from './jadwal';
import { tugasDariKunci, type TugasPengingat } from './rute';

export interface Pengguna {
  id: string;
  role: Role;
}

/** The executor's queue as the phone knows it. Without a copy of the task box it has no rows of tasks. */
export async function bacaAntrean({ id, role }: Pengguna) {
  const [kotak, ditarik, diajukan, { draf, antre }] = await Promise.all([
    bacaSalinanKotak(id),
    bacaDitarik(id),
    bacaDiajukan(id),
    bacaDrafDanAntre(id),
  ]);
  const baris = susunBarisEksekutor({
    kotak: tugasDenganSemuaLaporan(kotak, ditarik).map((tugas) => ({
      ...tugas,
      dilaporkan: diajukan.some((laporan) => menjawab(laporan, pekerjaanTugas(tugas))),
    })),
    draf,
    antre,
    role,
    hariIni: todayWita(),
    // Only a follower's queue has a row for work that somebody has reported.
    pemantau: true,
    // Neither matters to work with a due day.
    temuanOpen: [],
    posisi: null,
  });
  const barisTugas = ({ kunci }: TugasPengingat) => baris.find((satu) => satu.kunci === kunci);
  const laporan = ({ sumber, id }: TugasPengingat) =>
    laporanMenungguUntuk(antre, sumber === 'WO' ? { workOrderId: id } : { temuanId: id });
  return { adaKotak: kotak.length > 0, barisTugas, laporan };
}

/** Whether the patrol that was still open has ended on this phone. */
function patroliBerakhir(userId: string): boolean {
  const { siap, userId: pemilik, aktifTier } = useSesiInspeksi.getState();
  return siap && pemilik === userId && aktifTier[1] === null;
}

/**
 * What there is to be reminded of, without the work that was reported, as far as this phone knows, and without a patrol that
 * has ended. The same object when all of it is left.
 */
export async function belumDilaporkan(bahan: BahanJadwal, pengguna: Pengguna): Promise<BahanJadwal> {
  const { tugas = [], inspeksi } = bahan;
  if (inspeksi?.sesi && patroliBerakhir(pengguna.id)) return { ...bahan, inspeksi: { ...inspeksi, sesi: null } };
  // A patrol is saved result by result, and its reminders need no queue.
  if (tugas.length === 0) return bahan;
  const antrean = await bacaAntrean(pengguna);
  const sisa = tugas.filter(({ kunci }) => {
    const satu = tugasDariKunci(kunci);
    if (!satu) return true;
    const baris = antrean.barisTugas(satu);
    // The phone keeps only the first tasks of a long box.
    return baris ? tugasDiingatkan([baris]).length > 0 : antrean.laporan(satu) !== 'menunggu';
  });
  return sisa.length < tugas.length ? { ...bahan, tugas: sisa } : bahan;
}
