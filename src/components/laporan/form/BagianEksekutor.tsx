import { PilihEksekutor } from '@/components/detail/Eksekutor';
import { FormField } from '@/components/form/FormSection';
import { Kolom } from '@/components/form/Kolom';
import { KolomTeks } from '@/components/form/KolomTeks';
import { useAuth } from '@/shared/auth/store';
import type { Form } from '@/shared/form/form';
import { useField } from '@/shared/form/use-form';
import { CONTOH_PELAKSANA, eksekutorDipilih, LABEL_PELAKSANA, PANJANG_PELAKSANA } from '@/shared/laporan/eksekutor';

import { pelaksanaTampil, type IsianEksekutor } from './eksekutor';

/** The executor of a new report, as far as the user's role leaves anything to say. It goes inside `KartuTanggal`. */
export function BagianEksekutor({ form }: { form: Form<IsianEksekutor> }) {
  const role = useAuth(({ user }) => user?.role);
  const [eksekutor, ubahEksekutor] = useField(form, 'eksekutor');
  if (form.opening.kind === 'edit') return null;
  return (
    <>
      {eksekutorDipilih(role) && (
        <FormField label="Eksekutor" required>
          <PilihEksekutor role={role} value={eksekutor} onChange={ubahEksekutor} />
        </FormField>
      )}
      {pelaksanaTampil(role, eksekutor) && (
        <FormField label={LABEL_PELAKSANA}>
          <Kolom form={form} nama="pelaksana">
            {(value, onChangeText) => (
              <KolomTeks
                value={value}
                onChangeText={onChangeText}
                aria-label={LABEL_PELAKSANA}
                placeholder={CONTOH_PELAKSANA}
                maxLength={PANJANG_PELAKSANA}
              />
            )}
          </Kolom>
        </FormField>
      )}
    </>
  );
}
