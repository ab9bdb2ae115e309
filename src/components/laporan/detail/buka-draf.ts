import { router } from 'expo-router';

import { describeSaveFailure } from '@/shared/form/failure';
import { adaUbahanSesudahnya, jadikanDraf } from '@/shared/laporan/jadi-draf';
import type { Sasaran } from '@/shared/schemas/modul';
import { showDialog } from '@/shared/ui/dialog/dialog';

import { alamatDraf } from '../alamat';

/** A second tap would open the form twice. */
let sedangDibuka = false;

async function dalamGiliran(kerja: () => Promise<void>): Promise<void> {
  if (sedangDibuka) return;
  sedangDibuka = true;
  try {
    await kerja();
  } catch (failure) {
    showDialog('Laporan tidak bisa dibuka', describeSaveFailure(failure));
  } finally {
    sedangDibuka = false;
  }
}

/**
 * Opens the form of a refused new report, to be corrected and sent again. The report's own screen is replaced, because from
 * then on the report is a draft. Shows its failure itself.
 */
export function bukaSebagaiDraf(sasaran: Sasaran, cara: 'push' | 'replace'): Promise<void> {
  const buka = async () => router[cara](alamatDraf(sasaran.modul, await jadikanDraf(sasaran)));
  return dalamGiliran(async () => {
    if (!(await adaUbahanSesudahnya(sasaran))) return buka();
    const pesan = 'Form terbuka seperti saat laporan ini dibuat. Perubahan yang disimpan sesudahnya tidak ikut.';
    showDialog('Edit laporan?', pesan, [
      { label: 'Batal', kind: 'cancel' },
      { label: 'Lanjut', onPress: () => void dalamGiliran(buka) },
    ]);
  });
}
