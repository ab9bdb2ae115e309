import { lazy, Suspense, useImperativeHandle, useState, type Ref } from 'react';

import type { LightboxImage } from '@/components/foto/lightbox/jenis';

const PhotoLightbox = lazy(() =>
  import('@/components/foto/lightbox/PhotoLightbox').then(
    (modul) => ({ default: modul.PhotoLightbox }),
    () => ({ default: () => null }),
  ),
);

export interface LightboxMarkerHandle {
  buka: (foto: LightboxImage) => void;
}

/** Shows the photo of a popup full screen. The viewer loads with the first photo. */
export function LightboxMarker({ ref, authToken }: { ref?: Ref<LightboxMarkerHandle>; authToken: string | null }) {
  const [foto, setFoto] = useState<LightboxImage | null>(null);
  useImperativeHandle(ref, () => ({ buka: setFoto }), []);
  if (!foto) return null;
  return (
    <Suspense>
      <PhotoLightbox visible images={[foto]} initialIndex={0} authToken={authToken} onClose={() => setFoto(null)} />
    </Suspense>
  );
}
