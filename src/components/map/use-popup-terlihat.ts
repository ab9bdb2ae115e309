import { useEffect, useRef } from 'react';

import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

import type { PopupTerukur } from './Anotasi';
import type { Kamera } from './kamera';
import { geserAgarTerlihat, ruangPopup } from './popup/geser';
import type { OSMMapProps } from './props';
import type { Pilihan } from './use-pilihan';

interface Bahan extends Pick<OSMMapProps, 'tertutup' | 'onPopupChange'> {
  kamera: Kamera;
  pilihan: Pilihan;
  interactive: boolean;
}

/** Moves the map until the open popup can be seen whole. A flight that is under way ends first. */
export function usePopupTerlihat({ kamera, pilihan, tertutup, interactive, onPopupChange }: Bahan) {
  const ukuranPeta = useRef<{ lebar: number; tinggi: number } | null>(null);
  const terukur = useRef<PopupTerukur | null>(null);
  const isTerbuka = pilihan.popupMarker !== null || pilihan.popupGaris !== null;
  const nomor = isTerbuka ? pilihan.nomor : null;
  useEffect(() => onPopupChange?.(nomor), [nomor, onPopupChange]);

  const perlihatkan = useFungsiStabil(() => {
    const popup = terukur.current;
    const map = kamera.peta();
    if (!popup || !map || !isTerbuka || !interactive || !ukuranPeta.current) return;
    void geserAgarTerlihat({ ...popup, map, ukuranPeta: ukuranPeta.current, tertutup });
  });

  return {
    catatUkuran(lebar: number, tinggi: number): void {
      ukuranPeta.current = { lebar, tinggi };
    },
    ruang: () => (ukuranPeta.current ? ruangPopup(ukuranPeta.current.tinggi, tertutup) : Infinity),
    saatTerukur: (popup: PopupTerukur): void => {
      terukur.current = popup;
      void kamera.tiba().then(perlihatkan);
    },
    /** A flight to the popup's own place may take the popup behind a bar. One to elsewhere leaves it. */
    saatTerbang: useFungsiStabil((lat: number, lng: number): void => {
      const di = terukur.current?.at;
      if (di && di[0] === lng && di[1] === lat) void kamera.tiba().then(perlihatkan);
    }),
  };
}
