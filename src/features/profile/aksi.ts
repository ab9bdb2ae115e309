import { router } from 'expo-router';

import { BUKA_PENGATURAN, tampilkanAlbumTakDiPeramban } from '@/components/foto/dialog-album';
import { cekPembaruanSekarang, type VersionCheckInfo } from '@/features/app-update/versi';
import { batalkanPengingatFokus, segarkanIzinPengingatFokus } from '@/features/fokus/pengingat/terapkan';
import { usePreferensiFokus } from '@/features/fokus/preferensi';
import { requestNotificationPermission } from '@/features/notifikasi/notif-sinkron';
import { photoLibrary } from '@/platform/photo-library';
import { adaKredensialBerlaku } from '@/shared/auth/offline-auth';
import { useAuth } from '@/shared/auth/store';
import { bolehMenyimpan, mintaIzinGaleri, simpanKeGaleriTersedia, type IzinGaleri } from '@/shared/foto/album/izin';
import { setSimpanKeGaleri } from '@/shared/foto/album/preferensi';
import { adaJaringan } from '@/shared/network/net';
import { showDialog, type DialogButton } from '@/shared/ui/dialog/dialog';
import { kabarkanGagal } from '@/shared/ui/jalankan-aksi';
import { gabungTeks } from '@/shared/util/teks';

const BATAL: DialogButton = { label: 'Batal', kind: 'cancel' };

/** For a preference that the phone couldn't store. */
export function tampilkanGagalSimpan(failure: unknown): void {
  kabarkanGagal('Pengaturan tidak tersimpan', failure);
}

function tampilkanIzinGaleriDitolak({ bisaTanyaLagi }: IzinGaleri): void {
  const judul = 'Izin galeri belum diberikan';
  if (bisaTanyaLagi) {
    showDialog(
      judul,
      'Foto tidak bisa disimpan ke galeri tanpa izin foto. Nyalakan lagi opsi ini lalu pilih "Izinkan".',
    );
  } else {
    showDialog(
      judul,
      'Izin foto untuk Dorirur sudah ditolak, jadi HP tidak menanyakannya lagi. Buka Pengaturan → Aplikasi → Dorirur → Izin → Foto dan video, pilih "Izinkan", lalu nyalakan lagi opsi ini.',
      [BATAL, BUKA_PENGATURAN],
    );
  }
}

/** Switches on only with the permission, which it asks for and passes to `onIzin`. Rejects when nothing could be stored. */
export async function toggleSimpanKeGaleri(nyala: boolean, onIzin: (izin: IzinGaleri) => void): Promise<void> {
  if (!nyala) return setSimpanKeGaleri(false);
  if (!photoLibrary.isSupported) return tampilkanAlbumTakDiPeramban();
  if (!simpanKeGaleriTersedia()) {
    return showDialog(
      'Belum didukung',
      'Versi aplikasi ini belum punya modul simpan ke galeri. Perbarui aplikasi ke versi terbaru.',
    );
  }
  const izin = await mintaIzinGaleri();
  onIzin(izin);
  if (!bolehMenyimpan(izin)) return tampilkanIzinGaleriDitolak(izin);

  await setSimpanKeGaleri(true);
  if (izin.status === 'terbatas') {
    showDialog(
      'Disimpan tanpa album',
      'Izin foto Dorirur terbatas, jadi foto tersimpan di galeri / Rol Kamera biasa — bukan di album "Dorirur". Untuk album, ubah izin foto ke "Semua Foto" / "Izinkan" di Pengaturan HP.',
      [{ label: 'OK', kind: 'cancel' }, BUKA_PENGATURAN],
    );
  }
}

/** The reminders of the focus mode need the permission too. */
async function mintaIzinNotif(onIzin: (diizinkan: boolean) => void): Promise<boolean> {
  const diizinkan = await requestNotificationPermission();
  onIzin(diizinkan);
  void segarkanIzinPengingatFokus();
  return diizinkan;
}

/** Never rejects. A refused permission is no reason to ask again here: the row of the reminders offers that. */
export async function toggleModeFokus(nyala: boolean, onIzin: (diizinkan: boolean) => void): Promise<void> {
  await usePreferensiFokus.getState().setNyala(nyala);
  if (nyala) await mintaIzinNotif(onIzin);
  else await batalkanPengingatFokus();
}

/** The switch stands for the phone's permission, which the app can ask for but not give back. */
export async function toggleNotif(nyala: boolean, onIzin: (diizinkan: boolean) => void): Promise<void> {
  if (!nyala) {
    return showDialog(
      'Matikan notifikasi',
      'Untuk mematikan sepenuhnya, buka pengaturan sistem lalu revoke izin notifikasi. Aplikasi tidak bisa auto-revoke.',
    );
  }
  if (!(await mintaIzinNotif(onIzin))) {
    showDialog('Izin ditolak', 'Aktifkan notifikasi lewat pengaturan sistem kalau ingin dapat info saat sync selesai.');
  }
}

/** Asks the server for a newer version and says what it answered. Never rejects. */
export async function periksaDanTawarkan(mulai: (info: VersionCheckInfo) => Promise<void>): Promise<void> {
  const info = await cekPembaruanSekarang().catch(() => null);
  if (!info) return showDialog('Tidak bisa memeriksa', 'Periksa koneksi internet, lalu coba lagi.');
  if (!info.updateAvailable) return showDialog('Sudah versi terbaru', 'Tidak ada pembaruan aplikasi saat ini.');
  showDialog(`Versi ${info.latestVersion} tersedia`, info.changelog || 'Ada pembaruan aplikasi.', [
    { label: 'Nanti', kind: 'cancel' },
    { label: 'Perbarui', onPress: () => void mulai(info) },
  ]);
}

/** People also sign out because something doesn't work. Without a signal that takes their tasks away, or even keeps them out. */
async function peringatanTanpaSinyal(): Promise<string | false> {
  const { user } = useAuth.getState();
  if (!user || adaJaringan()) return false;
  const bisaMasukLagi = await adaKredensialBerlaku(user.id).catch(() => false);
  const akibat = bisaMasukLagi
    ? 'daftar tugas dan laporan yang sudah terkirim baru tampil lagi'
    : 'Anda baru bisa masuk lagi';
  return `HP ini sedang tanpa sinyal. Kalau keluar sekarang, ${akibat} setelah ada sinyal.`;
}

/** Who gives a borrowed phone back would otherwise expect his work to go once he signs in on his own. */
const HANYA_DARI_SINI = 'Yang belum terkirim hanya bisa dikirim dari HP ini, tidak dari HP lain.';

/** Asks before signing out, and says how many items the server doesn't have yet. */
export async function confirmLogout(belumTerkirim: number): Promise<void> {
  const tanpaSinyal = await peringatanTanpaSinyal();
  const keluar: DialogButton = {
    label: 'Keluar',
    kind: 'destructive',
    onPress: () => void useAuth.getState().logout(),
  };
  if (belumTerkirim === 0) {
    const pesan = 'Data lokal (gardu, laporan pending) akan tetap tersimpan di perangkat.';
    return showDialog('Keluar dari Dorirur?', gabungTeks('\n\n', [tanpaSinyal, pesan]), [BATAL, keluar]);
  }
  showDialog(
    'Ada data belum tersinkron',
    gabungTeks('\n\n', [
      tanpaSinyal,
      HANYA_DARI_SINI,
      `${belumTerkirim} item (foto/aksi/mutasi) belum terkirim ke server. Data ini aman tersimpan di perangkat dan akan otomatis sync saat Anda login kembali di akun ini. Lanjut keluar?`,
    ]),
    [BATAL, { label: 'Lihat status sinkron', onPress: () => router.push('/sync-status') }, keluar],
  );
}
