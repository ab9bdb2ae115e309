import { files } from '@/platform/files';
import { computeFotoHash, fotoUntukUnggah } from '@/shared/foto-queue/hash';
import type { FotoGroup } from '@/shared/foto-queue/jenis';
import type { FotoEnqueueInput } from '@/shared/foto-queue/validasi';
import { failureText, log } from '@/shared/monitoring/log';
import { FotoTidakTersimpanError, type FotoPerubahan } from '@/shared/sync/simpan-bersama';

const GAGAL_DIPROSES = 'Foto gagal diproses — ambil ulang fotonya.';
/** When the queue can't take a photo. */
export const FOTO_GAGAL_DISIMPAN =
  'Foto gagal disimpan di HP — memori mungkin penuh. Kosongkan ruang penyimpanan lalu simpan lagi.';
/** What the log says then, with the photo's group. */
export const LOG_GAGAL_ANTRE = '[laporan-v2] foto gagal masuk antrean';

type Tempat =
  | 'group'
  | 'index'
  | 'latitude'
  | 'longitude'
  | 'phasa'
  | 'whenSlot'
  | 'parentChildTempId'
  | 'parentChildId'
  | 'knownUrls'
  | 'replaces'
  | 'barisSendiri';

/** A new photo of a form, and its place in the report. */
export interface FotoKirim extends Pick<FotoEnqueueInput, Tempat> {
  uri: string;
  /** The photo's name in the message of a failed save, such as "Foto sebelum". */
  label: string;
}

/** A photo that is ready for the queue. Its `uri` is the file that was hashed, often a smaller copy. */
export interface FotoRef extends FotoKirim {
  /** The photo's address in its form, if it came from one. */
  formUri?: string;
  /** Null when it couldn't be made. Such a photo goes by the server's older path, and no payload may name it. */
  hash: string | null;
}

export interface FotoBerhash extends FotoRef {
  hash: string;
}

/** The save has failed because of one photo. */
export class FotoGagalError extends Error {
  override readonly name = 'FotoGagalError';

  constructor(
    readonly foto: FotoKirim,
    sebab: string,
  ) {
    super(`${foto.label}: ${sebab}`);
  }
}

/** A collage only repeats the two photos that it is made of, so a report is whole without it. */
const bolehTertinggal = ({ group }: FotoKirim) => group === 'collage';

async function cobaHash({ uri, group }: FotoKirim) {
  try {
    return await computeFotoHash(uri);
  } catch (failure) {
    log.warn('[laporan-v2] foto hash failed', { group, err: failureText(failure) });
    return null;
  }
}

interface SyaratFoto {
  /** For a record without an older upload path, or whose payload names each photo by its hash. */
  wajibHash?: boolean;
}

/** Prepares one photo. Returns null when it can't be sent at all. */
async function siapkanRef(foto: FotoKirim, { wajibHash }: SyaratFoto): Promise<FotoRef | null> {
  const hasil = (await cobaHash(foto)) ?? (await cobaHash(foto));
  if (hasil) return { ...foto, formUri: foto.uri, uri: hasil.uri, hash: hasil.hash };
  // The older upload path can't address a child row by its temporary id.
  if (wajibHash || foto.parentChildTempId || !(await files.info(foto.uri).catch(() => null))?.size) return null;
  return {
    ...foto,
    formUri: foto.uri,
    uri: await fotoUntukUnggah(foto.uri).catch(() => foto.uri),
    hash: null,
  };
}

/** Hashes the photos one after the other, each with one retry. Rejects, naming it, when one of them can't be sent. */
export async function prepareLaporanFotoRefs(
  fotos: readonly FotoKirim[],
  syarat: { wajibHash: true },
): Promise<FotoBerhash[]>;
export async function prepareLaporanFotoRefs(fotos: readonly FotoKirim[]): Promise<FotoRef[]>;
export async function prepareLaporanFotoRefs(fotos: readonly FotoKirim[], syarat: SyaratFoto = {}): Promise<FotoRef[]> {
  const refs: FotoRef[] = [];
  for (const foto of fotos) {
    const ref = await siapkanRef(foto, syarat);
    if (ref) refs.push(ref);
    else if (!bolehTertinggal(foto)) throw new FotoGagalError(foto, GAGAL_DIPROSES);
  }
  return refs;
}

/** The photos that a payload may name. */
export const yangBerhash = (refs: readonly FotoRef[]) => refs.filter(({ hash }) => hash !== null);

export function untukAntrean({ uri, label: _, hash, ...tempat }: FotoRef): FotoPerubahan {
  if (hash) return { ...tempat, sourceUri: uri, endpoint: 'v2', fotoHash: hash };
  // The older path has the point of a measurement in place of the group, such as "r_sesudah".
  const { phasa, whenSlot, group, ...sisa } = tempat;
  const titik = phasa && ([phasa, whenSlot].filter(Boolean).join('_') as FotoGroup);
  return { ...sisa, sourceUri: uri, group: titik || group };
}

/** Runs a save. When the queue can't take a photo, the save fails and names it. For a collage it runs again without it. */
export async function denganSemuaFoto<Hasil, Ref extends FotoRef>(
  refs: readonly Ref[],
  simpan: (refs: readonly Ref[]) => Promise<Hasil>,
): Promise<Hasil> {
  try {
    return await simpan(refs);
  } catch (failure) {
    const gagal = failure instanceof FotoTidakTersimpanError && refs[failure.nomor];
    if (!gagal) throw failure;
    log.warn(LOG_GAGAL_ANTRE, { group: gagal.group, err: failureText(failure) });
    if (!bolehTertinggal(gagal)) throw new FotoGagalError(gagal, FOTO_GAGAL_DISIMPAN);
    return denganSemuaFoto(
      refs.filter((ref) => ref !== gagal),
      simpan,
    );
  }
}
