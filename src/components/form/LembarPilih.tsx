import { useState } from 'react';

import { BottomSheet, type BottomSheetProps } from '@/shared/ui/sheet/BottomSheet';

import { DaftarOpsi, type DaftarOpsiProps } from './DaftarOpsi';

interface LembarPilihProps
  extends Omit<DaftarOpsiProps, 'onTutup'>, Pick<BottomSheetProps, 'visible' | 'onClose' | 'maxHeightPct'> {}

/** A sheet to pick one option from. A pick closes it, and each opening starts without a search text. */
export function LembarPilih({ visible, onClose, maxHeightPct = '85%', onPilih, ...daftar }: LembarPilihProps) {
  const [pembukaan, setPembukaan] = useState({ visible, ke: 0 });
  if (pembukaan.visible !== visible) setPembukaan({ visible, ke: pembukaan.ke + (visible ? 1 : 0) });
  const pilih = (key: string) => {
    onPilih(key);
    onClose();
  };
  return (
    <BottomSheet visible={visible} onClose={onClose} maxHeightPct={maxHeightPct} keyboardAvoidance>
      <DaftarOpsi key={pembukaan.ke} {...daftar} onPilih={pilih} onTutup={onClose} />
    </BottomSheet>
  );
}
