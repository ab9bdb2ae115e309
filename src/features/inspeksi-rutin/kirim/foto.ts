import type { FotoEnqueueInput } from '@/shared/foto-queue/validasi';
import { FotoGagalError, prepareLaporanFotoRefs } from '@/shared/laporan/foto-kirim';
import { BATAS_PARALEL_FOTO, petaBerbatas } from '@/shared/util/peta-berbatas';

import { GRUP_FOTO_ALAT, MAKS_FOTO_ALAT, rapikanAlat, type AlatTier2, type SebagianAlat } from '../aturan/ukur';

/** What the photo queue calls a patrol's result. */
export const JENIS_FOTO = 'inspeksi_rutin_hasil';

/** The photos of one result, as a form has them: the main one, the evidence, and those of the instruments. */
export interface FotoIsian {
  utama: string | null;
  eviden: readonly string[];
  ukur: SebagianAlat<readonly string[]>;
}

/** A photo that was hashed. `uri` is the file that the hash belongs to, often a smaller copy. */
export interface FotoSiap {
  uri: string;
  hash: string;
}

export interface FotoHasilSiap {
  utama: FotoSiap | null;
  eviden: readonly FotoSiap[];
  ukur: SebagianAlat<readonly FotoSiap[]>;
}

/** The photos that count: of instruments with a measurement, and of each the first few. */
export function fotoUkurTerpakai(
  pengukuran: readonly { alat: AlatTier2 }[] | null | undefined,
  foto: SebagianAlat<readonly string[]> = {},
): SebagianAlat<readonly string[]> {
  const alat = rapikanAlat(pengukuran?.map((entri) => entri.alat));
  return Object.fromEntries(alat.map((satu) => [satu, (foto[satu] ?? []).slice(0, MAKS_FOTO_ALAT)]));
}

/** Hashes one photo, with a second try. A patrol's photo never goes without a hash. */
export async function hashFoto(uri: string, pesan: string): Promise<FotoSiap> {
  try {
    const [foto] = await prepareLaporanFotoRefs([{ uri, label: 'Foto', group: 'foto', index: 0 }], { wajibHash: true });
    return { uri: foto!.uri, hash: foto!.hash };
  } catch (failure) {
    throw failure instanceof FotoGagalError ? new Error(pesan, { cause: failure }) : failure;
  }
}

/** Hashes the photos of one result, each file once. Rejects with the words for the first that can't be read. */
export async function hashSemuaFoto({ utama, eviden, ukur }: FotoIsian): Promise<FotoHasilSiap> {
  const pesan = new Map<string, string>();
  const catat = (uri: string, nama: string) => {
    if (!pesan.has(uri)) pesan.set(uri, `${nama} gagal diproses — ambil ulang fotonya.`);
  };
  if (utama) catat(utama, 'Foto');
  for (const uri of eviden) catat(uri, 'Foto eviden');
  for (const uri of Object.values(ukur).flat()) catat(uri, 'Foto alat ukur');

  const berkas = [...pesan];
  const siap = await petaBerbatas(berkas, BATAS_PARALEL_FOTO, ([uri, gagal]) => hashFoto(uri, gagal));
  const hasil = new Map(berkas.map(([uri], index) => [uri, siap[index]!]));
  const cari = (uri: string) => hasil.get(uri)!;
  return {
    utama: utama ? cari(utama) : null,
    eviden: eviden.map(cari),
    ukur: Object.fromEntries(Object.entries(ukur).map(([alat, daftar]) => [alat, daftar.map(cari)])),
  };
}

interface FotoBertempat extends FotoSiap {
  group: 'foto' | 'eviden' | 'termal' | 'pd';
  index: number;
}

/** Each photo with its place in the result: the main one first, then the evidence, then the instruments'. */
export function tempatFoto({ utama, eviden, ukur }: FotoHasilSiap): FotoBertempat[] {
  const bernomor = (daftar: readonly FotoSiap[], group: FotoBertempat['group']) =>
    daftar.map((foto, index) => ({ ...foto, group, index }));
  return [
    ...bernomor(utama ? [utama] : [], 'foto'),
    ...bernomor(eviden, 'eviden'),
    ...rapikanAlat(Object.keys(ukur)).flatMap((alat) => bernomor(ukur[alat] ?? [], GRUP_FOTO_ALAT[alat])),
  ];
}

/** How a change names its photos. */
export const fotoRefs = (foto: readonly FotoBertempat[]) =>
  foto.map(({ group, index, hash }) => ({ group, index, hash }));

interface Titik {
  latitude?: number | null;
  longitude?: number | null;
}

/** The photos of a result, as the photo queue takes them. */
export const untukAntrean = (
  hasilId: string,
  foto: readonly FotoBertempat[],
  { latitude, longitude }: Titik = {},
): FotoEnqueueInput[] =>
  foto.map(({ uri, hash, group, index }) => ({
    laporanType: JENIS_FOTO,
    laporanId: hasilId,
    group,
    index,
    sourceUri: uri,
    endpoint: 'v2',
    fotoHash: hash,
    latitude,
    longitude,
  }));
