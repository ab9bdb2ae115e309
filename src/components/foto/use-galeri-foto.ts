import { useCallback, useMemo, useState } from 'react';

import type { LightboxImage } from './lightbox/jenis';

/** Holds a screen's lightbox. `buka` opens it at a photo by its address; `props` are for `PhotoLightbox`. */
export function useGaleriFoto(images: readonly LightboxImage[]) {
  const [terbuka, setTerbuka] = useState<string | null>(null);
  const buka = useCallback((url: string | null | undefined) => setTerbuka(url || null), []);
  const tutup = useCallback(() => setTerbuka(null), []);

  const props = useMemo(() => {
    const posisi = images.findIndex(({ url }) => url === terbuka);
    const sendiri = terbuka !== null && posisi < 0;
    return {
      visible: terbuka !== null,
      images: sendiri ? [{ url: terbuka, label: 'Foto' }] : images,
      initialIndex: Math.max(0, posisi),
      onClose: tutup,
    };
  }, [images, terbuka, tutup]);

  return { buka, tutup, props };
}
