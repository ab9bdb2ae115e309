import { useEffect, useState } from 'react';

import { geolocation } from '@/platform/location';
import type { Address } from '@/platform/location/types';
import { log } from '@/shared/monitoring/log';
import { samaDangkal } from '@/shared/sync/pembanding';

import { alamatTerdekat, simpanAlamat } from './alamat-tersimpan';

/** A point that moves is only looked up where it rests. */
const JEDA_MS = 800;

interface HasilAlamat {
  address: string | null;
  isLoading: boolean;
  error: string | null;
}

/** What the geocoder said since the app was started, by the point to about 11 m. */
const diingat = new Map<string, string>();

export function formatAddress({ street, name, district, subregion, city, region }: Address): string {
  const bagian = [street || name, district || subregion, city || region].filter(Boolean);
  return bagian.filter((satu, i) => satu !== bagian[i - 1]).join(', ') || 'Lokasi tidak dikenal';
}

async function tanyaAlamat(latitude: number, longitude: number): Promise<Pick<HasilAlamat, 'address' | 'error'>> {
  try {
    const [pertama] = await geolocation.reverseGeocode({ latitude, longitude });
    if (!pertama) return { address: await alamatTerdekat(latitude, longitude), error: null };
    const address = formatAddress(pertama);
    diingat.set(kunciPosisi(latitude, longitude), address);
    void simpanAlamat(latitude, longitude, address);
    return { address, error: null };
  } catch (gagal) {
    const address = await alamatTerdekat(latitude, longitude);
    if (address !== null) return { address, error: null };
    log.warn('reverse geocode failed', { error: gagal, latitude, longitude });
    // The address of the last place would be stamped on the photos of this one.
    return { address: null, error: (gagal instanceof Error && gagal.message) || 'reverse geocode gagal' };
  }
}

const kunciPosisi = (latitude: number, longitude: number) => `${latitude.toFixed(4)},${longitude.toFixed(4)}`;

/** Returns the function that gives the search up. */
function cariAlamat(
  latitude: number,
  longitude: number,
  tampilkan: (perubahan: Partial<HasilAlamat>) => void,
): () => void {
  let dicari = true;
  const jeda = setTimeout(() => {
    tampilkan({ isLoading: true, error: null });
    void tanyaAlamat(latitude, longitude).then((jawaban) => dicari && tampilkan({ ...jawaban, isLoading: false }));
  }, JEDA_MS);
  return () => {
    dicari = false;
    clearTimeout(jeda);
    tampilkan({ isLoading: false });
  };
}

/** The address of a point, as short as a photo's stamp needs it. The last one stays until there is a new one. */
export function useReverseGeocode(latitude: number | null, longitude: number | null, enabled = true): HasilAlamat {
  const [hasil, setHasil] = useState<HasilAlamat>({ address: null, isLoading: false, error: null });
  useEffect(() => {
    if (!enabled) return;
    const tampilkan = (perubahan: Partial<HasilAlamat>) =>
      setHasil((lama) => {
        const baru = { ...lama, ...perubahan };
        return samaDangkal(lama, baru) ? lama : baru;
      });
    if (latitude === null || longitude === null || Number.isNaN(latitude + longitude)) {
      return tampilkan({ address: null });
    }
    const address = diingat.get(kunciPosisi(latitude, longitude));
    if (address !== undefined) return tampilkan({ address, error: null });
    return cariAlamat(latitude, longitude, tampilkan);
  }, [latitude, longitude, enabled]);
  return hasil;
}
