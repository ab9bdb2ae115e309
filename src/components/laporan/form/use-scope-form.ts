import { useMemo } from 'react';

import { useAuth } from '@/shared/auth/store';
import type { Form } from '@/shared/form/form';
import { useValue } from '@/shared/form/use-form';
import { akunDi, buatUlpScope, type UlpScope } from '@/shared/wilayah/scope';

import type { Wilayah } from './wilayah';

/** The user's scope in a form. An edit stays in the unit of its report, which its author may have left since. */
export function useScopeForm(form: Form<Pick<Wilayah, 'up3' | 'ulp'>>): UlpScope {
  const user = useAuth((state) => state.user);
  const unit = useValue(form, ({ up3, ulp }) => (form.opening.kind === 'edit' ? { up3, ulp } : {}));
  return useMemo(() => buatUlpScope(akunDi(user ?? {}, unit)), [user, unit]);
}
