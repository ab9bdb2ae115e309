import { useEffect, useState } from 'react';

import { geolocation } from '@/platform/location';
import type { Address } from '@/platform/location/types';
import { jarakKeJalurMeter } from '@/shared/geo/jarak';
import type { Koordinat } from '@/shared/geo/koordinat';
import { log } from '@/shared/monitoring/log';
import { adaJaringan, useAdaJaringan } from '@/shared/network/net';
import { dalamBatasDiDepan } from '@/shared/util/batas-di-depan';
import { samaDangkal } from '@/shared/util/pembanding';

import { alamatTerdekat, RADIUS_PENGGANTI_METER, simpanAlamat } from './alamat-tersimpan';

/** An address is looked up only after the point has rested this long. */
const JEDA_MS = 800;
/** So long a photo's stamp waits for its address. */
const TUNGGU_ALAMAT_MS = 3000;

interface HasilAlamat {
  address: string | null;
  isLoading: boolean;
  error: string | null;
}

interface Keadaan extends HasilAlamat {
  /** Where the address is. */
  lat: number;
  lng: number;
}

const BELUM_ADA: Keadaan = { address: null, isLoading: false, error: null, lat: NaN, lng: NaN };

/** What the geocoder said since the app was started, by the point to about 11 m. */
const diingat = new Map<string, string>();

export function formatAddress({ street, name, district, subregion, city, region }: Address): string {
  const bagian = [street || name, district || subregion, city || region].filter(Boolean);
  return bagian.filter((satu, i) => satu !== bagian[i - 1]).join(', ') || 'Lokasi tidak dikenal';
}

async function tanyaAlamat(latitude: number, longitude: number): Promise<Pick<HasilAlamat, 'address' | 'error'>> {
  try {
    // Without a network a phone looks for an address in vain, and then rests from it.
    if (!adaJaringan()) throw new Error('Alamat belum bisa dicari tanpa jaringan.');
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
    // The old address is dropped, or it would be stamped on photos of the new place.
    return { address: null, error: (gagal instanceof Error && gagal.message) || 'reverse geocode gagal' };
  }
}

/**
 * The address of a point that doesn't move, or null. On a weak signal the answer may never come, and after some seconds that
 * of a place nearby stands in. Never fails.
 */
export async function alamatTitik({ latitude, longitude }: Koordinat): Promise<string | null> {
  const diketahui = diingat.get(kunciPosisi(latitude, longitude));
  if (diketahui !== undefined) return diketahui;
  const jawaban = await dalamBatasDiDepan(tanyaAlamat(latitude, longitude), TUNGGU_ALAMAT_MS);
  return jawaban ? jawaban.address : alamatTerdekat(latitude, longitude);
}

const kunciPosisi = (latitude: number, longitude: number) => `${latitude.toFixed(4)},${longitude.toFixed(4)}`;

/** Looks the address up. Returns the function that cancels the search. */
function cariAlamat(latitude: number, longitude: number, tampilkan: (perubahan: Partial<Keadaan>) => void): () => void {
  let dicari = true;
  const jeda = setTimeout(() => {
    tampilkan({ isLoading: true, error: null });
    void tanyaAlamat(latitude, longitude).then((jawaban) => {
      if (dicari) tampilkan({ ...jawaban, lat: latitude, lng: longitude, isLoading: false });
    });
  }, JEDA_MS);
  return () => {
    dicari = false;
    clearTimeout(jeda);
    tampilkan({ isLoading: false });
  };
}

/**
 * The address of a point, as short as a photo's stamp needs it. The last one stays until there is a new one, but not when
 * it has become that of another place: a photo taken in that moment would carry it.
 */
export function useReverseGeocode(latitude: number | null, longitude: number | null, enabled = true): HasilAlamat {
  const [{ lat, lng, ...hasil }, setKeadaan] = useState(BELUM_ADA);
  // What can't be found without a network is looked up when it is back.
  const tersambung = useAdaJaringan();
  useEffect(() => {
    if (!enabled) return;
    const tampilkan = (perubahan: Partial<Keadaan>) =>
      setKeadaan((lama) => {
        const baru = { ...lama, ...perubahan };
        return samaDangkal(lama, baru) ? lama : baru;
      });
    if (latitude === null || longitude === null || Number.isNaN(latitude + longitude)) {
      return tampilkan({ address: null });
    }
    const address = diingat.get(kunciPosisi(latitude, longitude));
    if (address !== undefined) return tampilkan({ address, error: null, lat: latitude, lng: longitude });
    return cariAlamat(latitude, longitude, tampilkan);
  }, [latitude, longitude, enabled, tersambung]);

  const disini = jarakKeJalurMeter(latitude ?? NaN, longitude ?? NaN, [[lat, lng]]) <= RADIUS_PENGGANTI_METER;
  return disini || !enabled ? hasil : { ...hasil, address: null };
}
