import { useState } from 'react';

import { setelahSheetTertutup } from '@/shared/ui/sheet/antrean-sheet';

/** For a sheet that is mounted only while it is open: it slides out first, and then its owner takes it down. */
export function useTutupSendiri(onClose: () => void) {
  const [visible, setVisible] = useState(true);
  const tutup = () => {
    setVisible(false);
    setelahSheetTertutup(onClose);
  };
  return { visible, tutup };
}
