import { useEffect } from 'react';

import type { Form } from '@/shared/form/form';
import type { PenampungLokasi } from '@/shared/lokasi/penampung';

import { titikDari, type Titik } from './aturan';

/**
 * For a form that doesn't show its point: whenever that is empty, a new report takes the phone's position. An edit may be
 * made in an office, and takes none. `boleh` narrows when it does, and must be a constant.
 */
export function useIsiDariGps<Isian extends Titik>(
  form: Form<Isian>,
  lokasi: PenampungLokasi,
  boleh?: (isian: Isian) => boolean,
): void {
  useEffect(() => {
    if (form.opening.kind === 'edit') return;
    function isi(): void {
      const { status, values } = form.getState();
      const posisi = lokasi.get().location;
      const kosong = values.latitude === '' && values.longitude === '';
      if (posisi && kosong && status === 'filling' && (boleh?.(values) ?? true)) {
        (form as Form<Titik>).fill(titikDari(posisi, 'GPS'));
      }
    }
    isi();
    const berhenti = [lokasi.subscribe(isi), form.subscribe(isi)];
    return () => berhenti.forEach((satu) => satu());
  }, [form, lokasi, boleh]);
}
