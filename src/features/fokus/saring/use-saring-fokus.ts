import { useMemo } from 'react';

import { kunciKodeGardu } from '@/features/gardu/aturan/beban';
import { useLokasiGarduPS } from '@/features/gardu/data/replika';

import { lokasiAtauGardu, pencocokSaring, saringAktif, type LokasiJaringan, type SaringJaringan } from './aturan';
import { useSaringJaringanFokus } from './toko';

interface Gardu {
  id?: string | null;
  kode?: string | null;
}

export interface SaringFokus {
  nilai: SaringJaringan;
  aktif: boolean;
  cocok: ReturnType<typeof pencocokSaring>;
  /** By which place an item is matched: its own, or that of its substation. */
  lokasi: (sendiri: LokasiJaringan | null | undefined, gardu: Gardu | null | undefined) => LokasiJaringan | null;
  garduId: (id: string | null | undefined) => LokasiJaringan | null;
}

/**
 * The user's network filter as the queues apply it. The places of substations are read only while there is one, or will be
 * in a moment: the map turns to what a filter leaves as soon as it is applied.
 */
export function useSaringFokus(): SaringFokus {
  const nilai = useSaringJaringanFokus((toko) => toko.nilai);
  const aktif = saringAktif(nilai);
  const lembarBuka = useSaringJaringanFokus((toko) => toko.lembarBuka);
  const { perId, perKode } = useLokasiGarduPS(aktif || lembarBuka);
  return useMemo(() => {
    const garduId: SaringFokus['garduId'] = (id) => perId.get(id ?? '') ?? null;
    return {
      nilai,
      aktif,
      cocok: pencocokSaring(nilai),
      garduId,
      lokasi: (sendiri, gardu) =>
        lokasiAtauGardu(sendiri, gardu && (garduId(gardu.id) ?? perKode.get(kunciKodeGardu(gardu.kode)))),
    };
  }, [nilai, aktif, perId, perKode]);
}
