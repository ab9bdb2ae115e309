import { useEffect } from 'react';

import { setHasilAset } from './hasil';
import { useLapisanAset, type MasukanAset } from './use-lapisan-aset';

/** Draws nothing: it keeps `useHasilAset` filled while a home needs the asset layers. */
export function PemasokAset(masukan: MasukanAset) {
  const hasil = useLapisanAset(masukan);
  useEffect(() => setHasilAset(hasil), [hasil]);
  return null;
}
