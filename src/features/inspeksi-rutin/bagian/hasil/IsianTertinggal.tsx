import ChevronRight from 'lucide-react-native/icons/chevron-right';

import { KotakPesan } from '@/shared/ui/KotakPesan';
import { Sentuh } from '@/shared/ui/Sentuh';
import { setelahSheetTertutup } from '@/shared/ui/sheet/antrean-sheet';
import { useWarna } from '@/shared/ui/tema';

import type { Sasaran } from '../../form/sasaran';
import { useHasilTertinggal } from '../../form/use-tertinggal';

interface IsianTertinggalProps extends Pick<Sasaran, 'jenis' | 'sesiId'> {
  /** The sheet that ends the session. */
  visible: boolean;
  onClose: () => void;
  /** Opens the session's form for a new result, once the sheet has closed. */
  onBuka: () => void;
}

/** Says in such a sheet that the last result was never saved, and leads to the form that still has it. */
export function IsianTertinggal({ jenis, sesiId, visible, onClose, onBuka }: IsianTertinggalProps) {
  const { pendingTeks } = useWarna();
  if (!useHasilTertinggal({ jenis, sesiId }, visible)) return null;
  function buka(): void {
    onClose();
    setelahSheetTertutup(onBuka);
  }
  return (
    <Sentuh onPress={buka}>
      <KotakPesan
        nada="pending"
        pesan="Isian hasil terakhir belum tersimpan, dan tidak ikut terkirim. Ketuk untuk melanjutkannya."
        ujung={<ChevronRight size={16} color={pendingTeks} />}
      />
    </Sentuh>
  );
}
