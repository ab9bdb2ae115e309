import { useEffect } from 'react';

import type { Form } from '@/shared/form/form';
import { useFormState } from '@/shared/form/use-form';

import type { AmbangTier2 } from '../aturan/ukur';
import { useAmbangTier2, type InfoAmbang } from '../data/ambang';

/** Gives the form the thresholds that are known. While it is saved, they stay those that its check has seen. */
export function useAmbangForm<Isian extends { ambang: AmbangTier2 }>(form: Form<Isian>, aktif: boolean): InfoAmbang {
  const info = useAmbangTier2(aktif);
  const { ambang } = info;
  const mengisi = useFormState(form, ({ status }) => status === 'filling');
  useEffect(() => {
    if (mengisi) form.fill({ ambang } as Partial<Isian>);
  }, [form, mengisi, ambang]);
  return info;
}
