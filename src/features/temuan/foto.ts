import { LABEL_FOTO_ALAT, type PengukuranTier2 } from '@/features/inspeksi-rutin/aturan/ukur';
import { buildFotoTemuanUrl } from '@/shared/foto/alamat';
import type { AlamatFoto, GrupFoto } from '@/shared/laporan/foto-grup';
import { daftarTeks } from '@/shared/util/nilai';

import type { TemuanRecord } from './rekaman';

export const alamatFotoTemuan: AlamatFoto = (id, grup, { index = 0, ...opsi } = {}) =>
  buildFotoTemuanUrl(id, index, { ...opsi, grup });

/** The photos that show what was found. Those of the instruments belong to its measurements. */
export const grupFotoTemuan = ({ fotoUrls, fotoEvidenUrls }: TemuanRecord): GrupFoto[] => [
  { key: 'kondisi', label: 'Kondisi', urls: daftarTeks(fotoUrls) },
  { key: 'eviden', label: 'Eviden', urls: daftarTeks(fotoEvidenUrls) },
];

/** The photos of the instruments, numbered within each measurement. */
export const fotoUkurTemuan = (pengukuran: readonly PengukuranTier2[]) =>
  pengukuran.flatMap(({ alat, fotoUrls }) =>
    fotoUrls.map((url, ke) => ({ url, alat, label: `${LABEL_FOTO_ALAT[alat]} ${ke + 1}` })),
  );
