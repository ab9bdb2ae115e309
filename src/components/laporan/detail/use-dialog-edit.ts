import { useState } from 'react';

import type { EditMode } from '@/shared/form/opening';
import { useOnline } from '@/shared/network/net';

import type { Detail } from './use-detail-laporan';

interface DialogEdit {
  /** Null while the dialog is closed. */
  mode: EditMode | null;
  /** The link asked for a correction that this user can't make of the report as it is. */
  terkunci: boolean;
  buka: (mode: EditMode) => void;
  tutup: () => void;
}

/**
 * Whether the edit dialog of a detail screen is open. A link with `buka=edit-submit` opens it once per visit, and only
 * when the report's status and the user's rights allow a submission.
 */
export function useDialogEdit({ source, tawaran, sudahTiada }: Detail, paramBuka?: string): DialogEdit {
  const online = useOnline();
  const [mode, setMode] = useState<EditMode | null>(null);
  const [permintaan, setPermintaan] = useState<'baru' | 'dibuka' | 'ditolak'>('baru');

  // While the server is still being asked, the copy's status and values may be old ones.
  const terbaca = source !== 'none' && !(source === 'local' && online);
  const diminta = paramBuka === 'edit-submit' && terbaca;
  const ajukan = tawaran.menu.find((aksi) => aksi === 'edit-submit' || aksi === 'edit-kirim');
  if (diminta && permintaan === 'baru' && (ajukan || source === 'http')) {
    if (ajukan) setMode(ajukan);
    setPermintaan(ajukan ? 'dibuka' : 'ditolak');
  }
  const terkunci = diminta && permintaan !== 'dibuka' && !ajukan && !sudahTiada;
  return { mode, terkunci, buka: setMode, tutup: () => setMode(null) };
}
