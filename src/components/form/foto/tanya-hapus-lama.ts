import { showDialog } from '@/shared/ui/dialog/dialog';

const SAAT_DISIMPAN = 'Foto lama ini akan dihapus dari record saat Anda simpan. Yakin?';

/** Asks before a photo that the record has already is taken out of its form: it may be impossible to take again. */
export function tanyaHapusLama(keluarkan: () => void, pesan = SAAT_DISIMPAN): void {
  showDialog('Hapus foto?', pesan, [
    { label: 'Batal', kind: 'cancel' },
    { label: 'Hapus', kind: 'destructive', onPress: keluarkan },
  ]);
}
