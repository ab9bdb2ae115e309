import type { FotoAntrean } from '@/shared/foto-queue/queue/hitung';
import { isLocalUri } from '@/shared/foto-queue/validasi';

import { GRUP_FOTO_ALAT, type AlatTier2 } from '../aturan/ukur';
import type { HasilInspeksi } from '../rekaman';
import type { FotoSiap } from './foto';

/** The photos of one group that a corrected result keeps. */
export interface FotoDisimpan {
  /** Addresses on the server, which the correction names. */
  alamat: readonly string[];
  /**
   * Photos that haven't left the phone. They go once more, with the correction: one that arrived just before it would be
   * taken out again, because the correction can't name it yet.
   */
  ulang: readonly FotoSiap[];
  /** Their rows in the queue, and those of photos that the correction takes out. */
  digantikan: readonly string[];
}

function susun(
  antrean: readonly FotoAntrean[],
  alamat: readonly string[],
  disimpan: (foto: FotoAntrean) => boolean,
): FotoDisimpan {
  const belum = antrean.filter(({ status }) => status !== 'success');
  const tiba = antrean.flatMap((foto) =>
    foto.status === 'success' && foto.serverUrl && disimpan(foto) ? foto.serverUrl : [],
  );
  return {
    alamat: [...new Set([...alamat.filter((satu) => !isLocalUri(satu)), ...tiba])],
    ulang: belum.flatMap((foto) => (foto.hash && disimpan(foto) ? { uri: foto.localPath, hash: foto.hash } : [])),
    digantikan: belum.map(({ id }) => id),
  };
}

/** Of the evidence, the form keeps what it names, be it on the server or still on this phone. */
export const evidenDisimpan = (antrean: readonly FotoAntrean[], disimpan: readonly string[]): FotoDisimpan =>
  susun(
    antrean.filter(({ group }) => group === 'eviden'),
    disimpan,
    ({ localPath }) => disimpan.includes(localPath),
  );

/** Of an instrument's photos, the form could only take out those whose address it knew. */
export function fotoUkurDisimpan(
  antrean: readonly FotoAntrean[],
  alat: AlatTier2,
  disimpan: readonly string[],
  lama: Pick<HasilInspeksi, 'pengukuran' | 'fotoUkurUris'> | undefined,
): FotoDisimpan {
  const dikenal = lama?.pengukuran?.find((entri) => entri.alat === alat)?.fotoUrls ?? [];
  const diHp = lama?.fotoUkurUris?.[alat];
  return susun(
    antrean.filter(({ group }) => group === GRUP_FOTO_ALAT[alat]),
    disimpan,
    ({ serverUrl, localPath, tersembunyi }) =>
      serverUrl ? !dikenal.includes(serverUrl) : (diHp?.includes(localPath) ?? !tersembunyi),
  );
}
