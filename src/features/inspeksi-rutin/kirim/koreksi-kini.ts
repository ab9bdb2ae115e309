import type { FotoAntrean } from '@/shared/foto-queue/queue/hitung';
import { isLocalUri } from '@/shared/foto-queue/validasi';
import type { PatrolRow } from '@/shared/mutation-queue/queue/patroli';
import { GIVEN_UP } from '@/shared/mutation-queue/row';
import { photoIdentity } from '@/shared/offline/record-photos';
import { laporanTerkirim } from '@/shared/sync/tanda-terima';

import type { HasilInspeksi } from '../rekaman';
import type { KoreksiHasil } from './koreksi-muatan';

// The author of a correction may have saved another form of the same result since this one was opened, or deleted the result.

/** What the phone has of a result. */
interface HasilDiHp {
  lama: HasilInspeksi | undefined;
  baris: readonly PatrolRow[];
  antrean: readonly FotoAntrean[];
}

/** Whether a result that its session lacks on this phone was made here: then it was deleted here too. */
export async function dihapusDiHp(hasilId: string, baris: readonly PatrolRow[]): Promise<boolean> {
  const hapusDitolak = baris.some(
    ({ type, status }) => type === 'inspeksi_rutin.hasil_hapus' && GIVEN_UP.includes(status),
  );
  return !hapusDitolak && (await laporanTerkirim([hasilId])).has(hasilId);
}

/**
 * The phone's copy is the latest while the server lacks the result, and after a correction from here. That also counts if it was
 * refused: the new one takes its place.
 */
const terbaruDiHp = (baris: readonly PatrolRow[]) =>
  baris.some(
    ({ type, status }) =>
      type === 'inspeksi_rutin.hasil_koreksi' || (type === 'inspeksi_rutin.hasil' && status !== 'sync_scheduled'),
  );

/** The parts that the author has left alone, as the phone has them. */
function bagianKini(isian: KoreksiHasil, kini: HasilInspeksi): Partial<KoreksiHasil> {
  const { tetap = [] } = isian.dilihat ?? {};
  const { penyulang: penyulangKey, zona, segmen, segmenTerdaftar: terdaftar, latitude, longitude, ...hasil } = kini;
  const { tiangId, kodeTiang, jarakTiangM, kondisi, catatan } = hasil;
  const tempat = {
    segmen: { penyulangKey, zona, segmen, terdaftar },
    lokasi: latitude !== null && longitude !== null ? { latitude, longitude } : undefined,
    tiang: isian.tiang && { tiangId, kodeTiang, jarakTiangM },
  };
  return {
    ...(tetap.includes('tempat') && !isian.lokasiTetap && tempat),
    ...(tetap.includes('temuan') && { kondisi, items: undefined }),
    ...(tetap.includes('catatan') && { catatan }),
  };
}

/** The evidence that stays, by its present addresses: all but what the author has taken out, here or in the other form. */
function evidenKini(
  { evidenUrls, dilihat }: KoreksiHasil,
  antrean: readonly FotoAntrean[],
): readonly string[] | undefined {
  if (!evidenUrls || !dilihat?.evidenUrls) return evidenUrls;
  const diHp = antrean.filter(({ group }) => group === 'eviden');
  // A photo that goes once more has another address by then.
  const identitas = (alamat: string) =>
    diHp.find(({ localPath }) => localPath === alamat)?.hash ?? photoIdentity(alamat);
  const tetap = evidenUrls.map(identitas);
  const dilepas = dilihat.evidenUrls.map(identitas).filter((satu) => !tetap.includes(satu));
  const menunggu = diHp.filter(
    ({ status, localPath, hash, dibuang }) =>
      !dibuang && !dilepas.includes(hash ?? localPath) && (status !== 'success' || evidenUrls.includes(localPath)),
  );
  return [...evidenUrls.filter((alamat) => !isLocalUri(alamat)), ...menunggu.map(({ localPath }) => localPath)];
}

/** A correction with only what its author has changed, over the result as the phone has it now. */
export const koreksiKini = (isian: KoreksiHasil, { lama, baris, antrean }: HasilDiHp): KoreksiHasil => ({
  ...isian,
  ...(lama && terbaruDiHp(baris) && bagianKini(isian, lama)),
  evidenUrls: evidenKini(isian, antrean),
});
