import { PeriodSheet, PeriodSheetNoteStrong } from '@/components/daftar/PeriodSheet';
import type { Periode } from '@/components/daftar/use-periode';
import { Text } from '@/shared/ui/Text';

import { useTutupSendiri } from './use-tutup-sendiri';

/** The choice of the home's period. It stays open while a range is picked on its calendar. */
export function LembarPeriode({ periode, onClose }: { periode: Periode; onClose: () => void }) {
  const { visible, tutup } = useTutupSendiri(onClose);
  return (
    <PeriodSheet
      visible={visible}
      onClose={tutup}
      period={periode.key}
      customRange={periode.kustom}
      onPeriodChange={(key) => {
        periode.pilih(key);
        if (key !== 'CUSTOM') tutup();
      }}
      onCustomRangeChange={periode.pilihKustom}
      note={
        <Text>
          Temuan <PeriodSheetNoteStrong>OPEN</PeriodSheetNoteStrong> &{' '}
          <PeriodSheetNoteStrong>DELEGASI</PeriodSheetNoteStrong> selalu tampil, terlepas dari periode.
        </Text>
      }
    />
  );
}
