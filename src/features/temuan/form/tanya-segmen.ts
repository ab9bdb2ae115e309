import type { Form } from '@/shared/form/form';
import { showDialog } from '@/shared/ui/dialog/dialog';

import type { IsianTemuan } from './isian';

/**
 * Saves a finding, but asks first about a new one on a line without its feeder: crews that filter their tasks by feeder would miss it, and
 * the nearest segments look as if one were chosen.
 */
export function simpanDenganSegmen(form: Form<IsianTemuan>, simpan: () => Promise<void>): Promise<void> {
  const { objek, penyulang, segmen, dimuat } = form.read();
  // The master data have segments without a feeder.
  if (objek === 'GARDU' || dimuat || penyulang || segmen) return simpan();
  // Whoever closes the question finds the choice before him.
  form.setState({ refusal: { message: 'Wilayah' } });
  showDialog('Segmen belum dipilih', 'Petugas yang menyaring tugas menurut penyulang tidak akan melihat temuan ini.', [
    { label: 'Simpan saja', onPress: () => void simpan() },
    { label: 'Pilih segmen', kind: 'cancel', utama: true },
  ]);
  return Promise.resolve();
}
