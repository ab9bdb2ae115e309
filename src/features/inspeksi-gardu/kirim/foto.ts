import { LABEL_FOTO_ALAT, MAKS_FOTO_ALAT, type AlatTier2 } from '@/features/inspeksi-rutin/aturan/ukur';
import { isNewPhoto, photosAt } from '@/shared/form/photos';
import type { Koordinat } from '@/shared/geo/koordinat';
import { fotoUntukKirim } from '@/shared/laporan/foto-form';
import { prepareLaporanFotoRefs, type FotoBerhash } from '@/shared/laporan/foto-kirim';
import { KOMPONEN_GARDU } from '@/shared/master/komponen';

import { grupFotoDikirim } from '../aturan/daftar-periksa';
import { fotoIkut, type IsianInspeksi } from '../form/isian';
import { LABEL_KOMPONEN, uraiGrupFoto } from '../komponen';

const ALAT: Partial<Record<string, AlatTier2>> = { termal: 'THERMOVISION', pd: 'PD' };

/** "Foto Trafo", or "Foto termal Trafo". */
function namaFoto(grup: string): string {
  const { jenis = '', komponen } = uraiGrupFoto(grup) ?? {};
  const alat = ALAT[jenis];
  return `${alat ? LABEL_FOTO_ALAT[alat] : 'Foto'} ${komponen ? LABEL_KOMPONEN[komponen] : ''}`.trim();
}

/** Hashes the new photos that a save sends, by component. All get the point at which the inspection is recorded. */
export function siapkanFoto(isian: IsianInspeksi, titik: Koordinat | null): Promise<FotoBerhash[]> {
  const grup = fotoIkut(isian) ? KOMPONEN_GARDU.flatMap((kode) => grupFotoDikirim(isian, kode)) : [];
  const foto = grup.flatMap((group) => {
    const baru = photosAt(isian, group).filter(isNewPhoto).slice(0, MAKS_FOTO_ALAT);
    // Each save numbers its new photos from 0. The server only adds those of the instruments.
    return fotoUntukKirim(baru, { group, label: namaFoto(group) });
  });
  const { latitude, longitude } = titik ?? {};
  return prepareLaporanFotoRefs(
    foto.map((satu) => ({ ...satu, latitude, longitude })),
    { wajibHash: true },
  );
}
