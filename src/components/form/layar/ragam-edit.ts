import Save from 'lucide-react-native/icons/save';
import Send from 'lucide-react-native/icons/send';

import type { EditMode } from '@/shared/form/opening';
import type { Ikon } from '@/shared/ui/ikon';
import type { Nada } from '@/shared/ui/nada';

export interface RagamEdit {
  /** Without a title here, the module's own is used. */
  judul?: string;
  tombol: { label: string; Icon: Ikon; nada: Nada };
  /** Tells what follows the save. */
  catatan?: string;
}

/** How an edit looks in each mode, on a screen and in a dialog alike. */
export const RAGAM_EDIT: Record<EditMode, RagamEdit> = {
  edit: { tombol: { label: 'Simpan Perubahan', Icon: Save, nada: 'aksen' } },
  'edit-kirim': {
    judul: 'Edit & Kirim ke Approver',
    tombol: { label: 'Simpan & Kirim ke Approver', Icon: Send, nada: 'aksen' },
    catatan: 'Setelah disimpan, laporan langsung diajukan ke approver.',
  },
  'edit-submit': {
    judul: 'Edit & Ajukan Revisi',
    tombol: { label: 'Simpan & Kirim Revisi', Icon: Send, nada: 'pending' },
    catatan: 'Setelah disimpan, laporan otomatis diajukan sebagai revisi ke approver.',
  },
};
