import { useEffect } from 'react';

import { useKatalogJtm } from '@/features/aset-jtm/data/lines';
import { useSumberTujuan } from '@/features/inspeksi-rutin/data/sumber-tujuan';
import { useMasterPenyulang } from '@/shared/master/data';
import { BottomSheet } from '@/shared/ui/sheet/BottomSheet';
import { usePernah } from '@/shared/util/use-pernah';

import { sahkanSaring, saringAktif } from './aturan';
import { IsiSaringJaringan } from './IsiSaringJaringan';
import { useSaringJaringanFokus } from './toko';

/** The sheet in which the user chooses what the queue is narrowed to. It costs nothing until there is a filter. */
export function LembarSaringJaringan() {
  const dibutuhkan = useSaringJaringanFokus(({ lembarBuka, nilai }) => lembarBuka || saringAktif(nilai));
  return usePernah(dibutuhkan) ? <LembarTerpasang /> : null;
}

const SELURUH_WILAYAH = { up3: null, ulp: null };

function LembarTerpasang() {
  const { nilai, lembarBuka, koreksi, setLembarBuka } = useSaringJaringanFokus();
  const katalog = useKatalogJtm();
  const { data: master, isLoading } = useMasterPenyulang();
  const sumber = useSumberTujuan(SELURUH_WILAYAH);

  // Until both lists are there, a feeder that is missing may only not have been read yet.
  const lengkap = katalog.disimpan !== null && !isLoading && (master?.penyulang.length ?? 0) > 0;
  useEffect(() => {
    if (lengkap) koreksi(sahkanSaring(nilai, sumber));
  }, [lengkap, nilai, sumber, koreksi]);

  const tutup = () => setLembarBuka(false);
  return (
    <BottomSheet visible={lembarBuka} onClose={tutup} dragToClose="anywhere" keyboardAvoidance>
      <IsiSaringJaringan sumber={sumber} memuat={katalog.isLoading || isLoading} onTutup={tutup} />
    </BottomSheet>
  );
}
