import CalendarDays from 'lucide-react-native/icons/calendar-days';
import type { ReactNode } from 'react';

import { DatePicker, KETERANGAN_TANGGAL_PELAKSANAAN } from '@/components/form/DatePicker';
import { FormSection } from '@/components/form/FormSection';
import type { Form } from '@/shared/form/form';
import { useField } from '@/shared/form/use-form';

interface KartuTanggalProps {
  form: Form<{ tanggal: string }>;
  /** For reports that can't be dated after today. */
  sampaiHariIni?: boolean;
  /** What else belongs to the first card, such as the executor. */
  children?: ReactNode;
}

/** The day of the work. */
export function KartuTanggal({ form, sampaiHariIni, children }: KartuTanggalProps) {
  const [tanggal, onTanggal] = useField(form, 'tanggal');
  return (
    <FormSection Icon={CalendarDays} title="Tanggal" required>
      <DatePicker
        value={tanggal}
        onChange={onTanggal}
        maxDate={sampaiHariIni ? 'sekarang' : undefined}
        keterangan={KETERANGAN_TANGGAL_PELAKSANAAN}
      />
      {children}
    </FormSection>
  );
}
