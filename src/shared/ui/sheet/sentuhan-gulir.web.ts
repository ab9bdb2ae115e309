import { useEffect } from 'react';
import type { ScrollView } from 'react-native';

import { GESER_MULAI, GESER_SAMPING } from './tarikan';
import type { Tarikan } from './use-tarikan';

/** Pixels per second over the last tenth of one. */
function lajuJari(jejak: readonly { y: number; saat: number }[]): number {
  const akhir = jejak.at(-1);
  const awal = akhir && jejak.find(({ saat }) => akhir.saat - saat < 100);
  return awal && akhir.saat > awal.saat ? ((akhir.y - awal.y) / (akhir.saat - awal.saat)) * 1000 : 0;
}

/**
 * When a browser begins to scroll, it ends the finger's pointer events and with them the gesture library's drag. The
 * touch events go on, so they move the sheet for a finger that came down on the list.
 */
export function useSentuhanGulir(gulir: ScrollView | null, tarikan: Tarikan): void {
  useEffect(() => {
    if (!gulir) return;
    const daftar = gulir as unknown as HTMLElement;
    let asal: Touch | undefined;
    let menarik = false;
    let jejak: { y: number; saat: number }[] = [];

    const pendengar = {
      pointerdown: (event: PointerEvent) => {
        if (event.pointerType === 'touch') event.stopPropagation();
      },
      touchstart: ({ touches, timeStamp }: TouchEvent) => {
        if (menarik) tarikan.kembali(0);
        menarik = false;
        asal = touches.length === 1 ? touches[0] : undefined;
        jejak = asal ? [{ y: asal.clientY, saat: timeStamp }] : [];
      },
      touchmove: ({ touches, timeStamp }: TouchEvent) => {
        const jari = touches[0];
        if (!asal || !jari) return;
        tarikan.scrollY.set(daftar.scrollTop);
        jejak.push({ y: jari.clientY, saat: timeStamp });
        const geseran = jari.clientY - asal.clientY;
        if (menarik) {
          tarikan.ikuti(geseran);
        } else if (Math.abs(jari.clientX - asal.clientX) > GESER_SAMPING) {
          asal = undefined;
        } else if (geseran > GESER_MULAI) {
          menarik = true;
          asal = jari;
          tarikan.setDiam(false);
          tarikan.mulai(0);
        }
      },
      touchend: ({ changedTouches, timeStamp }: TouchEvent) => {
        const jari = changedTouches[0];
        if (menarik && asal && jari) {
          jejak.push({ y: jari.clientY, saat: timeStamp });
          tarikan.lepas(jari.clientY - asal.clientY, lajuJari(jejak));
        }
        menarik = false;
      },
      touchcancel: () => {
        if (menarik) tarikan.kembali(0);
        menarik = false;
      },
    };
    const putus = new AbortController();
    const pilihan = { passive: true, signal: putus.signal };
    for (const [jenis, dengar] of Object.entries(pendengar)) {
      daftar.addEventListener(jenis, dengar as EventListener, pilihan);
    }
    return () => putus.abort();
  }, [gulir, tarikan]);
}
