import { useQuery } from '@tanstack/react-query';
import { useCallback } from 'react';

import { geolocation } from '@/platform/location';
import { haversineDistanceMeters } from '@/shared/geo/jarak';
import type { Koordinat } from '@/shared/geo/koordinat';
import { useUserLocation } from '@/shared/lokasi/use-user-location';
import { TANPA_MENUNGGU } from '@/shared/network/net';
import { MINUTE_MS } from '@/shared/util/durasi';

import { formatJarakWo } from '../teks';

const UMUR_POSISI_MS = 10 * MINUTE_MS;
/** A rough position is good enough to say how far the way is. */
const AKURASI_BEBAS_METER = 100_000;

/** How far a point is from the phone, in words. Never asks for the permission, and never rejects. */
async function ukurJarak(titik: Koordinat): Promise<string | null> {
  try {
    if ((await geolocation.permission()) !== 'granted') return null;
    const diketahui = await geolocation.lastKnown({ maxAgeMs: UMUR_POSISI_MS, accuracyMeters: AKURASI_BEBAS_METER });
    const posisi = diketahui ?? (await geolocation.current('balanced'));
    return formatJarakWo(haversineDistanceMeters(posisi, titik)) || null;
  } catch {
    return null;
  }
}

/** Measures once for each visit of a point. Null until then, and where it can't be measured. */
export function useJarakKeLokasi(latitude: number | null, longitude: number | null): string | null {
  const { data = null } = useQuery({
    queryKey: ['jarak-ke-lokasi', latitude, longitude],
    queryFn: () => (latitude === null || longitude === null ? null : ukurJarak({ latitude, longitude })),
    staleTime: Infinity,
    gcTime: 0,
    ...TANPA_MENUNGGU,
  });
  return data;
}

/** Who walks a few steps needs no new order of work. */
const GESER_METER = 25;

/** Where the user is, as exactly as a list of tasks needs it. Followed only while the screen is in use. */
export function usePosisiTugas({ aktif }: { aktif: boolean }): Koordinat | null {
  const { location } = useUserLocation({
    autoFetch: aktif,
    accuracy: 'balanced',
    intervalMs: 10_000,
    distanceMeters: GESER_METER,
    minMoveMeters: GESER_METER,
  });
  return location;
}

/** Answers how far a point is from a position, in words, or null. */
export function useHitungJarak(posisi: Koordinat | null) {
  return useCallback(
    (latitude: number | null, longitude: number | null): string | null =>
      posisi && latitude !== null && longitude !== null
        ? formatJarakWo(haversineDistanceMeters(posisi, { latitude, longitude }))
        : null,
    [posisi],
  );
}
