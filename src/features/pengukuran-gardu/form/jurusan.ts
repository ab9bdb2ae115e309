import type { Photos, WithPhotos } from '@/shared/form/photos';
import { MAX_JURUSAN, MIN_JURUSAN, type ModePengukuran } from '@/shared/schemas/pengukuran-gardu';
import { isPlainObject, type PlainObject } from '@/shared/util/json';
import { teksTerisi } from '@/shared/util/teks';

export interface Jurusan {
  /** Made on the phone, and kept by the server. A direction's number is only its position in the list. */
  id: string;
}

/** What the measuring and the balancing form have in common. */
export interface DenganJurusan<J extends Jurusan> extends WithPhotos {
  modeUkur: ModePengukuran;
  /** The mode in which the edited report is stored. */
  modeAwal: ModePengukuran;
  /** They outlast a switch to the busbar, so that switching back loses nothing. The save leaves them out then. */
  jurusan: readonly J[];
}

/** What differs between the directions of the two forms. */
export interface ModelJurusan<J extends Jurusan> {
  baru(this: void): J;
  /** Whether anything is typed in it. */
  terisi(this: void, jurusan: J): boolean;
}

/** The place of a photo in the form. Without a direction it is the busbar's. */
export const tempatFoto = (jurusanId: string | null, field: string) => (jurusanId ? `${jurusanId}|${field}` : field);

const milikJurusan = (id: string) => (tempat: string) => tempat.startsWith(tempatFoto(id, ''));

export function tanpaFotoDi(photos: Photos, dibuang: (tempat: string) => boolean): Photos {
  return Object.fromEntries(Object.entries(photos).filter(([tempat]) => !dibuang(tempat)));
}

/** An old report's directions have no ids, and get new ones at each opening. */
export const EDIT_JURUSAN = {
  compared: (isian: Pick<DenganJurusan<Jurusan>, 'jurusan'>) => ({
    ...isian,
    jurusan: isian.jurusan.map((satu) => ({ key: satu.id, ...satu })),
  }),
};

type Ubahan<J extends Jurusan> = Partial<DenganJurusan<J>>;

/** Measuring by direction begins with the fewest directions that are allowed. */
export function denganMode<J extends Jurusan>(
  { jurusan }: Pick<DenganJurusan<J>, 'jurusan'>,
  modeUkur: ModePengukuran,
  model: ModelJurusan<J>,
): Pick<DenganJurusan<J>, 'modeUkur' | 'jurusan'> {
  const kurang = modeUkur === 'JURUSAN' ? MIN_JURUSAN - jurusan.length : 0;
  return { modeUkur, jurusan: kurang > 0 ? [...jurusan, ...Array.from({ length: kurang }, model.baru)] : jurusan };
}

export function tambahJurusan<J extends Jurusan>({ jurusan }: DenganJurusan<J>, model: ModelJurusan<J>): Ubahan<J> {
  return jurusan.length < MAX_JURUSAN ? { jurusan: [...jurusan, model.baru()] } : {};
}

export function hapusJurusan<J extends Jurusan>({ jurusan, photos }: DenganJurusan<J>, id: string): Ubahan<J> {
  if (jurusan.length <= MIN_JURUSAN) return {};
  return { jurusan: jurusan.filter((satu) => satu.id !== id), photos: tanpaFotoDi(photos, milikJurusan(id)) };
}

/** The form's photos without those of any direction. */
export function tanpaFotoJurusan({ jurusan, photos }: DenganJurusan<Jurusan>): Photos {
  return tanpaFotoDi(photos, (tempat) => jurusan.some(({ id }) => milikJurusan(id)(tempat)));
}

/** The directions of a draft that have their id. */
export function jurusanDariDraf(daftar: unknown): (Jurusan & PlainObject)[] {
  const semua: unknown[] = Array.isArray(daftar) ? daftar : [];
  return semua.filter((satu): satu is Jurusan & PlainObject => isPlainObject(satu) && teksTerisi(satu.id) !== null);
}

/** Whether removing the direction would lose a value or a photo. */
export function jurusanTerisi<J extends Jurusan>(isian: DenganJurusan<J>, id: string, model: ModelJurusan<J>): boolean {
  return (
    isian.jurusan.some((satu) => satu.id === id && model.terisi(satu)) ||
    Object.entries(isian.photos).some(([tempat, foto]) => foto.length > 0 && milikJurusan(id)(tempat))
  );
}

/** The patch that changes one direction. The others keep their identity. */
export function ubahJurusan<J extends Jurusan>(id: string, ubah: (jurusan: J) => J) {
  return ({ jurusan }: Pick<DenganJurusan<J>, 'jurusan'>) => ({
    jurusan: jurusan.map((satu) => (satu.id === id ? ubah(satu) : satu)),
  });
}
