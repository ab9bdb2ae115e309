import { useState } from 'react';

import { PeriodSheet, PeriodSheetNoteStrong } from '@/components/daftar/PeriodSheet';
import type { Periode } from '@/components/daftar/use-periode';
import { setelahSheetTertutup } from '@/shared/ui/sheet/antrean-sheet';
import { Text } from '@/shared/ui/Text';

/** The choice of the home's period. It stays open while a range is picked on its calendar. */
export function LembarPeriode({ periode, onClose }: { periode: Periode; onClose: () => void }) {
  const [terbuka, setTerbuka] = useState(true);
  const tutup = () => {
    setTerbuka(false);
    setelahSheetTertutup(onClose);
  };
  return (
    <PeriodSheet
      visible={terbuka}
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
