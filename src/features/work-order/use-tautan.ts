import type { Form } from '@/shared/form/form';
import { usePrefill, useValue } from '@/shared/form/use-form';

import { useWorkOrderDetail } from './data/detail';
import type { DetailWorkOrder } from './rekaman';
import { tautanDariWo, type DenganTautanWo } from './tautan';

/**
 * Reads the work order that a new report answers, and completes the link of a new form with it, once. A draft has kept its link,
 * but the order may have been cancelled or reported since.
 */
export function useTautanWorkOrder(form: Form<DenganTautanWo>): DetailWorkOrder | null {
  const id = useValue(form, ({ workOrder }) => (form.opening.kind === 'edit' ? null : (workOrder?.id ?? null)));
  const { data } = useWorkOrderDetail(id);
  const wo = data?.id === id ? data : null;
  usePrefill(form, wo, (terbaca) => ({ workOrder: tautanDariWo(terbaca) }));
  return wo;
}
