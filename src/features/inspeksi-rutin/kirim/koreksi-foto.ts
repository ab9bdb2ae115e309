import type { FotoAntrean } from '@/shared/foto-queue/queue/hitung';
import { isLocalUri } from '@/shared/foto-queue/validasi';

import { ALAT_TIER2, GRUP_FOTO_ALAT, rapikanAlat, type AlatTier2, type UkurKirim } from '../aturan/ukur';
import type { HasilInspeksi } from '../rekaman';
import type { FotoHasilSiap, FotoSiap } from './foto';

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

/** An instrument's photos in the form: all that it has shown, where that is known, and those that are to stay. */
interface FotoUkurForm {
  dilihat: readonly string[] | undefined;
  disimpan: readonly string[];
}

/** Of an instrument's photos, the form could only take out those whose address it knew. */
export function fotoUkurDisimpan(
  antrean: readonly FotoAntrean[],
  alat: AlatTier2,
  { dilihat, disimpan }: FotoUkurForm,
  lama: Pick<HasilInspeksi, 'pengukuran' | 'fotoUkurUris'> | undefined,
): FotoDisimpan {
  const dikenal = dilihat ?? lama?.pengukuran?.find((entri) => entri.alat === alat)?.fotoUrls ?? [];
  const diHp = lama?.fotoUkurUris?.[alat];
  return susun(
    antrean.filter(({ group }) => group === GRUP_FOTO_ALAT[alat]),
    disimpan,
    ({ serverUrl, localPath, tersembunyi }) =>
      serverUrl ? !dikenal.includes(serverUrl) : (diHp?.includes(localPath) ?? !tersembunyi),
  );
}

/** Photos that haven't left the phone, of instruments whose measurement a correction takes out: the server has no place for them. */
export function fotoUkurGugur(antrean: readonly FotoAntrean[], pengukuran: readonly UkurKirim[] | null): string[] {
  const diukur = rapikanAlat(pengukuran?.map(({ alat }) => alat));
  const gugur = ALAT_TIER2.filter((alat) => !diukur.includes(alat)).map((alat) => GRUP_FOTO_ALAT[alat]);
  return antrean.flatMap(({ id, group, status }) =>
    status !== 'success' && gugur.some((grup) => grup === group) ? id : [],
  );
}

type Dikoreksi = Pick<HasilInspeksi, 'kondisi' | 'pengukuran'> & { evidenUrls?: readonly string[] };

/** All photos of a corrected result that the server doesn't have: those that it keeps, and the new ones. */
export function fotoUtuh(
  antrean: readonly FotoAntrean[],
  baru: FotoHasilSiap,
  { kondisi, pengukuran, evidenUrls }: Dikoreksi,
): FotoHasilSiap {
  const milik = (grup: string) =>
    antrean.flatMap(({ group, dibuang, hash, localPath: uri }): FotoSiap[] =>
      group === grup && !dibuang && hash ? [{ uri, hash }] : [],
    );
  const tetap = evidenUrls ?? (baru.eviden.length > 0 ? [] : null);
  const eviden = milik('eviden').filter(({ uri }) => !tetap || tetap.includes(uri));
  const alat = rapikanAlat(pengukuran?.map((entri) => entri.alat));
  return {
    utama: baru.utama ?? milik('foto').at(-1) ?? null,
    eviden: kondisi === 'TEMUAN' ? [...eviden, ...baru.eviden] : [],
    ukur: Object.fromEntries(alat.map((satu) => [satu, [...milik(GRUP_FOTO_ALAT[satu]), ...(baru.ukur[satu] ?? [])]])),
  };
}
