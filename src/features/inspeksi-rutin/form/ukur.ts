import { isNewPhoto, photosAt, storedPhoto, type FormPhoto, type Photos, type WithPhotos } from '@/shared/form/photos';

import { nilaiUkurDari, type NilaiUkur, type UkurIsian } from '../aturan/nilai-ukur';
import { ALAT_TIER2, type AlatTier2, type PengukuranTier2 } from '../aturan/ukur';

/** The places of the instruments' photos among those of the form, such as "termal" and "pd". */
export type TempatFotoUkur = Readonly<Record<AlatTier2, string>>;

type Tersimpan = readonly PengukuranTier2[] | null | undefined;

/** The measurement to begin with: a stored one, or an empty one with these instruments. Its photos stand apart. */
export function ukurIsianDari(tersimpan: Tersimpan, alat: readonly string[] = []): UkurIsian {
  const { fotoLama: _lama, fotoBaru: _baru, ...isian } = nilaiUkurDari(tersimpan, alat);
  return isian;
}

/** The photos of a stored measurement, for the form's `photos`. */
export function fotoUkurTersimpan(tersimpan: Tersimpan, tempat: TempatFotoUkur): Photos {
  const punya = (alat: AlatTier2) => tersimpan?.find((entri) => entri.alat === alat)?.fotoUrls ?? [];
  return Object.fromEntries(ALAT_TIER2.map((alat) => [tempat[alat], punya(alat).map(storedPhoto)]));
}

const alamatTersimpan = (foto: FormPhoto) => (isNewPhoto(foto) ? [] : [foto.url ?? foto.uri]);

/** The measurement with its photos, as its rules take it. */
export function nilaiUkur(isian: UkurIsian, foto: WithPhotos, tempat: TempatFotoUkur): NilaiUkur {
  const per = <Isi>(ambil: (daftar: readonly FormPhoto[]) => Isi) => ({
    THERMOVISION: ambil(photosAt(foto, tempat.THERMOVISION)),
    PD: ambil(photosAt(foto, tempat.PD)),
  });
  return {
    ...isian,
    fotoLama: per((daftar) => daftar.flatMap(alamatTersimpan)),
    fotoBaru: per((daftar) => daftar.filter(isNewPhoto)),
  };
}
