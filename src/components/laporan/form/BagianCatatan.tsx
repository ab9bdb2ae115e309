import FileText from 'lucide-react-native/icons/file-text';

import { FormSection } from '@/components/form/FormSection';
import { KolomTeks } from '@/components/form/KolomTeks';
import type { Form } from '@/shared/form/form';
import { useField } from '@/shared/form/use-form';

interface BagianCatatanProps {
  form: Form<{ catatan: string }>;
  judul?: string;
  placeholder?: string;
}

/** The free note at the end of a report. */
export function BagianCatatan({ form, judul = 'Catatan', placeholder = 'Catatan tambahan...' }: BagianCatatanProps) {
  const [catatan, ubah] = useField(form, 'catatan');
  return (
    <FormSection Icon={FileText} title={judul} description="Opsional">
      <KolomTeks aria-label={judul} value={catatan} onChangeText={ubah} placeholder={placeholder} numberOfLines={3} />
    </FormSection>
  );
}
