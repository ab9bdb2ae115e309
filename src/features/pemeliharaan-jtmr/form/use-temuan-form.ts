import { kunciDariTemuan } from '@/features/temuan/untuk-laporan';
import { useTemuanDijawab } from '@/features/temuan/use-temuan-dijawab';
import type { Form } from '@/shared/form/form';
import { usePrefill, useValue } from '@/shared/form/use-form';

import { isianDariTemuan, type IsianJtmr } from './isian';

/**
 * The finding that the report resolves, once it is read, and what it locks. A form that was opened from it is locked from
 * the start, since the finding fills it whenever it arrives. A draft or an edit is locked only where it agrees with it.
 */
export function useTemuanForm(form: Form<IsianJtmr>) {
  const temuanId = useValue(form, (isian) => isian.temuanId);
  const { temuan, terbaca } = useTemuanDijawab(temuanId);
  usePrefill(form, temuan, isianDariTemuan);
  const dariTemuan = form.opening.kind === 'new' && temuanId !== null;
  const terkunci = useValue(form, (isian) =>
    dariTemuan ? { wilayah: true, titik: true } : kunciDariTemuan(temuan, isian),
  );
  return { temuan, terbaca, dariTemuan, terkunci };
}
