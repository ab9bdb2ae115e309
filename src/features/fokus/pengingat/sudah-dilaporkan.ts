import { KIND_CACHE_KOTAK_TUGAS } from '@/features/work-order/data/kunci';
import { laporanMenungguUntuk } from '@/features/work-order/data/laporan-menunggu';
import { normalisasiItemTugas } from '@/features/work-order/tugas/item';
import { ruteDetailTugas, ruteMulaiDariDaftar } from '@/features/work-order/tugas/rute';
import { readCachedList } from '@/shared/offline/list-cache';
import type { Alamat } from '@/shared/ui/alamat';
import { parseJson } from '@/shared/util/json';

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

/** The task, as the phone's copy of the task box has it. */
async function bacaTugas(rute: string, userId: string) {
  const { workOrderId, temuanId } = sasaranForm(rute);
  const salinan = await readCachedList(KIND_CACHE_KOTAK_TUGAS, userId);
  return salinan
    .map(({ data }) => normalisasiItemTugas(parseJson(data)))
    .find((tugas) => tugas && (workOrderId ? tugas.id === workOrderId : !!temuanId && tugas.temuanId === temuanId));
}

/**
 * Where a tapped reminder leads now. It may lie among the phone's notices until after its work was reported, and its form
 * would report the same work twice.
 */
export async function tujuanPengingat(rute: Alamat, { id, role }: { id: string; role: string }): Promise<Alamat> {
  const { workOrderId, temuanId } = sasaranForm(rute);
  if (dilaporkan(rute, await bacaAntreEksekutor(id))) {
    return ruteDetailTugas(workOrderId ? { sumber: 'WO', id: workOrderId } : { sumber: 'TEMUAN', id: temuanId ?? '' });
  }
  const tugas = await bacaTugas(rute, id);
  return tugas && !ruteMulaiDariDaftar(tugas, role) ? ruteDetailTugas(tugas) : rute;
}

/** The reminders of work that this phone has no report of. */
export async function belumDilaporkan(jadwal: readonly JadwalPengingat[], userId: string): Promise<JadwalPengingat[]> {
  const antre = await bacaAntreEksekutor(userId);
  return jadwal.filter(({ data }) => !dilaporkan(data.rute, antre));
}
