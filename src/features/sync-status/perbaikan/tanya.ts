import { failureText } from '@/shared/monitoring/log';
import { showDialog, type DialogButton } from '@/shared/ui/dialog/dialog';
import { jelaskanPenuh } from '@/shared/util/penuh';

/** Runs a repair, and shows its failure under this title. */
export async function jalankan(judulGagal: string, langkah: () => Promise<unknown>): Promise<void> {
  try {
    await langkah();
  } catch (failure) {
    showDialog(judulGagal, jelaskanPenuh(failureText(failure)));
  }
}

/** Asks before something is deleted. */
export function tanyaDulu(judul: string, pesan: string, lanjut: DialogButton): void {
  showDialog(judul, pesan, [
    { label: 'Batal', kind: 'cancel' },
    { kind: 'destructive', ...lanjut },
  ]);
}
