import { MAKS_FOTO_ALAT } from '@/features/inspeksi-rutin/aturan/ukur';
import { isNewPhoto, photosAt } from '@/shared/form/photos';
import type { Koordinat } from '@/shared/geo/koordinat';
import { fotoUntukKirim } from '@/shared/laporan/foto-form';
import { prepareLaporanFotoRefs, type FotoBerhash } from '@/shared/laporan/foto-kirim';

import { grupFotoDikirim } from '../aturan/daftar-periksa';
import type { IsianInspeksi } from '../form/isian';
import { fotoIkut } from '../form/periksa';

/** Hashes the new photos that a save sends, by component. All get the point at which the inspection is recorded. */
export function siapkanFoto(isian: IsianInspeksi, titik: Koordinat | null): Promise<FotoBerhash[]> {
  const { latitude, longitude } = titik ?? {};
  const foto = (fotoIkut(isian) ? grupFotoDikirim(isian) : []).flatMap((tujuan) => {
    const baru = photosAt(isian, tujuan.group).filter(isNewPhoto).slice(0, MAKS_FOTO_ALAT);
    // Each save numbers its new photos from 0. The server only adds those of the instruments.
    return fotoUntukKirim(baru, tujuan);
  });
  return prepareLaporanFotoRefs(
    foto.map((satu) => ({ ...satu, latitude, longitude })),
    { wajibHash: true },
  );
}
