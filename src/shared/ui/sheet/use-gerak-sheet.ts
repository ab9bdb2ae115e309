import { useCallback, useLayoutEffect, useRef, useState } from 'react';
import { Easing, useAnimatedReaction, useSharedValue, withSpring, withTiming } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';

import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

import { PARKIR } from './tarikan';

const PEGAS_BUKA = { duration: 300, dampingRatio: 1 };
const KURVA_TUTUP = { duration: 200, easing: Easing.bezier(0.23, 1, 0.32, 1) };

/** Closer than this, the sheet stands still to the eye. The spring takes as long again for the rest. */
const HAMPIR_SAMPAI = 8;

/** If the owner hasn't closed the sheet after this many milliseconds, it slides back in. */
const TUNGGU_PEMILIK = 120;

export type GerakSheet = ReturnType<typeof useGerakSheet>;

/** Slides the sheet in and out as its owner wishes. */
export function useGerakSheet(terbuka: boolean, onClose: () => void) {
  const sheetY = useSharedValue(PARKIR);
  const [diam, ubahDiam] = useState(false);
  // Whether the sheet has come to its place since it was opened: until then nobody can have read what lies under his finger.
  const [sampai, ubahSampai] = useState(false);
  if (diam && !sampai) ubahSampai(true);
  // The animation thread may report a moment after the sheet was closed. The next opening would then take taps at once.
  const setDiam = useFungsiStabil((baru: boolean) => ubahDiam(baru && terbuka));
  const saatHampirSampai = useFungsiStabil(() => ubahSampai(terbuka));
  useAnimatedReaction(
    () => sheetY.get() < HAMPIR_SAMPAI,
    (hampir, sebelumnya) => {
      if (hampir && !sebelumnya) scheduleOnRN(saatHampirSampai);
    },
  );
  const sedangDilempar = useRef(false);

  const buka = useCallback(() => {
    sedangDilempar.current = false;
    sheetY.set(
      withSpring(0, PEGAS_BUKA, (selesai) => {
        if (selesai) scheduleOnRN(setDiam, true);
      }),
    );
  }, [sheetY, setDiam]);

  useLayoutEffect(() => {
    if (!terbuka) return;
    buka();
    return () => {
      ubahDiam(false);
      ubahSampai(false);
      if (!sedangDilempar.current) sheetY.set(withTiming(PARKIR, KURVA_TUTUP));
    };
  }, [terbuka, buka, sheetY]);

  const kembaliBilaDitolak = useFungsiStabil(() => {
    if (terbuka) buka();
  });
  /** Closes the sheet after a drag has already moved it off the screen. */
  const tutupDariGesture = useFungsiStabil(() => {
    sedangDilempar.current = true;
    onClose();
    setTimeout(kembaliBilaDitolak, TUNGGU_PEMILIK);
  });

  return { sheetY, diam: diam && terbuka, setDiam, sampai, tutupDariGesture };
}
