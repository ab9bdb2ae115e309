import type { Form } from '@/shared/form/form';
import { usePrefill, useValue } from '@/shared/form/use-form';

import { useWorkOrderDetail } from './data/detail';
import type { DetailWorkOrder } from './rekaman';
import { tautanDariWo, type DenganTautanWo } from './tautan';

/**
 * Reads the work order that a new form was started from, and completes the form's link with it, once. A draft has kept
 * its link, so nothing is read for it.
 */
export function useTautanWorkOrder(form: Form<DenganTautanWo>): DetailWorkOrder | null {
  const id = useValue(form, ({ workOrder }) => (form.opening.kind === 'new' ? (workOrder?.id ?? null) : null));
  const { data } = useWorkOrderDetail(id);
  const wo = data?.id === id ? data : null;
  usePrefill(form, wo, (terbaca) => ({ workOrder: tautanDariWo(terbaca) }));
  return wo;
}
