import type { LightboxImage } from '@/components/foto/lightbox/jenis';
import { isNewPhoto, photosAt, type FormPhoto } from '@/shared/form/photos';
import { EVIDEN_GARDU_GROUPS } from '@/shared/foto/alamat';
import { toProperCase } from '@/shared/util/teks';

import { tempatEviden, type DenganEviden } from './eviden';

function berlabel(daftar: readonly FormPhoto[], label: string, akhiran = ''): LightboxImage[] {
  return daftar.map(({ uri }, ke) => ({
    url: uri,
    label: `${label}${daftar.length > 1 ? ` ${ke + 1}` : ''}${akhiran}`,
  }));
}

/** Every photo of the form, in the order in which the viewer leafs through them. */
export function galeriForm(isian: DenganEviden): LightboxImage[] {
  const eviden = isian.eviden.flatMap(({ key, jenis }, ke) =>
    (['sebelum', 'sesudah', 'sementara'] as const).flatMap((grup) => {
      const daftar = photosAt(isian, tempatEviden(key, grup));
      const label = `${jenis.trim() || `Eviden #${ke + 1}`} · ${grup}`;
      const tersimpan = daftar.filter((foto) => !isNewPhoto(foto));
      return [...berlabel(tersimpan, label), ...berlabel(daftar.filter(isNewPhoto), label, ' (baru)')];
    }),
  );
  return [...EVIDEN_GARDU_GROUPS.flatMap((grup) => berlabel(photosAt(isian, grup), toProperCase(grup))), ...eviden];
}
