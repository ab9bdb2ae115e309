import { BottomSheet, type BottomSheetProps } from '@/shared/ui/sheet/BottomSheet';

import { BagianLayer, type BagianLayerProps } from './BagianLayer';

interface LembarLayerProps extends BagianLayerProps, Pick<BottomSheetProps, 'visible' | 'onClose'> {}

/** The sheet in which a map's layers are switched on, off and narrowed. Every change takes effect at once. */
export function LembarLayer({ visible, onClose, ...bagian }: LembarLayerProps) {
  return (
    <BottomSheet visible={visible} onClose={onClose} dragToClose="anywhere">
      <BagianLayer {...bagian} />
    </BottomSheet>
  );
}
