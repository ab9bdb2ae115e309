import CalendarDays from 'lucide-react-native/icons/calendar-days';
import type { ReactNode } from 'react';

import { DatePicker, KETERANGAN_TANGGAL_PELAKSANAAN } from '@/components/form/DatePicker';
import { FormSection } from '@/components/form/FormSection';
import type { Form } from '@/shared/form/form';
import { useField } from '@/shared/form/use-form';

import { useMulaiHariIni } from './use-mulai-hari-ini';

interface KartuTanggalProps {
  form: Form<{ tanggal: string }>;
  /** What else belongs to the first card, such as the executor. */
  children?: ReactNode;
}

/** The day of the work, which can't lie ahead. */
export function KartuTanggal({ form, children }: KartuTanggalProps) {
  const [tanggal, onTanggal] = useField(form, 'tanggal');
  useMulaiHariIni(form, 'tanggal');
  return (
    <FormSection Icon={CalendarDays} title="Tanggal" required>
      <DatePicker value={tanggal} onChange={onTanggal} maxDate="sekarang" keterangan={KETERANGAN_TANGGAL_PELAKSANAAN} />
      {children}
    </FormSection>
  );
}
