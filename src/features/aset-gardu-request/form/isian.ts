import { JENIS_FOTO, type JenisFoto } from '@/features/gardu/foto';
import type { GarduEviden } from '@/features/gardu/rekaman';
import type { Form } from '@/shared/form/form';
import { isNewPhoto, photosAt, type FormPhoto, type NewPhoto, type WithPhotos } from '@/shared/form/photos';

import {
  EMPTY_ASET_FORM,
  KOLOM,
  perJenis,
  type AlamatFoto,
  type AsetForm,
  type FotoState,
  type GalatAset,
  type KolomAset,
  type RequestStatus,
} from '../aturan/model';
import type { FotoTertinggal } from './foto-tertinggal';

/** The new and the stored photos stand in `photos`, by their kind. */
export interface IsianPengajuan extends AsetForm, WithPhotos {
  /** Where the request stands, or null until the server has it. A save that fails half-way goes on from there. */
  status: RequestStatus | null;
  galat: GalatAset;
  /** The last try to send it has found kinds without a photo. */
  fotoKurang: boolean;
  /** Where the form scrolls to. Each try is another one, also for the same section. */
  tuju: { bagian: NamaBagian; percobaan: number } | null;
}

export type NamaBagian = 'aset' | 'spesifikasi' | 'lokasi' | 'foto';

export type FormPengajuan = Form<IsianPengajuan>;

/** The form's start. A stored photo's address holds its place in its list, so it is worked out here once. */
export function isianAwal(
  awal: AsetForm | undefined,
  foto: FotoState | undefined,
  { alamat, tertinggal }: { alamat: AlamatFoto; tertinggal?: FotoTertinggal },
): IsianPengajuan {
  const photos = perJenis((jenis): readonly FormPhoto[] => [
    ...(foto?.[jenis].existing ?? []).map((url, index) => ({
      key: `${jenis} ${index}`,
      stage: 'stored' as const,
      uri: alamat(url, jenis, index),
      index,
      url,
    })),
    ...(tertinggal?.[jenis] ?? []),
  ]);
  return { ...EMPTY_ASET_FORM, ...awal, photos, status: null, galat: {}, fotoKurang: false, tuju: null };
}

/** Changes fields, whose messages then no longer hold. */
export function ubahIsian(form: FormPengajuan, isi: Partial<AsetForm>): void {
  form.change(({ galat }) => {
    const sisa = Object.entries(galat).filter(([kolom]) => !(kolom in isi));
    return { ...isi, ...(sisa.length < Object.keys(galat).length && { galat: Object.fromEntries(sisa) }) };
  });
}

export const fotoBaru = (isian: WithPhotos): Record<JenisFoto, readonly NewPhoto[]> =>
  perJenis((jenis) => photosAt(isian, jenis).filter(isNewPhoto));

const tersimpan = (isian: WithPhotos, jenis: JenisFoto) =>
  photosAt(isian, jenis).flatMap((foto) => (foto.stage === 'stored' && foto.url ? [{ ...foto, url: foto.url }] : []));

/** The register's addresses of the photos that the user has kept. */
export const fotoDipertahankan = (isian: WithPhotos) =>
  perJenis((jenis) => tersimpan(isian, jenis).map(({ url }) => url));

/** The same photos with the addresses that show them. */
export const evidenDipertahankan = (isian: WithPhotos): GarduEviden[] =>
  JENIS_FOTO.map((jenis) => ({ jenis, fotoUrls: tersimpan(isian, jenis).map(({ uri }) => uri) }));

export const jenisTanpaFoto = (isian: WithPhotos) => JENIS_FOTO.filter((jenis) => photosAt(isian, jenis).length === 0);

/** Whether the form holds anything that leaving would lose. Blanks around a value change nothing. */
export function adaPerubahan(isian: IsianPengajuan, awal: IsianPengajuan): boolean {
  return (
    KOLOM.some((kolom) => isian[kolom].trim() !== awal[kolom].trim()) ||
    JENIS_FOTO.some((jenis) => {
      const [kini, dulu] = [photosAt(isian, jenis), photosAt(awal, jenis)];
      return (
        kini.length < dulu.length || kini.some((foto) => isNewPhoto(foto) && !dulu.some(({ key }) => key === foto.key))
      );
    })
  );
}

/** The section that holds a field, for the scroll to its message. */
export function bagianKolom(kolom: KolomAset): NamaBagian {
  if (['alamat', 'latitude', 'longitude'].includes(kolom)) return 'lokasi';
  const urutan = KOLOM.indexOf(kolom);
  return urutan >= KOLOM.indexOf('jenis') ? 'spesifikasi' : 'aset';
}
