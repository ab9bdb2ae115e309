import ClipboardList from 'lucide-react-native/icons/clipboard-list';
import { StyleSheet } from 'react-native';

import { FormSection } from '@/components/form/FormSection';
import { KolomTeks } from '@/components/form/KolomTeks';
import type { Form } from '@/shared/form/form';
import { useField } from '@/shared/form/use-form';
import { Text } from '@/shared/ui/Text';

const PANJANG_KETERANGAN = 2000;

/** The free note of a substation report, with the count of its characters. */
export function KartuKeterangan({ form }: { form: Form<{ keterangan: string }> }) {
  const [keterangan, ubah] = useField(form, 'keterangan');
  return (
    <FormSection Icon={ClipboardList} title="Keterangan">
      <KolomTeks
        aria-label="Keterangan"
        value={keterangan}
        onChangeText={ubah}
        placeholder="Catatan tambahan (opsional)"
        maxLength={PANJANG_KETERANGAN}
        numberOfLines={3}
      />
      <Text variant="keterangan" style={gaya.hitungan}>{`${keterangan.length}/${PANJANG_KETERANGAN}`}</Text>
    </FormSection>
  );
}

const gaya = StyleSheet.create({ hitungan: { textAlign: 'right', fontVariant: ['tabular-nums'] } });
