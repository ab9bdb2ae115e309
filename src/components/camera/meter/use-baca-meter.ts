import { useEffect, useState, type RefObject } from 'react';

import type { MeterKind } from '@/shared/ocr/meter';
import { readMeterFrame } from '@/shared/ocr/meter-frame';
import { hapticSuccess } from '@/shared/ui/haptics';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

import type { GiliranKamera } from '../giliran-kamera';
import type { PeganganKamera } from '../permukaan/types';
import { BELUM_TERBACA, catatBacaan } from './bacaan';

const BINGKAI_PERTAMA_MS = 600;
const IRAMA_BINGKAI_MS = 1200;

/** Reads the meter in front of the camera again and again, until its value is stable. Without a kind it does nothing. */
export function useBacaMeter(
  kind: MeterKind | undefined,
  kamera: RefObject<PeganganKamera | null>,
  giliran: GiliranKamera,
) {
  const [bacaan, setBacaan] = useState(BELUM_TERBACA);

  const catat = useFungsiStabil((nilai: number | null) => {
    // From the press of the shutter on, the value stays the one that the user saw.
    if (!kamera.current || giliran.diklaim()) return;
    const baru = catatBacaan(bacaan, nilai);
    setBacaan(baru);
    if (baru.terkunci !== null) hapticSuccess();
  });

  const kerjakanFrame = useFungsiStabil(() => {
    const pegangan = kamera.current;
    if (!kind || !pegangan || bacaan.terkunci !== null) return;
    giliran.untukBingkai(async () => {
      const terbaca = await readMeterFrame(await pegangan.ambilBingkaiOcr(), kind);
      catat(terbaca?.value ?? null);
    });
  });

  useEffect(() => {
    if (!kind) return;
    let jeda = setTimeout(function detak() {
      jeda = setTimeout(detak, IRAMA_BINGKAI_MS);
      kerjakanFrame();
    }, BINGKAI_PERTAMA_MS);
    return () => clearTimeout(jeda);
  }, [kind, kerjakanFrame]);

  return { bacaan, reset: () => setBacaan(BELUM_TERBACA) };
}
