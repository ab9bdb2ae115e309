import { useEffect } from 'react';

import { appState } from '@/platform/app-state';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

import { tandaJadwal, type JadwalPengingat } from './jadwal';
import { segarkanIzinPengingatFokus, terapkanPengingatFokus, useIzinPengingat } from './terapkan';

/**
 * Keeps the phone's reminders equal to this schedule for as long as the screen is there. Switching them off cancels none:
 * whoever does that calls `batalkanPengingatFokus`.
 */
export function usePengingatFokus(jadwal: readonly JadwalPengingat[], aktif: boolean): void {
  const izin = useIzinPengingat((keadaan) => keadaan.izin);
  const tanda = aktif && izin !== null ? `${izin ? 'izin' : 'tanpa-izin'}\n${tandaJadwal(jadwal)}` : null;
  const terapkan = useFungsiStabil(() => terapkanPengingatFokus(jadwal));

  useEffect(() => {
    if (tanda !== null) void terapkan();
  }, [tanda, terapkan]);

  useEffect(() => {
    void segarkanIzinPengingatFokus();
    return appState.subscribe((keadaan) => {
      if (keadaan === 'active') void segarkanIzinPengingatFokus();
    });
  }, []);
}
