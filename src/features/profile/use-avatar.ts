import { useEffect, useState } from 'react';

import { askCameraPermission, pickSquareImage } from '@/platform/image-picker';
import type { ImageSource } from '@/platform/image-picker/types';
import type { SessionUser } from '@/shared/auth/schemas';
import { showDialog, type DialogButton } from '@/shared/ui/dialog/dialog';
import { kabarkanGagal } from '@/shared/ui/jalankan-aksi';

import { bacaAvatarLokal, hapusAvatar, simpanAvatar } from './avatar';

/** The profile photo as the settings show it, and the dialog that changes it. */
export function useAvatar(user: Pick<SessionUser, 'id' | 'image'>) {
  const [avatarUri, setAvatarUri] = useState(user.image ?? null);
  const [uploading, setUploading] = useState(false);

  useEffect(() => {
    void bacaAvatarLokal().then((lokal) => lokal && setAvatarUri(lokal));
  }, []);

  async function pilih(sumber: ImageSource): Promise<void> {
    try {
      if (sumber === 'camera' && !(await askCameraPermission())) {
        return showDialog('Izin kamera ditolak', 'Aktifkan izin kamera di pengaturan.');
      }
      const asal = await pickSquareImage(sumber);
      if (!asal) return;
      setUploading(true);
      await simpanAvatar(user.id, asal, setAvatarUri);
    } catch (failure) {
      kabarkanGagal('Gagal simpan foto', failure);
    } finally {
      setUploading(false);
    }
  }

  function removeAvatar(): void {
    showDialog('Hapus foto profil?', 'Foto profil akan dihapus dari akun Anda.', [
      { label: 'Batal', kind: 'cancel' },
      { label: 'Hapus', kind: 'destructive', onPress: () => void hapusAvatar(user.id, setAvatarUri) },
    ]);
  }

  function openAvatarPicker(): void {
    const hapus: DialogButton = { label: 'Hapus Foto', kind: 'destructive', onPress: removeAvatar };
    showDialog('Foto Profil', 'Pilih sumber foto', [
      { label: 'Ambil Foto', onPress: () => void pilih('camera') },
      { label: 'Pilih dari Galeri', onPress: () => void pilih('gallery') },
      ...(avatarUri ? [hapus] : []),
      { label: 'Batal', kind: 'cancel' },
    ]);
  }

  return { avatarUri, uploading, openAvatarPicker };
}
