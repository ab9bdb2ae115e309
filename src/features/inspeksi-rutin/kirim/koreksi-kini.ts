import type { FotoAntrean } from '@/shared/foto-queue/queue/hitung';
import { isLocalUri } from '@/shared/foto-queue/validasi';
import type { PatrolRow } from '@/shared/mutation-queue/queue/patroli';
import { GIVEN_UP } from '@/shared/mutation-queue/row';
import { photoIdentity } from '@/shared/offline/record-photos';

import type { HasilInspeksi } from '../rekaman';
import type { BagianHasil } from './koreksi-di-server';
import type { KoreksiHasil } from './koreksi-muatan';

// The author of a correction may have saved another form of the same result since this one was opened, or deleted the result.

/** Whether the phone has lost the result since the form was opened. One whose deletion was refused is still at the server. */
export const dihapusDiHp = ({ saatDibuka }: KoreksiHasil, baris: readonly PatrolRow[]): boolean =>
  !!saatDibuka?.hasil &&
  !baris.some(({ type, status }) => type === 'inspeksi_rutin.hasil_hapus' && GIVEN_UP.includes(status));

const MEDAN: Readonly<Record<BagianHasil, readonly (keyof HasilInspeksi)[]>> = {
  tempat: ['penyulang', 'zona', 'segmen', 'latitude', 'longitude', 'tiangId'],
  temuan: ['kondisi', 'items'],
  catatan: ['catatan'],
};

/** The parts that the author has left alone here, and changed on the phone since the form was opened. */
function bagianKini(isian: KoreksiHasil, semula: HasilInspeksi, kini: HasilInspeksi): Partial<KoreksiHasil> {
  const isi = (hasil: HasilInspeksi, bagian: BagianHasil) => JSON.stringify(MEDAN[bagian].map((medan) => hasil[medan]));
  const berubah = (bagian: BagianHasil) =>
    isian.dilihat?.tetap?.includes(bagian) && isi(semula, bagian) !== isi(kini, bagian);
  const { penyulang: penyulangKey, zona, segmen, segmenTerdaftar: terdaftar, latitude, longitude, ...hasil } = kini;
  const { tiangId, kodeTiang, jarakTiangM, kondisi, catatan } = hasil;
  const tempat = {
    segmen: { penyulangKey, zona, segmen, terdaftar },
    lokasi: latitude !== null && longitude !== null ? { latitude, longitude } : undefined,
    tiang: isian.tiang && { tiangId, kodeTiang, jarakTiangM },
  };
  return {
    ...(berubah('tempat') && !isian.lokasiTetap && tempat),
    ...(berubah('temuan') && { kondisi, items: undefined }),
    ...(berubah('catatan') && { catatan }),
  };
}

/**
 * The evidence that stays, by its present addresses: what the form keeps, and what another one has added since it was opened. Other
 * photos of the queue came with refused corrections, on a shared phone perhaps with another user's.
 */
function evidenKini(
  { evidenUrls, saatDibuka }: KoreksiHasil,
  antrean: readonly FotoAntrean[],
): readonly string[] | undefined {
  if (!evidenUrls || !saatDibuka) return evidenUrls;
  const { hashFoto } = saatDibuka;
  // A photo that goes once more has another address by then.
  const tetap = evidenUrls.map((alamat) => hashFoto[alamat] ?? photoIdentity(alamat));
  const dikenal = Object.values(hashFoto);
  const diHp = antrean.filter(
    ({ group, status, localPath, hash, dibuang }) =>
      group === 'eviden' &&
      !dibuang &&
      hash &&
      (tetap.includes(hash) || !dikenal.includes(hash)) &&
      (status !== 'success' || evidenUrls.includes(localPath)),
  );
  return [...evidenUrls.filter((alamat) => !isLocalUri(alamat)), ...diHp.map(({ localPath }) => localPath)];
}

/** A correction over the result as the phone has it now. */
export const koreksiKini = (
  isian: KoreksiHasil,
  kini: HasilInspeksi | undefined,
  antrean: readonly FotoAntrean[],
): KoreksiHasil => ({
  ...isian,
  ...(kini && isian.saatDibuka?.hasil && bagianKini(isian, isian.saatDibuka.hasil, kini)),
  evidenUrls: evidenKini(isian, antrean),
});
