import { useCallback } from 'react';

import { useAuth } from '@/shared/auth/store';
import { useMutationsForResource } from '@/shared/mutation-queue/hooks';
import { UNSETTLED } from '@/shared/mutation-queue/row';
import type { Alamat } from '@/shared/ui/alamat';
import { ingatPerObjek } from '@/shared/util/ingat';

import { laporanDikembalikan } from '../aturan';
import type { DetailWorkOrder } from '../rekaman';
import { menjawab, pekerjaanTugas, type Pekerjaan } from '../tugas/dijawab';
import type { ItemTugas } from '../tugas/item';
import { pekerjaanDariKunci, type AntreEksekutor, type ModulDraf } from '../tugas/kunci';
import { ruteMulaiDariDaftar } from '../tugas/rute';
import { useAntreEksekutor } from './laporan-di-hp';

/**
 * Whether a report of some work is still on this phone. "gagal" means that the server has refused each of them, and "diterima"
 * that it has one, which only its lists may not show yet.
 */
export type LaporanMenunggu = 'tidak-ada' | 'menunggu' | 'diterima' | 'gagal';

/** The reports by what they name. The map asks for each of thousands of findings, and after weeks without a signal hundreds wait. */
const menurutPekerjaan = ingatPerObjek((antre: readonly AntreEksekutor[]) => {
  const peta = new Map<string | null, AntreEksekutor[]>();
  for (const satu of antre) {
    for (const nama of [satu.kunci.wo, ...satu.kunci.lain]) peta.set(nama, [...(peta.get(nama) ?? []), satu]);
  }
  peta.delete(null);
  return peta;
});

function laporanUntuk(antre: readonly AntreEksekutor[], pekerjaan: Pekerjaan): AntreEksekutor[] {
  const peta = menurutPekerjaan(antre);
  const { workOrderId = null, temuanId } = pekerjaan;
  return [...(peta.get(workOrderId) ?? []), ...(peta.get(`temuan:${temuanId}`) ?? [])].filter((satu) =>
    menjawab(pekerjaanDariKunci(satu.kunci), pekerjaan),
  );
}

export function laporanMenungguUntuk(antre: readonly AntreEksekutor[], pekerjaan: Pekerjaan): LaporanMenunggu {
  const laporan = laporanUntuk(antre, pekerjaan);
  if (laporan.length === 0) return 'tidak-ada';
  if (laporan.some(({ gagal, diterima }) => !gagal && !diterima)) return 'menunggu';
  return laporan.some(({ diterima }) => diterima) ? 'diterima' : 'gagal';
}

/**
 * Answers for any work order, task or finding whether the user has filed a report that the server doesn't show yet. Such
 * work must not be offered again. The function changes when the outbox does.
 */
export function useLaporanMenunggu(): (pekerjaan: Pekerjaan) => LaporanMenunggu {
  const antre = useAntreEksekutor();
  return useCallback((pekerjaan) => laporanMenungguUntuk(antre, pekerjaan), [antre]);
}

/** The ids of the reports that the user has filed of a work order, as far as the outbox knows them. */
export function useIdLaporanDiHp({ id, temuanId }: DetailWorkOrder): string[] {
  return laporanUntuk(useAntreEksekutor(), { workOrderId: id, temuanId }).map((laporan) => laporan.id);
}

/**
 * Where the user's own report of some work opens while it waits on this phone. No list of the server has it yet, and whoever has
 * made a mistake in it comes back to its work first.
 */
export function useRuteLaporanMenunggu(pekerjaan: Pekerjaan): `/${ModulDraf}/${string}` | null {
  const laporan = laporanUntuk(useAntreEksekutor(), pekerjaan);
  const menunggu = laporan.filter(({ gagal, diterima }) => !gagal && !diterima).at(-1);
  return menunggu ? `/${menunggu.modul}/${encodeURIComponent(menunggu.id)}` : null;
}

/** Whether the user's correction of the report that was sent back is still on this phone. */
export function useKoreksiMenunggu(wo: DetailWorkOrder): LaporanMenunggu {
  const userId = useAuth(({ user }) => user?.id);
  const perubahan = useMutationsForResource(wo.modul, laporanDikembalikan(wo)?.id);
  const belum = perubahan.filter(({ user_id, status }) => user_id === userId && UNSETTLED.includes(status));
  if (belum.length === 0) return 'tidak-ada';
  return belum.some(({ status }) => status === 'conflict') ? 'gagal' : 'menunggu';
}

/**
 * Answers with the form that starts work on a task, or null when this role can't start it now: also while a report of it
 * still waits on this phone.
 */
export function useRuteMulai(role: string | null | undefined): (tugas: ItemTugas) => Alamat | null {
  const laporanMenunggu = useLaporanMenunggu();
  return useCallback(
    (tugas) => (laporanMenunggu(pekerjaanTugas(tugas)) === 'tidak-ada' ? ruteMulaiDariDaftar(tugas, role) : null),
    [laporanMenunggu, role],
  );
}
