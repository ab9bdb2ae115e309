import { useEffect, useRef, useState } from 'react';

import type { Koordinat } from '@/shared/geo/koordinat';
import { useUserLocation } from '@/shared/lokasi/use-user-location';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

import { kasar } from './aturan';

interface Opsi {
  terbang: (tujuan: Koordinat) => void;
  /** Goes there as soon as the position is known. */
  sejakAwal: boolean;
  /** The pin stands on a place that was chosen. */
  terpilih: boolean;
}

/** Takes the map to where the user stands. */
export function useMenujuSaya({ terbang, sejakAwal, terpilih }: Opsi) {
  const { location, isRequested, error, refetch } = useUserLocation({ hanyaKini: true });
  const ditunggu = useRef(sejakAwal);
  const [pernahDiminta, setPernahDiminta] = useState(sejakAwal);
  const pergi = useFungsiStabil(terbang);

  useEffect(() => {
    if (!location || !ditunggu.current) return;
    ditunggu.current = isRequested || kasar(location);
    pergi(location);
  }, [location, isRequested, pergi]);

  // What the phone finds after a failure comes when nobody expects it, and would take a chosen place away.
  useEffect(() => {
    if (error && terpilih) ditunggu.current = false;
  }, [error, terpilih]);

  return {
    location,
    isRequested,
    /** Of no interest to who only looks at the map. */
    error: pernahDiminta ? error : null,
    menuju(): void {
      if (location) {
        ditunggu.current = kasar(location);
        pergi(location);
        return;
      }
      ditunggu.current = true;
      setPernahDiminta(true);
      void refetch();
    },
    /** Stops waiting for the position, because the user has moved the map. */
    batalMenuju(this: void): void {
      ditunggu.current = false;
    },
  };
}
