import type { QueryClient } from '@tanstack/react-query';

import { hasilTakPasti, normalizeError } from '@/shared/api/client';

import { asetTiangTulisApi } from './api';
import { KUNCI_TIANG } from './data';
import { badanTambah, ubahanTiang, type IsianTiang, type UbahanTiang } from './form/isian';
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

/**
 * Sends what differs from the pole as the server may have it: after a try without an answer, that is in one of several ways.
 * Returns false when nothing differed, and nothing was sent.
 */
export async function simpanPerubahan(
  client: QueryClient,
  diServer: readonly [AsetTiang, ...AsetTiang[]],
  isian: IsianTiang,
  saatTakPasti: (mungkin: AsetTiang) => void,
): Promise<boolean> {
  const [asli] = diServer;
  const ubahan = Object.assign({}, ...diServer.map((tiang) => ubahanTiang(tiang, isian))) as UbahanTiang;
  if (Object.keys(ubahan).length === 0) return false;
  try {
    await asetTiangTulisApi.ubah(asli.id, ubahan);
  } catch (failure) {
    if (hasilTakPasti(failure)) {
      saatTakPasti({ ...asli, ...ubahan });
      segarkanTiang(client);
    }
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
