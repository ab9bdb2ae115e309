import type { Form, Patch } from '@/shared/form/form';
import { showDialog } from '@/shared/ui/dialog/dialog';

/** How many changes each open form had after its last removal. */
const setelahHapus = new WeakMap<object, number>();

/**
 * Takes a photo or a row out of a form. The next one then moves under the finger, where the second half of a double tap would take it
 * out too, unseen. So whoever removes two in a row is asked before the second. `nama` says which one that is.
 */
export function hapusDariForm<Isian>(form: Form<Isian>, nama: string, patch: Patch<Isian>): void {
  const hapus = () => {
    form.change(patch);
    setelahHapus.set(form, form.getState().changes);
  };
  if (setelahHapus.get(form) !== form.getState().changes) return hapus();
  showDialog(`Hapus ${nama} juga?`, 'Satu sudah terhapus. Ini yang berikutnya.', [
    { label: 'Batal', kind: 'cancel' },
    { label: 'Hapus', kind: 'destructive', onPress: hapus },
  ]);
}
