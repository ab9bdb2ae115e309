import { Linking } from 'react-native';

import { photoLibrary } from '@/platform/photo-library';
import { showDialog, type DialogButton } from '@/shared/ui/dialog/dialog';

/** Opens this app's page in the phone's settings. */
export const BUKA_PENGATURAN: DialogButton = {
  label: 'Buka Pengaturan',
  onPress: () => void Linking.openSettings().catch(() => {}),
};

export function tampilkanAlbumTakDiPeramban(): void {
  showDialog(
    'Tidak tersedia di browser',
    'Foto hanya bisa disimpan ke galeri HP lewat aplikasi Dorirur untuk Android.',
  );
}

export function tampilkanAlbumTakTersedia(): void {
  if (!photoLibrary.isSupported) return tampilkanAlbumTakDiPeramban();
  showDialog(
    'Perlu versi aplikasi terbaru',
    'Fitur simpan ke galeri belum tersedia di versi yang terpasang. Perbarui aplikasi lewat menu Pengaturan → Cek Pembaruan, lalu coba lagi.',
  );
}

export function tampilkanIzinAlbumDitolak(tombol?: readonly DialogButton[]): void {
  showDialog('Izin simpan ditolak', 'Aktifkan izin foto/media untuk Dorirur di pengaturan HP, lalu coba lagi.', tombol);
}
