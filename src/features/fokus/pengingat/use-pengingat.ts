import { useEffect, useMemo } from 'react';

import { appState } from '@/platform/app-state';
import { useAuth } from '@/shared/auth/store';
import { followRecordChanges } from '@/shared/mutation-queue/acara';
import { useSaatTerjaga } from '@/shared/ui/istirahat';
import { SECOND_MS } from '@/shared/util/durasi';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

import { susunJadwalPengingat, tandaJadwal, type BahanJadwal } from './jadwal';
import { belumDilaporkan } from './sudah-dilaporkan';
import { segarkanIzinPengingatFokus, terapkanPengingatFokus, useIzinPengingat } from './terapkan';

/**
 * Keeps the phone's reminders equal to the schedule that is made of this, for as long as the screen is there. Switching them
 * off cancels none: whoever does that calls `batalkanPengingatFokus`.
 */
export function usePengingatFokus(bahanTerbaru: BahanJadwal, sudahAktif: boolean): void {
  // A covered queue rests. Its old tasks with a new clock would bring back the reminders of what was reported meanwhile.
  const { bahan, aktif } = useSaatTerjaga({ bahan: bahanTerbaru, aktif: sudahAktif });
  const jadwal = useMemo(() => susunJadwalPengingat(bahan), [bahan]);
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
    const sisa = await belumDilaporkan(bahan, user).catch(() => bahan);
    if (sisa !== bahan) await terapkanPengingatFokus(susunJadwalPengingat({ ...sisa, sekarang: Date.now() }));
  });
  useEffect(
    () => followRecordChanges(({ where }) => where === 'outbox', lepasDilaporkan, SECOND_MS),
    [lepasDilaporkan],
  );

  useEffect(() => {
    void segarkanIzinPengingatFokus();
    return appState.subscribe((keadaan) => {
      if (keadaan === 'active') void segarkanIzinPengingatFokus();
    });
  }, []);
}
