import { router, useNavigation } from 'expo-router';
import { StackActions } from 'expo-router/react-navigation';

import { useUnsavedGuard } from '@/components/form/use-unsaved-guard';
import type { Form } from '@/shared/form/form';
import { useFormState } from '@/shared/form/use-form';

import type { IsianTiang } from '../../form/isian';

const DAFTAR = '/aset-tiang';

/** Guards the form against being left with unsaved input, and gives it its own ways out. */
export function useKeluarTiang(form: Form<IsianTiang>) {
  const navigation = useNavigation();
  const keadaan = useFormState(form, ({ status, changes }) => ({
    dirty: status === 'filling' && changes > 0,
    busy: status === 'saving',
  }));
  const { allowLeave, leaveBack, leaveReplace } = useUnsavedGuard(keadaan);
  return {
    /** A changed pole's detail lies under the form; a new one's takes the form's place. */
    keTiang(this: void, id: string | null): void {
      if (form.opening.kind === 'edit') leaveBack(DAFTAR);
      else leaveReplace(id === null ? DAFTAR : { pathname: '/aset-tiang/detail', params: { id } });
    },
    /** Leaves the detail under the form too, since its pole is gone. */
    tinggalkanTiang(this: void): void {
      allowLeave();
      const diBawah = navigation.getState()?.routes.length ?? 1;
      const asal = navigation.getParent();
      if (diBawah > 2) navigation.dispatch(StackActions.pop(2));
      // The leave guard repeats the step from the form. Without its target, the form's own stack would take it, and show the detail.
      else if (diBawah === 2 && asal?.canGoBack())
        asal.dispatch({ ...StackActions.pop(), target: asal.getState()?.key });
      else router.replace(DAFTAR);
    },
  };
}
