import type { Titik } from '@/components/form/titik/aturan';
import { useAkurasiTitik } from '@/components/form/titik/use-akurasi-titik';
import { titikDariIsian } from '@/components/lokasi/isian-koordinat';
import { kasar } from '@/components/lokasi/pemilih/aturan';
import { useSaranSegmenTerdekat } from '@/components/wilayah/use-saran-segmen-terdekat';
import type { Form } from '@/shared/form/form';
import { useValue } from '@/shared/form/use-form';
import { useKeadaanLokasi, type PenampungLokasi } from '@/shared/lokasi/penampung';

import { useScopeForm } from './use-scope-form';
import { batasUlp, type Wilayah } from './wilayah';

/** The segments near a form's point, or near the phone while the form has none, as `SaranSegmenTerdekat` shows them. */
export function useSegmenTerdekat({ form, lokasi }: { form: Form<Titik & Wilayah>; lokasi: PenampungLokasi }) {
  const titik = useValue(form, ({ latitude, longitude }) => titikDariIsian(latitude, longitude));
  const { location, isLoading } = useKeadaanLokasi(lokasi, !titik);
  const akurasiMeter = useAkurasiTitik({ form, lokasi });
  return {
    saran: useSaranSegmenTerdekat(titik ?? location, batasUlp(useScopeForm(form))).saran,
    sumber: titik ? 'dari koordinat' : 'dari lokasi Anda',
    mencariLokasi: !titik && !location && isLoading,
    akurasiMeter,
    /** The phone knows the place around which they lie only roughly. */
    kasar: kasar({ accuracy: titik ? akurasiMeter : location?.accuracy }),
  };
}
