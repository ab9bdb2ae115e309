import { useTemuanDetail } from '@/features/temuan/data';
import { kunciDariTemuan } from '@/features/temuan/untuk-laporan';
import type { Form } from '@/shared/form/form';
import { usePrefill, useValue } from '@/shared/form/use-form';

import { isianDariTemuan, type IsianEksekusi } from './isian';

/** The finding that the report answers, once it is read, and what it locks. A new form is filled from it. */
export function useTemuanForm(form: Form<IsianEksekusi>) {
  const temuan = useTemuanDetail(useValue(form, ({ temuanId }) => temuanId)).data;
  usePrefill(form, temuan, isianDariTemuan);
  const terkunci = useValue(form, (isian) => ({
    ...kunciDariTemuan(temuan, isian),
    jenisPohon: temuan?.items?.[0]?.jenis === isian.jenisPohon,
  }));
  return { temuan, terkunci };
}
