import { mayBeTheLast, type NewPhoto } from '@/shared/form/photos';
import { showDialog } from '@/shared/ui/dialog/dialog';

const SAAT_DISIMPAN = 'Foto lama ini akan dihapus dari record saat Anda simpan. Yakin?';

/** Asks before a photo that the record has already is taken out of its form: it may be impossible to take again. */
export function tanyaHapusLama(keluarkan: () => void, pesan = SAAT_DISIMPAN): void {
  showDialog('Hapus foto?', pesan, [
    { label: 'Batal', kind: 'cancel' },
    { label: 'Hapus', kind: 'destructive', onPress: keluarkan },
  ]);
}

interface Tindakan {
  foto: NewPhoto;
  aksi: 'Hapus' | 'Ganti';
  /** Names the photo, such as "Foto Sebelum". */
  nama: string;
}

/**
 * Goes on at once where a photo that only this form has can be taken again, and else asks first. After the work, a stray tap would cost
 * the photo from before it, and so would the next one, taken in its place by mistake.
 */
export function jagaFotoBaru({ foto, aksi, nama }: Tindakan, lanjut: () => void): void {
  if (!mayBeTheLast(foto)) return lanjut();
  showDialog(`${aksi} ${nama}?`, `Foto ${aksi === 'Ganti' ? 'lamanya' : 'ini'} mungkin tidak bisa diambil lagi.`, [
    { label: 'Batal', kind: 'cancel' },
    { label: aksi, kind: 'destructive', onPress: lanjut },
  ]);
}
