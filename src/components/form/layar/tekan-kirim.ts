import { Keyboard } from 'react-native';

import type { Form } from '@/shared/form/form';
import { submittedFrom } from '@/shared/form/opening';
import { showDialog } from '@/shared/ui/dialog/dialog';

/**
 * What the sending button at a form's foot does. It asks before a report is handed in just as it was opened: the button lies where the
 * one lay that led to the form, so a second tap there would send a rejected report back to its approver uncorrected.
 */
export function tekanKirim<Isian>({ opening, getState }: Form<Isian>, kirim: () => unknown): void {
  Keyboard.dismiss();
  const { changes, error } = getState();
  // After a failed submission the changes may be stored already.
  if (!submittedFrom(opening) || changes > 0 || error !== null) return void kirim();
  showDialog('Kirim tanpa perubahan?', 'Belum ada yang diubah di form ini.', [
    { label: 'Batal', kind: 'cancel' },
    { label: 'Kirim', onPress: () => void kirim() },
  ]);
}
