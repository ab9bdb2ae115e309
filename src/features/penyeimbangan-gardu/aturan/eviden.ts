import type { FotoAntrean } from '@/shared/foto-queue/queue/hitung';
import { belumSampai, mungkinSampai, samaFoto, tercantumDi } from '@/shared/laporan/foto-tersimpan';
import { VERSION_MARK } from '@/shared/offline/merge-pending';
import { isPlainObject, type PlainObject } from '@/shared/util/json';
import { teksTerisi } from '@/shared/util/teks';

import { alamatEviden, JENIS_EVIDEN, type JenisEviden } from './alamat-eviden';

/** Where the phone's own copy of a report keeps the hashes of its evidence photos, by their files. It is never sent. */
export const KUNCI_HASH_EVIDEN_LOKAL = 'fotoEvidenAntrean';

function bacaHashEvidenLokal({ [KUNCI_HASH_EVIDEN_LOKAL]: hash }: PlainObject): PlainObject {
  return isPlainObject(hash) ? hash : {};
}

/** An evidence photo that a report has when its edit begins. */
export interface EvidenAwal {
  group: JenisEviden['group'];
  uri: string;
  /** Known only for a file on this phone. The upload queue finds the photo by it. */
  hash: string | null;
}

/** The waiting evidence that the record may have already. */
export const evidenDiragukan = (laporan: PlainObject, antrean: readonly FotoAntrean[]): FotoAntrean[] =>
  JENIS_EVIDEN.flatMap((jenis) =>
    mungkinSampai(
      alamatEviden(laporan, jenis),
      antrean.filter(({ group }) => group === jenis.group),
    ),
  );

/**
 * The evidence that the record names, and behind it what else the upload queue has of it. The phone's own copy of a report
 * names those files too, and has their hashes; the server's record knows nothing of them.
 */
export function evidenLaporan(laporan: PlainObject, antrean: readonly FotoAntrean[]): EvidenAwal[] {
  const hashLokal = bacaHashEvidenLokal(laporan);
  return JENIS_EVIDEN.flatMap((jenis) => {
    const { group } = jenis;
    const alamat = alamatEviden(laporan, jenis);
    const milik = antrean.filter((foto) => foto.group === group);
    // A copy that was read while photos were on their way lacks those that have arrived since. An address that no photo
    // of the queue explains may be one of them.
    const basi = !(VERSION_MARK in laporan) && alamat.every((uri) => milik.some((foto) => samaFoto(foto, uri)));
    const belumTercantum = milik.filter((foto) => (belumSampai(foto) || basi) && !tercantumDi(foto, alamat));
    return [
      ...alamat.map((uri) => ({ group, uri, hash: teksTerisi(hashLokal[uri]) })),
      ...belumTercantum.map(({ localPath: uri, hash }) => ({ group, uri, hash })),
    ];
  });
}

/** The report with that evidence, for its screen. */
export function denganEvidenAntrean<Laporan extends PlainObject>(
  laporan: Laporan,
  antrean: readonly FotoAntrean[],
): Laporan {
  const eviden = evidenLaporan(laporan, antrean);
  const kolom = JENIS_EVIDEN.map(({ group, kolom }) => {
    const milik = eviden.filter((foto) => foto.group === group);
    return [`${kolom}Urls`, milik.map(({ uri }) => uri)] as const;
  });
  return { ...laporan, ...Object.fromEntries(kolom) };
}
