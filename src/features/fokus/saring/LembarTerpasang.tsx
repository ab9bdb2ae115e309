import { useEffect } from 'react';

import { useKatalogJtm } from '@/features/aset-jtm/data/lines';
import { useSumberTujuan } from '@/features/inspeksi-rutin/data/sumber-tujuan';
import { useMasterPenyulang } from '@/shared/master/data';
import { BottomSheet } from '@/shared/ui/sheet/BottomSheet';

import { sahkanSaring } from './aturan';
import { IsiSaringJaringan } from './IsiSaringJaringan';
import { useSaringJaringanFokus } from './toko';

/** The sheet itself. While there is a filter, it also takes back what is no longer in the lists. */
export function LembarTerpasang({ onClose }: { onClose: () => void }) {
  const { nilai, lembarBuka, koreksi } = useSaringJaringanFokus();
  const katalog = useKatalogJtm();
  const { data: master, isLoading } = useMasterPenyulang();
  const sumber = useSumberTujuan();

  // Until both lists are there, a feeder that is missing may only not have been read yet.
  const lengkap = katalog.disimpan !== null && !isLoading && (master?.penyulang.length ?? 0) > 0;
  useEffect(() => {
    if (lengkap) koreksi(sahkanSaring(nilai, sumber));
  }, [lengkap, nilai, sumber, koreksi]);

  return (
    <BottomSheet visible={lembarBuka} onClose={onClose} dragToClose="anywhere" keyboardAvoidance>
      <IsiSaringJaringan sumber={sumber} memuat={katalog.isLoading || isLoading} onTutup={onClose} />
    </BottomSheet>
  );
}
