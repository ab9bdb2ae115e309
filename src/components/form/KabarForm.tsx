import { View } from 'react-native';

import type { Form } from '@/shared/form/form';
import { useFormState } from '@/shared/form/use-form';
import type { OutdatedEdit } from '@/shared/form/use-leftover';
import { KotakPesan } from '@/shared/ui/KotakPesan';

import { TutupPesan } from './FormErrorNotice';

/** What the user has to know although no save has failed, such as that his last input is there again. */
export function KabarForm<Isian>({ form }: { form: Form<Isian> }) {
  const notice = useFormState(form, (keadaan) => keadaan.notice);
  if (!notice) return null;
  return (
    <View aria-live="polite">
      <KotakPesan
        nada="pending"
        pesan={notice}
        ujung={<TutupPesan onPress={() => form.setState({ notice: null })} />}
      />
    </View>
  );
}

/** Gives the author of an interrupted edit his own words back. They stay while he enters them again. */
export function KabarEditUsang({ sentences, dismiss }: OutdatedEdit) {
  const tulisan = sentences.map((kalimat) => `“${kalimat}”`).join('\n');
  return (
    <KotakPesan
      nada="pending"
      judul="Isian terakhir tidak dipakai"
      pesan={`Data sudah berubah sejak itu. ${tulisan ? `Anda menulis:\n${tulisan}` : 'Isi lagi yang masih perlu.'}`}
      ujung={<TutupPesan onPress={dismiss} />}
    />
  );
}
