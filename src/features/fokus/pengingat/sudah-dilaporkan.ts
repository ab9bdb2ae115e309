import { laporanMenungguUntuk } from '@/features/work-order/data/laporan-menunggu';
import { ruteDetailTugas } from '@/features/work-order/tugas/rute';
import type { Alamat } from '@/shared/ui/alamat';

import { bacaAntreEksekutor } from '../antrean/data';
import { parameterRute, type AntreEksekutor } from '../antrean/kunci';
import type { JadwalPengingat } from './jadwal';

/** The task whose form an address opens, if this phone has a report of it already; else null. */
function tugasDilaporkan(rute: string, antre: readonly AntreEksekutor[]): Alamat | null {
  const parameter = parameterRute(rute);
  const [workOrderId, temuanId] = [parameter.get('workOrderId'), parameter.get('fromTemuan')];
  if (laporanMenungguUntuk(antre, { workOrderId, temuanId }) === 'tidak-ada') return null;
  return ruteDetailTugas(workOrderId ? { sumber: 'WO', id: workOrderId } : { sumber: 'TEMUAN', id: temuanId ?? '' });
}

/**
 * Where a tapped reminder leads now. It may lie among the phone's notices until after its work was reported, and its form
 * would report the same work twice.
 */
export async function tujuanPengingat(rute: Alamat, userId: string): Promise<Alamat> {
  return tugasDilaporkan(rute, await bacaAntreEksekutor(userId)) ?? rute;
}

/** The reminders of work that this phone has no report of. */
export async function belumDilaporkan(jadwal: readonly JadwalPengingat[], userId: string): Promise<JadwalPengingat[]> {
  const antre = await bacaAntreEksekutor(userId);
  return jadwal.filter(({ data }) => tugasDilaporkan(data.rute, antre) === null);
}
