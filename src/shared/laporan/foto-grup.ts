import type { PetaFotoDiHp } from '@/shared/foto-queue/hooks';
import { fotoKey } from '@/shared/foto-queue/kunci-slot';
import { isLocalUri } from '@/shared/foto-queue/validasi';
import { PHOTO_WIDTH, versiFoto, type OpsiFoto } from '@/shared/foto/alamat';
import type { FotoMetaRef } from '@/shared/foto/foto-meta';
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
}

/**
 * The photos of a group. One that waits in the queue shows from the phone, in the place that it will have on the server. Where
 * somebody else's photo has taken that place, it stands behind all others, as it will there.
 */
export function fotoTampil({ key, urls }: GrupFoto, { id, alamat, antre, subPath }: SumberFoto): FotoTampil[] {
  const dariHp = (uri: string) => ({ kecil: uri, penuh: uri });
  const diBelakang: FotoTampil[] = [];
  const diTempat = Array.from({ length: Math.max(urls.length, FOTO_PER_GRUP) }).flatMap((_, index) => {
    const url = urls[index];
    if (url && isLocalUri(url)) return [dariHp(url)];
    const ada = antre.get(fotoKey(key, index, subPath));
    if (ada && !urls.includes(ada.localPath)) {
      const foto = dariHp(ada.localPath);
      if (!url || !ada.tambahan || url.includes(ada.tambahan)) return [foto];
      diBelakang.push(foto);
    }
    if (!url) return [];
    const selebar = (width: number) => alamat(id, key, { index, width, version: versiFoto(url) });
    return [{ kecil: selebar(PHOTO_WIDTH.LIST), penuh: selebar(PHOTO_WIDTH.FULL) }];
  });
  return [...diTempat, ...diBelakang];
}

/** The photos that the server has, for their blurred previews. */
export function metaFotoGrup(id: string, groups: readonly GrupFoto[], alamat: AlamatFoto): FotoMetaRef[] {
  return groups.flatMap(({ key, urls }) =>
    urls.flatMap((url, index) =>
      url && !isLocalUri(url) ? [{ storageUrl: url, proxyUrl: alamat(id, key, { index }) }] : [],
    ),
  );
}
