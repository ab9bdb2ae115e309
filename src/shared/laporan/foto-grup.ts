import type { FotoDiHp, PetaFotoDiHp } from '@/shared/foto-queue/hooks';
import { fotoKey } from '@/shared/foto-queue/kunci-slot';
import { isLocalUri } from '@/shared/foto-queue/validasi';
import { PHOTO_WIDTH, versiFoto, type OpsiFoto } from '@/shared/foto/alamat';
import type { FotoMetaRef } from '@/shared/foto/foto-meta';
import { photoIdentity } from '@/shared/offline/record-photos';
import { daftarAlamat } from '@/shared/schemas/dasar';

import { FOTO_PER_GRUP } from './foto-form';
import { fotoSnapshotField } from './snapshot';

/** One list of photos of a report or of one of its rows. */
export interface GrupFoto {
  key: string;
  label: string;
  /** As the record has them. One that waits in the outbox names files on the phone. */
  urls: readonly string[];
}

/** Builds the photo host's address of a record's photo. */
export type AlamatFoto = (id: string, group: string, opsi?: OpsiFoto) => string;

const LABEL_GRUP = { sebelum: 'Sebelum', sementara: 'Sementara', sesudah: 'Sesudah', tambahan: 'Tambahan' };

type NamaGrup = keyof typeof LABEL_GRUP;

/** The lists of a maintenance report, in the order in which they are shown. */
export function grupFotoLaporan(rekaman: object, urutan = Object.keys(LABEL_GRUP) as readonly NamaGrup[]): GrupFoto[] {
  return urutan.map((key) => {
    const urls = (rekaman as Record<string, unknown>)[fotoSnapshotField(key).key];
    return { key, label: LABEL_GRUP[key], urls: daftarAlamat(urls) };
  });
}

export interface FotoTampil {
  kecil: string;
  penuh: string;
}

interface SumberFoto {
  id: string;
  alamat: AlamatFoto;
  /** The report's photos in the upload queue. */
  antre: PetaFotoDiHp;
  /** For the photos of a row, such as "/eviden/e1". */
  subPath?: string;
  /** Pixels. */
  lebarKecil?: number;
}

/**
 * The photos of a group. One that the phone has too shows from there. One that waits in the queue stands in the place that it will
 * have on the server: that of the photo which it replaces, or where somebody else's has taken its own place, behind all others.
 */
export function fotoTampil(
  { key, urls }: GrupFoto,
  { id, alamat, antre, subPath, lebarKecil = PHOTO_WIDTH.LIST }: SumberFoto,
): FotoTampil[] {
  const dariHp = ({ localPath }: Pick<FotoDiHp, 'localPath'>) => ({ kecil: localPath, penuh: localPath });
  // The list may have a photo before its own index, as long as an earlier one hasn't arrived.
  const menunjuk = (url: string, { localPath, hash }: FotoDiHp) => url === localPath || (!!hash && url.includes(hash));
  const diHp = Array.from({ length: FOTO_PER_GRUP }, (_, index) => antre.get(fotoKey(key, index, subPath)));
  const menunggu = diHp.map((foto) => (foto && !urls.some((url) => menunjuk(url, foto)) ? foto : undefined));
  const penggantiDari = (satu: string) => menunggu.findIndex((foto) => foto?.replaces?.includes(satu));
  for (const [index, foto] of menunggu.entries()) {
    if (foto?.hash && penggantiDari(foto.hash) >= 0) menunggu[index] = undefined;
  }
  const diTempat = Array.from({ length: Math.max(urls.length, FOTO_PER_GRUP) }).flatMap((_, index): FotoTampil[] => {
    const url = urls[index];
    if (url && isLocalUri(url)) return [dariHp({ localPath: url })];
    const sampai = url && diHp.find((foto) => foto && menunjuk(url, foto));
    if (sampai) return [dariHp(sampai)];
    const pengganti = url ? penggantiDari(photoIdentity(url)) : -1;
    const ke = pengganti >= 0 ? pengganti : index;
    const foto = menunggu[ke];
    if (foto && (pengganti >= 0 || !url || !foto.hash || foto.replaces === null)) {
      menunggu[ke] = undefined;
      return [dariHp(foto)];
    }
    if (!url) return [];
    const selebar = (width: number) => alamat(id, key, { index, width, version: versiFoto(url) });
    return [{ kecil: selebar(lebarKecil), penuh: selebar(PHOTO_WIDTH.FULL) }];
  });
  return [...diTempat, ...menunggu.flatMap((foto) => (foto ? dariHp(foto) : []))];
}

/** The photos that the server has, for their blurred previews. */
export function metaFotoGrup(id: string, groups: readonly GrupFoto[], alamat: AlamatFoto): FotoMetaRef[] {
  return groups.flatMap(({ key, urls }) =>
    urls.flatMap((url, index) =>
      url && !isLocalUri(url) ? [{ storageUrl: url, proxyUrl: alamat(id, key, { index }) }] : [],
    ),
  );
}
