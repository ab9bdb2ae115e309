import { useImperativeHandle, useState, type Ref } from 'react';

import type { LightboxImage } from '@/components/foto/lightbox/jenis';
import { muatNanti } from '@/shared/ui/muat-nanti';

const FotoPenuh = muatNanti(() => import('./FotoPenuh').then((bagian) => bagian.FotoPenuh));

export interface LightboxMarkerHandle {
  buka: (foto: LightboxImage) => void;
}

/** Shows the photo of a popup full screen. */
export function LightboxMarker({ ref, authToken }: { ref?: Ref<LightboxMarkerHandle>; authToken: string | null }) {
  const [foto, setFoto] = useState<LightboxImage | null>(null);
  useImperativeHandle(ref, () => ({ buka: setFoto }), []);
  return foto && <FotoPenuh images={[foto]} authToken={authToken} onClose={() => setFoto(null)} />;
}
