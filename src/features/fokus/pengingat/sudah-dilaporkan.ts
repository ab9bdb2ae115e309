import { ruteSesiAktif } from '@/features/inspeksi-rutin/aturan/sesi';
import { useSesiInspeksi } from '@/features/inspeksi-rutin/data/sesi';
import { bacaSalinanKotak } from '@/features/work-order/data/dilaporkan';
import { bacaDiajukan, bacaDitarik } from '@/features/work-order/data/ditarik';
import { laporanMenungguUntuk } from '@/features/work-order/data/laporan-menunggu';
import { menjawabTugas, tugasDenganSemuaLaporan } from '@/features/work-order/tugas/dilaporkan';
import type { Role } from '@/shared/auth/roles';
import { todayWita } from '@/shared/util/wita';

import { bacaDrafDanAntre } from '../eksekutor/data';
import { susunBarisEksekutor, tugasDiingatkan } from '../eksekutor/susun';
import type { JadwalPengingat } from './jadwal';
import { tugasDariPengingat, type TugasPengingat } from './rute';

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
      dilaporkan: diajukan.some((laporan) => menjawabTugas(laporan, tugas)),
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
  const laporan = ({ id: workOrderId }: TugasPengingat) => laporanMenungguUntuk(antre, { workOrderId });
  return { adaKotak: kotak.length > 0, barisTugas, laporan };
}

/** Whether the patrol of which a reminder says that it still runs has ended on this phone. */
function patroliBerakhir(rute: string, userId: string): boolean {
  const { siap, userId: pemilik, aktifTier } = useSesiInspeksi.getState();
  return rute === ruteSesiAktif(1) && siap && pemilik === userId && aktifTier[1] === null;
}

/** The reminders of work that nobody has reported, as far as this phone knows, and of a patrol that still runs. */
export async function belumDilaporkan(
  jadwal: readonly JadwalPengingat[],
  pengguna: Pengguna,
): Promise<JadwalPengingat[]> {
  // A patrol is saved result by result, and its reminders need no queue.
  const antrean = jadwal.some(({ id }) => tugasDariPengingat(id)) ? await bacaAntrean(pengguna) : null;
  return jadwal.filter(({ id, data: { rute } }) => {
    const tugas = tugasDariPengingat(id);
    if (!tugas || !antrean) return !patroliBerakhir(rute, pengguna.id);
    const baris = antrean.barisTugas(tugas);
    // The phone keeps only the first tasks of a long box.
    return baris ? tugasDiingatkan([baris]).length > 0 : antrean.laporan(tugas) !== 'menunggu';
  });
}
