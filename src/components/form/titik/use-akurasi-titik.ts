import { useState } from 'react';

import type { Form } from '@/shared/form/form';
import { useValue } from '@/shared/form/use-form';
import { useKeadaanLokasi, type PenampungLokasi } from '@/shared/lokasi/penampung';

import { akurasiFoto, titikDitetapkan, type Titik } from './aturan';

/**
 * How exactly the phone knew the form's point when it gave it, in metres, or its camera did. Null for any other point. What the phone
 * finds out later, maybe at another place, says nothing about it.
 */
export function useAkurasiTitik({ form, lokasi }: { form: Form<Titik>; lokasi: PenampungLokasi }): number | null {
  const { titik, ditetapkan, dariFoto } = useValue(form, (isian) => ({
    titik: `${isian.latitude} ${isian.longitude}`,
    ditetapkan: titikDitetapkan(isian),
    dariFoto: akurasiFoto(isian),
  }));
  const { location } = useKeadaanLokasi(lokasi, !ditetapkan);
  const [terukur, setTerukur] = useState<{ titik: string; akurasi: number | null }>();
  const akurasi = terukur?.titik === titik ? terukur.akurasi : null;
  if (location && location.accuracy !== akurasi && `${location.latitude} ${location.longitude}` === titik) {
    setTerukur({ titik, akurasi: location.accuracy });
  }
  return dariFoto ?? (ditetapkan ? null : akurasi);
}
