import { useCallback, useMemo, useState } from 'react';

import type { LightboxImage } from './lightbox/jenis';

/** Holds a screen's lightbox. `buka` opens it at a photo by its address; `props` are for `PhotoLightbox`. */
export function useGaleriFoto(images: readonly LightboxImage[]) {
  const [terbuka, setTerbuka] = useState<string | null>(null);
  const [posisiTerakhir, setPosisiTerakhir] = useState(-1);
  const buka = useCallback((url: string | null | undefined) => {
    setTerbuka(url || null);
    setPosisiTerakhir(-1);
  }, []);
  const tutup = useCallback(() => buka(null), [buka]);

  const ditemukan = images.findIndex(({ url }) => url === terbuka);
  if (ditemukan >= 0 && ditemukan !== posisiTerakhir) setPosisiTerakhir(ditemukan);
  // A photo that gets its stamp while it is looked at has a new address, in the same place.
  const posisi = ditemukan < 0 && posisiTerakhir < images.length ? posisiTerakhir : ditemukan;

  const props = useMemo(
    () => ({
      visible: terbuka !== null,
      images: terbuka !== null && posisi < 0 ? [{ url: terbuka, label: 'Foto' }] : images,
      initialIndex: Math.max(0, posisi),
      onClose: tutup,
    }),
    [images, posisi, terbuka, tutup],
  );

  return { buka, tutup, props };
}
