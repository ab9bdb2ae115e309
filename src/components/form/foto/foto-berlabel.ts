import type { LightboxImage } from '@/components/foto/lightbox/jenis';
import { isNewPhoto, type FormPhoto } from '@/shared/form/photos';

/** Names a form's photos for the viewer, the stored and the new ones each numbered from 1. */
export function fotoBerlabel(daftar: readonly FormPhoto[], label: string): LightboxImage[] {
  const lama = daftar.filter((foto) => !isNewPhoto(foto));
  const baru = daftar.filter(isNewPhoto);
  return [
    ...lama.map(({ uri }, ke) => ({ url: uri, label: `${label} ${ke + 1}` })),
    ...baru.map(({ uri }, ke) => ({ url: uri, label: `${label} baru ${ke + 1}` })),
  ];
}
