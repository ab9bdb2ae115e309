import { ruteSesiAktif } from '@/features/inspeksi-rutin/aturan/sesi';
import { useSesiInspeksi } from '@/features/inspeksi-rutin/data/sesi';
import { bacaSalinanKotak } from '@/features/work-order/data/dilaporkan';
import { laporanMenungguUntuk } from '@/features/work-order/data/laporan-menunggu';
import { ruteDetailTugas, ruteMulaiDariDaftar } from '@/features/work-order/tugas/rute';
import type { Alamat } from '@/shared/ui/alamat';

import { bacaAntreEksekutor } from '../antrean/data';
import { parameterRute, type AntreEksekutor } from '../antrean/kunci';
import type { JadwalPengingat } from './jadwal';

/** What the form at an address would report. */
function sasaranForm(rute: string) {
  const parameter = parameterRute(rute);
  return { workOrderId: parameter.get('workOrderId'), temuanId: parameter.get('fromTemuan') };
}

const dilaporkan = (rute: string, antre: readonly AntreEksekutor[]): boolean =>
  laporanMenungguUntuk(antre, sasaranForm(rute)) !== 'tidak-ada';

/**
 * Where a tapped reminder leads now. It may lie among the phone's notices until after its work was reported or cancelled. Its
 * form would then report the same work twice, or work that nobody wants.
 */
export async function tujuanPengingat(rute: Alamat, { id, role }: { id: string; role: string }): Promise<Alamat> {
  const { workOrderId, temuanId } = sasaranForm(rute);
  const detail = ruteDetailTugas(
    workOrderId ? { sumber: 'WO', id: workOrderId } : { sumber: 'TEMUAN', id: temuanId ?? '' },
  );
  if (dilaporkan(rute, await bacaAntreEksekutor(id))) return detail;
  const kotak = await bacaSalinanKotak(id);
  if (kotak.length === 0) return rute;
  const tugas = kotak.find((satu) =>
    workOrderId ? satu.id === workOrderId : !!temuanId && satu.temuanId === temuanId,
  );
  // What has left the box was cancelled, or done by somebody else: its own screen says so.
  if (!tugas) return detail;
  return ruteMulaiDariDaftar(tugas, role) ? rute : ruteDetailTugas(tugas);
}

/** Whether the patrol of which a reminder says that it still runs has ended on this phone. */
function patroliBerakhir(rute: string, userId: string): boolean {
  const { siap, userId: pemilik, aktifTier } = useSesiInspeksi.getState();
  return rute === ruteSesiAktif(1) && siap && pemilik === userId && aktifTier[1] === null;
}

/** The reminders of work that this phone has no report of, and of a patrol that still runs. */
export async function belumDilaporkan(jadwal: readonly JadwalPengingat[], userId: string): Promise<JadwalPengingat[]> {
  const antre = await bacaAntreEksekutor(userId);
  return jadwal.filter(({ data: { rute } }) => !dilaporkan(rute, antre) && !patroliBerakhir(rute, userId));
}
