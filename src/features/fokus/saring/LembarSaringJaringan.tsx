import { memo } from 'react';

import { muatNanti } from '@/shared/ui/muat-nanti';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';
import { usePernah } from '@/shared/util/use-pernah';

import { saringAktif } from './aturan';
import { useSaringJaringanFokus } from './toko';

const LembarTerpasang = muatNanti(() => import('./LembarTerpasang').then((bagian) => bagian.LembarTerpasang));

/** The sheet in which the user chooses what the queue is narrowed to. It costs nothing until there is a filter. */
export const LembarSaringJaringan = memo(function LembarSaringJaringan() {
  const dibutuhkan = useSaringJaringanFokus(({ lembarBuka, nilai }) => lembarBuka || saringAktif(nilai));
  const setLembarBuka = useSaringJaringanFokus((toko) => toko.setLembarBuka);
  const tutup = useFungsiStabil(() => setLembarBuka(false));
  return usePernah(dibutuhkan) ? <LembarTerpasang onClose={tutup} /> : null;
});
