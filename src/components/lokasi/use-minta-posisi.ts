import { useEffect, useMemo, useRef } from 'react';

import type { KeadaanLokasi } from '@/shared/lokasi/pengamat';

/** A form in which a point is typed or chosen. */
interface FormTitik {
  read: () => { latitude: string; longitude: string };
}

/**
 * Lets the phone's position take the place of a form's point, once for each request and only if the point is still what it was then.
 * `error` is that of the search.
 */
export function useMintaPosisi(form: FormTitik, error: unknown) {
  const saatDiminta = useRef<string>(null);

  // What the phone finds after a failure may be another place. It only helps a form that has no point.
  useEffect(() => {
    if (error && form.read().latitude) saatDiminta.current = null;
  }, [error, form]);

  return useMemo(() => {
    function titik(): string {
      const { latitude, longitude } = form.read();
      return `${latitude} ${longitude}`;
    }
    function minta(): void {
      saatDiminta.current = titik();
    }
    /** For each position that has come: calls `pakai` when it is to be taken. */
    function terima({ isRequested }: Pick<KeadaanLokasi, 'isRequested'>, pakai: () => void): void {
      const masihSama = saatDiminta.current === titik();
      saatDiminta.current = null;
      if (!masihSama) return;
      pakai();
      // The app's own search may find a rough position before the one that was asked for.
      if (isRequested) minta();
    }
    return { minta, terima };
  }, [form]);
}
