import { useMemo } from 'react';

import type { LapisanAset } from '@/components/lokasi/pemilih/aturan';

import type { AsetGardu } from '../rekaman';
import { useTitikGardu, type LingkupGardu } from './pilihan';

interface Opsi {
  /** The map is open. */
  terbuka: boolean;
  /** "#" and its digits. */
  warna: string;
  /** It should keep its identity. */
  onPilih: (gardu: AsetGardu) => void;
}

/** The substations on the map on which a form's point is set. */
export function useLapisanGardu(lingkup: LingkupGardu, { terbuka, warna, onPilih }: Opsi): LapisanAset {
  const gardu = useTitikGardu(terbuka, lingkup);
  return useMemo(
    () => ({
      jenis: 'Gardu',
      warna,
      daftar: gardu.map(({ id, latitude, longitude, kodeGardu, penyulang }) => ({
        id,
        lat: latitude!,
        lng: longitude!,
        label: kodeGardu,
        keterangan: penyulang ?? '',
      })),
      onPilih(id) {
        const dipilih = gardu.find((satu) => satu.id === id);
        if (dipilih) onPilih(dipilih);
      },
    }),
    [gardu, warna, onPilih],
  );
}
