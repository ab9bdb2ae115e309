import { useEffect } from 'react';

import { TANPA_ASET, type HasilLapisanAset } from './hasil';
import { useLapisanAset, type MasukanAset } from './use-lapisan-aset';

interface PemasokAsetProps extends MasukanAset {
  onHasil: (hasil: HasilLapisanAset) => void;
}

/** Draws nothing: it hands what the asset layers have to the home, which so loads their code only when one is on. */
export function PemasokAset({ onHasil, ...masukan }: PemasokAsetProps) {
  const hasil = useLapisanAset(masukan);
  useEffect(() => onHasil(hasil), [hasil, onHasil]);
  useEffect(() => () => onHasil(TANPA_ASET), [onHasil]);
  return null;
}
