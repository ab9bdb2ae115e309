import { useEffect, useMemo, useRef } from 'react';

import { appState } from '@/platform/app-state';
import type { DeviceLocation } from '@/platform/location/types';
import type { KeadaanLokasi } from '@/shared/lokasi/pengamat';
import { MINUTE_MS } from '@/shared/util/durasi';
import { elapsed } from '@/shared/util/elapsed';

import { kasar, memperjelas } from './pemilih/aturan';

/** A form in which a point is typed or chosen. */
interface FormTitik {
  read: () => { latitude: string; longitude: string; koordinatSource?: string | null };
}

interface Permintaan {
  /** By `elapsed`. */
  sejak: number;
  /** The form's point then. The request ends when it is another one, or was confirmed on the map. */
  titik: string;
  /** The answer, if that was rough. The exact position may still follow. */
  perkiraan?: DeviceLocation;
}

/** So long a position is waited for. Nobody walks further in that time than a rough one is off. */
const BERLAKU_MS = MINUTE_MS;

/**
 * Lets the phone's position take the place of a form's point, once for each request and only if the point is still what it was then.
 * After a rough answer the exact position follows, but not that of the next job. `error` is that of the search.
 */
export function useMintaPosisi(form: FormTitik, error: unknown) {
  const permintaan = useRef<Permintaan>(null);

  // What the phone finds after a failure may be another place. It only helps a form that has no point.
  useEffect(() => {
    if (error && form.read().latitude) permintaan.current = null;
  }, [error, form]);

  // Who puts the phone away may drive on. While the answer is awaited, it can also be a question of Android's that covers the app.
  useEffect(
    () =>
      appState.subscribe(() => {
        if (permintaan.current?.perkiraan) permintaan.current = null;
      }),
    [],
  );

  return useMemo(() => {
    function titik(): string {
      const { latitude, longitude, koordinatSource } = form.read();
      return `${latitude} ${longitude} ${koordinatSource}`;
    }
    function minta(perkiraan?: DeviceLocation): void {
      permintaan.current = { sejak: elapsed(), titik: titik(), perkiraan };
    }
    /** For each position that has come: calls `pakai` when it is to be taken. */
    function terima(
      { isRequested, location }: Pick<KeadaanLokasi, 'isRequested' | 'location'>,
      pakai: () => void,
    ): void {
      const lama = permintaan.current;
      const lewat = lama && elapsed() - lama.sejak > BERLAKU_MS && form.read().latitude;
      if (!location || lama?.titik !== titik() || lewat) return void (permintaan.current = null);
      if (lama.perkiraan && !memperjelas(lama.perkiraan, location)) return;
      permintaan.current = null;
      pakai();
      // The app's own search may find a rough position before the one that was asked for.
      if (isRequested) minta();
      else if (kasar(location)) minta(location);
    }
    return { minta, terima };
  }, [form]);
}
