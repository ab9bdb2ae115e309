import type { QueryClient } from '@tanstack/react-query';

import { hasilTakPasti, normalizeError } from '@/shared/api/client';

import { asetTiangTulisApi } from './api';
import { KUNCI_TIANG } from './data';
import { badanTambah, ubahanTiang, type IsianTiang } from './form/isian';
import type { AsetTiang, DetailTiang } from './rekaman';

/** A pole that has moved also changes the lines that use it. */
export function segarkanTiang(client: QueryClient): void {
  for (const kunci of [KUNCI_TIANG, 'aset-jtm']) void client.invalidateQueries({ queryKey: [kunci] });
}

/** Without an answer the server may have saved all the same, and a second try would make a second pole. */
export async function simpanTiangBaru(
  isian: IsianTiang,
  unit: { up3Key: string; ulpKey: string },
  saatTakPasti: () => void,
): Promise<string | null> {
  try {
    return await asetTiangTulisApi.tambah(badanTambah(isian, unit));
  } catch (failure) {
    if (hasilTakPasti(failure)) saatTakPasti();
    throw failure;
  }
}

/** Returns false when nothing differed, and nothing was sent. */
export async function simpanPerubahan(client: QueryClient, asli: AsetTiang, isian: IsianTiang): Promise<boolean> {
  const ubahan = ubahanTiang(asli, isian);
  if (Object.keys(ubahan).length === 0) return false;
  try {
    await asetTiangTulisApi.ubah(asli.id, ubahan);
  } catch (failure) {
    if (hasilTakPasti(failure)) segarkanTiang(client);
    throw failure;
  }
  // Until it has been read again, the old record would look as if nothing had been saved.
  client.setQueryData<DetailTiang>([KUNCI_TIANG, 'detail', asli.id], (lama) => lama && { ...lama, ...ubahan });
  return true;
}

export function jelaskanGagal(failure: unknown): string {
  const { message } = normalizeError(failure);
  return hasilTakPasti(failure)
    ? `${message} Data ini mungkin sudah tersimpan — periksa dulu di daftar tiang.`
    : message;
}
