import { router } from 'expo-router';

import { alamatAda } from '@/shared/ui/alamat';

/** Opens an address that the app may not have a screen for. */
export function bukaAlamat(alamat: string): void {
  const tujuan = alamatAda(alamat);
  if (tujuan) router.push(tujuan);
}
