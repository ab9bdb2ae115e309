import { useDaftarPohon } from '@/components/laporan/form/vegetasi';
import { kunciDariTemuan } from '@/features/temuan/untuk-laporan';
import { useTemuanDijawab } from '@/features/temuan/use-temuan-dijawab';
import type { Form } from '@/shared/form/form';
import { usePrefill, useValue } from '@/shared/form/use-form';

import { isianDariTemuan, pohonTemuan, type IsianEksekusi } from './isian';

/** The finding that the report answers, once it is read, and what it locks. A new form is filled from it. */
export function useTemuanForm(form: Form<IsianEksekusi>) {
  const { temuan, terbaca } = useTemuanDijawab(useValue(form, ({ temuanId }) => temuanId));
  const pohon = pohonTemuan(temuan, useDaftarPohon().options);
  usePrefill(form, temuan, isianDariTemuan);
  usePrefill(form, pohon, (jenisPohon, isian) => (isian.jenisPohon ? {} : { jenisPohon }));
  const terkunci = useValue(form, (isian) => ({
    ...kunciDariTemuan(temuan, isian),
    jenisPohon: pohon === isian.jenisPohon,
  }));
  return { temuan, terbaca, terkunci };
}
