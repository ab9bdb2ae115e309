import { useEffect } from 'react';

import { appState } from '@/platform/app-state';
import { useAuth } from '@/shared/auth/store';
import { onRecordChanged } from '@/shared/mutation-queue/acara';
import { useSaatTerjaga } from '@/shared/ui/istirahat';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

import { tandaJadwal, type JadwalPengingat } from './jadwal';
import { belumDilaporkan } from './sudah-dilaporkan';
import { segarkanIzinPengingatFokus, terapkanPengingatFokus, useIzinPengingat } from './terapkan';

/**
 * Keeps the phone's reminders equal to this schedule for as long as the screen is there. Switching them off cancels none:
 * whoever does that calls `batalkanPengingatFokus`.
 */
export function usePengingatFokus(jadwalTerbaru: readonly JadwalPengingat[], sudahAktif: boolean): void {
  // A covered queue rests. Its old tasks with a new clock would bring back the reminders of what was reported meanwhile.
  const { jadwal, aktif } = useSaatTerjaga({ jadwal: jadwalTerbaru, aktif: sudahAktif });
  const izin = useIzinPengingat((keadaan) => keadaan.izin);
  const tanda = aktif && izin !== null ? `${izin ? 'izin' : 'tanpa-izin'}\n${tandaJadwal(jadwal)}` : null;
  const terapkan = useFungsiStabil(() => terapkanPengingatFokus(jadwal));

  useEffect(() => {
    if (tanda !== null) void terapkan();
  }, [tanda, terapkan]);

  // Work is often reported while other screens cover this one, and a covered screen isn't drawn again.
  const lepasDilaporkan = useFungsiStabil(async () => {
    const { user } = useAuth.getState();
    if (tanda === null || !user) return;
    const sisa = await belumDilaporkan(jadwal, user).catch(() => jadwal);
    if (sisa.length < jadwal.length) await terapkanPengingatFokus(sisa);
  });
  useEffect(
    () =>
      onRecordChanged(({ where }) => {
        if (where === 'outbox') void lepasDilaporkan();
      }),
    [lepasDilaporkan],
  );

  useEffect(() => {
    void segarkanIzinPengingatFokus();
    return appState.subscribe((keadaan) => {
      if (keadaan === 'active') void segarkanIzinPengingatFokus();
    });
  }, []);
}
