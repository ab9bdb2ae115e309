import { files } from '@/platform/files';
import { editImage } from '@/platform/image-editor';
import { serversStatus } from '@/shared/api/http';
import { giliranSesi, useAuth } from '@/shared/auth/store';
import { pesanTindakan } from '@/shared/auth/tanya-password';
import { buangSementara } from '@/shared/media/berkas-sementara';
import { SECURE_KEYS, secureStore } from '@/shared/secure/storage';
import { showDialog } from '@/shared/ui/dialog/dialog';
import { kabarkanGagal } from '@/shared/ui/jalankan-aksi';

import { profileApi } from './api';

/** There is one for the phone. Signing out removes it. */
const BERKAS_AVATAR = `${files.documents}profile-avatar.jpg`;
const LEBAR = 512;
const MUTU = 0.8;

/** How the server gets a change that only the phone has. Nothing sends it later. */
const lanjut = (failure: unknown) =>
  serversStatus(failure) === 401
    ? `${pesanTindakan(failure)} — masukkan password, lalu coba lagi.`
    : 'Coba lagi saat online.';

type Tampilkan = (alamat: string | null) => void;

/** The file's address never changes, so without a version the image view would show the old photo from its cache. */
const denganVersi = (berkas: string, versi: number) => `${berkas}?v=${versi}`;

/** The photo that was chosen on this phone and that the server doesn't have. Null when there is none. */
export async function bacaAvatarLokal(): Promise<string | null> {
  const berkas = await secureStore.get(SECURE_KEYS.profileAvatarUri);
  if (!berkas) return null;
  try {
    const info = await files.info(berkas);
    if (info) return denganVersi(berkas, info.modifiedAt);
    await secureStore.remove(SECURE_KEYS.profileAvatarUri);
  } catch {
    // The file may be readable again at the next visit.
  }
  return null;
}

/** In turn with the sign-outs, since the phone has one photo for whoever is signed in. False when the user has left. */
function simpanDiHp(userId: string, berkas: string): Promise<boolean> {
  return giliranSesi(async () => {
    if (useAuth.getState().user?.id !== userId) return false;
    await files.copy(berkas, BERKAS_AVATAR);
    await secureStore.set(SECURE_KEYS.profileAvatarUri, BERKAS_AVATAR);
    return true;
  });
}

async function unggah(userId: string, berkas: string, tampilkan: Tampilkan): Promise<void> {
  try {
    const { url } = await profileApi.avatar.upload(berkas);
    await useAuth.getState().gantiFoto(userId, url);
    // The photo on the phone may be the next user's by now.
    if (useAuth.getState().user?.id !== userId) return;
    // From now on the account's photo counts, which may also be changed on another device.
    await secureStore.remove(SECURE_KEYS.profileAvatarUri);
    tampilkan(url);
  } catch (failure) {
    showDialog(
      'Foto tersimpan offline',
      `Foto tersimpan di perangkat, tapi gagal upload ke server. ${lanjut(failure)}`,
    );
  }
}

/** Makes a picked picture the profile photo: on the phone first, then at the server. It tells the user of any failure. */
export async function simpanAvatar(userId: string, asal: string, tampilkan: Tampilkan): Promise<void> {
  const sementara = [asal];
  try {
    const kecil = await editImage(
      asal,
      ({ width, height }) => ({ resize: [{ width: LEBAR, height: Math.round((height * LEBAR) / width) }] }),
      MUTU,
    );
    sementara.push(kecil.uri);
    if (await simpanDiHp(userId, kecil.uri)) {
      tampilkan(denganVersi(BERKAS_AVATAR, Date.now()));
      await unggah(userId, kecil.uri, tampilkan);
    }
  } catch (failure) {
    kabarkanGagal('Gagal simpan foto', failure);
  }
  await buangSementara(...sementara);
}

/** Removes the profile photo from the phone, then from the server. It tells the user when the server still has it. */
export async function hapusAvatar(userId: string, tampilkan: Tampilkan): Promise<void> {
  await secureStore.remove(SECURE_KEYS.profileAvatarUri);
  tampilkan(null);
  try {
    await profileApi.avatar.remove();
    await useAuth.getState().gantiFoto(userId, null);
  } catch (failure) {
    showDialog(
      'Foto belum terhapus di server',
      `Foto dihapus dari perangkat, tapi masih tersimpan di server. ${lanjut(failure)}`,
    );
  }
}
