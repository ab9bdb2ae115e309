import { useEffect, useState } from 'react';
import { create } from 'zustand';

import { useAuth } from '@/shared/auth/store';
import { hariIniLokal } from '@/shared/util/hari';
import { objekAtauKosong } from '@/shared/util/nilai';
import { formatDateTime } from '@/shared/util/wita';

import { formDraft } from './draft';
import type { DraftModuleKey } from './draft-id';
import { isUnsaved, type Form } from './form';
import { paramText, readOpening, type Opening, type RouteParams } from './opening';

/** The work that a form is for: an order, a finding, or the readings of a substation on one day. */
interface Work {
  workOrderId?: string | null;
  temuanId?: string | null;
  readings?: { asetGarduId: string; waktu: string; tanggal: string };
}

/**
 * The work that an address names. Null when it names none: a substation alone may have any maintenance, and only fills in a new form.
 * A balancing is continued all day: a substation has only one at a time, and its readings from before the work can't be taken again.
 */
function workOf(module: DraftModuleKey, params: RouteParams): Work | null {
  const workOrderId = paramText(params.workOrderId);
  const temuanId = paramText(params.fromTemuan);
  if (workOrderId || temuanId) return { workOrderId, temuanId };
  const asetGarduId = paramText(params.asetGarduId);
  const waktu = paramText(params.waktu);
  const isOneWork = waktu !== '' || module === 'penyeimbangan-gardu';
  return asetGarduId && isOneWork ? { readings: { asetGarduId, waktu, tanggal: hariIniLokal() } } : null;
}

/**
 * Whether a form's values, or its draft, are for this work. One that only has the substation in common with an order may be other
 * work there, such as an urgent repair before the yearly service. A measurement may have an order all the same: its form finds the
 * open one by itself.
 */
function isFor(values: unknown, { workOrderId, temuanId, readings }: Work): boolean {
  const named = objekAtauKosong(values);
  if (workOrderId) return objekAtauKosong(named.workOrder).id === workOrderId;
  if (temuanId) return named.temuanId === temuanId;
  if (!readings) return false;
  const { asetGarduId, waktu, tanggal } = readings;
  return named.asetGarduId === asetGarduId && (!waktu || named.waktu === waktu) && named.tanggal === tanggal;
}

/**
 * What the address of a form opens. When it names some work and no draft, that is the last draft that its user has of this work.
 * Null while that is looked for. It is looked for once: a draft that is saved in the form changes nothing.
 */
export function useWorkOpening(module: DraftModuleKey, params: RouteParams): Opening | null {
  const [{ asked, work }] = useState(() => ({ asked: readOpening(params), work: workOf(module, params) }));
  const wanted = asked.kind === 'new' ? work : null;
  const [opening, setOpening] = useState(wanted ? null : asked);
  useEffect(() => {
    if (!wanted) return;
    void formDraft.list(module, useAuth.getState().user?.id).then((drafts) => {
      const draft = drafts.find(({ data }) => isFor(data, wanted));
      if (!draft) return setOpening(asked);
      const notice = `Melanjutkan isian Anda dari ${formatDateTime(draft.savedAt)}.`;
      setOpening({ kind: 'draft', draftId: draft.id, notice });
    });
  }, [module, asked, wanted]);
  return opening;
}

/** The forms whose screens are there, also under others. */
const useOpenForms = create<readonly Form<unknown>[]>(() => []);

/** Lets the screens above a form know of it. Returns what ends that. */
export function showForm(form: Form<unknown>): () => void {
  useOpenForms.setState((forms) => [...forms, form], true);
  return () => useOpenForms.setState((forms) => forms.filter((other) => other !== form), true);
}

/**
 * Whether a screen was opened over the form of a new record for this work, as to look at the finding again. There it can't be begun
 * once more.
 */
export function useIsFormBelow(work: Work): boolean {
  const [below] = useState(useOpenForms.getState);
  return useOpenForms((forms) =>
    below.some((form) => form.opening.kind !== 'edit' && forms.includes(form) && isFor(form.read(), work)),
  );
}

/** Whether an edit was opened over a form with unsaved changes of the same record, such as from a notice. It would lack them. */
export function useIsSecondEdit(opening: Opening): boolean {
  const [below] = useState(() =>
    useOpenForms
      .getState()
      .filter((form) => opening.kind === 'edit' && form.opening !== opening && form.getState().recordId === opening.id)
      .filter(isUnsaved),
  );
  return useOpenForms((forms) => below.some((form) => forms.includes(form) && isUnsaved(form)));
}
