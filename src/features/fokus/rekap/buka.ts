import { router } from 'expo-router';

import { alamatAda } from '@/shared/ui/alamat';

import { ruteDetailPenandaRekap } from './aturan';

/** Opens a record of the recap, or a list. The server may name kinds that this version has no screen for. */
export function bukaRekap(alamat: string): void {
  const tujuan = alamatAda(alamat);
  if (tujuan) router.push(tujuan);
}

/** Opens the record that a marker of the recap stands for. Returns false for any other marker. */
export function bukaPenandaRekap(id: string): boolean {
  const rute = ruteDetailPenandaRekap(id);
  if (rute) bukaRekap(rute);
  return rute !== null;
}
