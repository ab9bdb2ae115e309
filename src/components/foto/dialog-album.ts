import { showDialog, type DialogButton } from '@/shared/ui/dialog/dialog';

export function tampilkanAlbumTakTersedia(): void {
  showDialog(
    'Perlu versi aplikasi terbaru',
    'Fitur simpan ke galeri belum tersedia di versi yang terpasang. Perbarui aplikasi lewat menu Pengaturan → Cek Pembaruan, lalu coba lagi.',
  );
}

export function tampilkanIzinAlbumDitolak(tombol?: readonly DialogButton[]): void {
  showDialog('Izin simpan ditolak', 'Aktifkan izin foto/media untuk Dorirur di pengaturan HP, lalu coba lagi.', tombol);
}
