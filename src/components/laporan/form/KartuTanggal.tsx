import CalendarDays from 'lucide-react-native/icons/calendar-days';
import { useEffect, useRef, type ReactNode } from 'react';

import { DatePicker, KETERANGAN_TANGGAL_PELAKSANAAN } from '@/components/form/DatePicker';
import { FormSection } from '@/components/form/FormSection';
import type { Form } from '@/shared/form/form';
import { useField } from '@/shared/form/use-form';
import { useHariIniWita } from '@/shared/util/use-hari-ini-wita';

interface KartuTanggalProps {
  form: Form<{ tanggal: string }>;
  /** For reports that can't be dated after today. */
  sampaiHariIni?: boolean;
  /** What else belongs to the first card, such as the executor. */
  children?: ReactNode;
}

/** A new form that was opened yesterday and left as it was begins today. With any input, its day stays. */
function useMulaiHariIni(form: Form<{ tanggal: string }>): void {
  const hariIni = useHariIniWita();
  const awal = useRef({ hariIni, tanggal: form.read().tanggal });
  useEffect(() => {
    const { changes, values } = form.getState();
    if (hariIni === awal.current.hariIni || form.opening.kind !== 'new') return;
    if (changes > 0 || values.tanggal !== awal.current.tanggal) return;
    awal.current = { hariIni, tanggal: hariIni };
    form.fill({ tanggal: hariIni });
  }, [form, hariIni]);
}

/** The day of the work. */
export function KartuTanggal({ form, sampaiHariIni, children }: KartuTanggalProps) {
  const [tanggal, onTanggal] = useField(form, 'tanggal');
  useMulaiHariIni(form);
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
