import { router } from 'expo-router';

import { urlFotoMini } from '@/features/work-order/tugas/rute';

import { waktuBaris } from '../antrean/teks';
import { LEBAR_FOTO_BARIS } from '../aturan';
import type { BarisDrafRekap } from '../rekap/RekapHariIni';
import type { BarisFokus } from './tampil';
import { judulBarisFokus, lokasiBaris } from './teks';

/** The drafts as today's recap lists them, the last saved first. */
export function drafRekap(baris: readonly BarisFokus[], hariIni: string, satuJenis: boolean): BarisDrafRekap[] {
  return baris
    .flatMap((satu) => (satu.draf ? [{ satu, savedAt: satu.draf.savedAt }] : []))
    .sort((a, b) => b.savedAt - a.savedAt)
    .map(({ satu, savedAt }) => ({
      kunci: satu.kunci,
      foto: satu.tugas && urlFotoMini(satu.tugas, LEBAR_FOTO_BARIS),
      jam: waktuBaris(savedAt, hariIni),
      judul: judulBarisFokus(satu, satuJenis),
      info: satu.tugas?.jenisLabel ?? null,
      lokasi: lokasiBaris(satu),
      onTekan: () => router.push(satu.rute),
    }));
}
