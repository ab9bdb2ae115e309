import type { Form, Patch } from '@/shared/form/form';
import { showDialog } from '@/shared/ui/dialog/dialog';

/** A second tap comes sooner than this. Who means the next one too has seen the first go. */
const KETUKAN_KEDUA_MS = 500;

/** When something was last removed from each open form or list, by `performance.now`. */
const dihapusPada = new WeakMap<object, number>();

/**
 * Takes a photo or a row out of a form. The next one then moves under the finger, where the second half of a double tap would take it
 * out too, unseen. So a removal right after another one asks first. `nama` says which one that is.
 */
export function hapusDariForm<Isian>(form: Form<Isian>, nama: string, patch: Patch<Isian>): void {
  hapusDariDaftar(form, nama, () => form.change(patch));
}

/** The same for a list that doesn't know its form. `daftar` is any object that lives as long as the list. */
export function hapusDariDaftar(daftar: object, nama: string, keluarkan: () => void): void {
  const hapus = () => {
    keluarkan();
    dihapusPada.set(daftar, performance.now());
  };
  if (performance.now() - (dihapusPada.get(daftar) ?? -Infinity) >= KETUKAN_KEDUA_MS) return hapus();
  showDialog(`Hapus ${nama} juga?`, 'Satu sudah terhapus. Ini yang berikutnya.', [
    { label: 'Batal', kind: 'cancel' },
    { label: 'Hapus', kind: 'destructive', onPress: hapus },
  ]);
}
