import { useState } from 'react';

import type { EditMode } from '@/shared/form/opening';
import { useOnline } from '@/shared/network/net';

import type { Detail } from './use-detail-laporan';

interface DialogEdit {
  /** Null while the dialog is closed. */
  mode: EditMode | null;
  buka: (mode: EditMode) => void;
  tutup: () => void;
}

/**
 * Whether the edit dialog of a detail screen is open. A link with `buka=edit-submit` opens it once per visit, and only
 * when the report's status and the user's rights allow a submission.
 */
export function useDialogEdit({ source, tawaran }: Detail, paramBuka?: string): DialogEdit {
  const online = useOnline();
  const [mode, setMode] = useState<EditMode | null>(null);
  const [diputuskan, setDiputuskan] = useState(false);

  // While the server is still being asked, the copy's status and values may be old ones.
  const terbaca = source !== 'none' && !(source === 'local' && online);
  if (paramBuka === 'edit-submit' && terbaca && !diputuskan) {
    const ajukan = tawaran.menu.find((aksi) => aksi === 'edit-submit' || aksi === 'edit-kirim');
    if (ajukan) setMode(ajukan);
    if (ajukan || source === 'http') setDiputuskan(true);
  }
  return { mode, buka: setMode, tutup: () => setMode(null) };
}
