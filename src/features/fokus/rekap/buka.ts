import { router } from 'expo-router';

import { alamatAda } from '@/shared/ui/alamat';

/** Opens a record of the recap, or a list. The server may name kinds that this version has no screen for. */
export function bukaRekap(alamat: string): void {
  const tujuan = alamatAda(alamat);
  if (tujuan) router.push(tujuan);
}
