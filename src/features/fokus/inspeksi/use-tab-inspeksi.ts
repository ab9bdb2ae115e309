import { useMemo, useState } from 'react';

import type { Letak } from '@/shared/geo/koordinat';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

import { LOKASI_SELALU, saringLokasi } from '../saring/aturan';
import type { SaringFokus } from '../saring/use-saring-fokus';
import { denganJarak, urutkanPrioritas, type ItemAntreanInspeksi } from './susun';
import {
  cocokSaringInspeksi,
  hitungSaringInspeksi,
  LABEL_URUT_INSPEKSI,
  SARING_INSPEKSI,
  urutInspeksiBerikutnya,
  urutkanInspeksi,
  type KunciSaringInspeksi,
  type UrutInspeksi,
} from './urut';

/** What isn't sent is never hidden, unless it is a draft that says where it belongs. */
function lokasiSaring({ lokasi, garduId }: SaringFokus) {
  return ({ jenis, id, draf, tempat }: ItemAntreanInspeksi) => {
    switch (jenis) {
      case 'gardu':
      case 'ukur':
        return garduId(id);
      case 'segmen':
        return tempat ?? null;
      case 'temuan':
        return (draf && lokasi(tempat, { id: tempat?.asetGarduId, kode: tempat?.kodeGardu })) || LOKASI_SELALU;
      case 'sesi':
        return LOKASI_SELALU;
      default:
        return jenis satisfies never;
    }
  };
}

/** The inspection queue as the user wants to see it: narrowed to a part of the network and a chip, in some order. */
export function useTabInspeksi(semua: readonly ItemAntreanInspeksi[], saring: SaringFokus, posisi: Letak | null) {
  const [dipilih, setPilihan] = useState<KunciSaringInspeksi>('semua');
  const [urut, setUrut] = useState<UrutInspeksi>('prioritas');

  const { items, tanpaData } = useMemo(() => saringLokasi(semua, lokasiSaring(saring), saring), [semua, saring]);
  const jumlah = useMemo(() => hitungSaringInspeksi(items), [items]);
  // The chip of a kind goes with its last item. A new one must not hide everything else again.
  const pilihan = jumlah[dipilih] > 0 ? dipilih : 'semua';
  if (pilihan !== dipilih) setPilihan(pilihan);
  const daftar = useMemo(() => {
    const terpilih = items.filter((item) => cocokSaringInspeksi(item, pilihan));
    return urutkanInspeksi(urutkanPrioritas(denganJarak(terpilih, posisi)), urut);
  }, [items, pilihan, urut, posisi]);

  return {
    /** All that the network filter lets through, in an order that a new position doesn't change. */
    items,
    daftar,
    jumlah,
    tanpaData: tanpaData.length,
    kepala: {
      opsi: useMemo(
        () => SARING_INSPEKSI.map(({ kunci, label }) => ({ kunci, label, jumlah: jumlah[kunci] })),
        [jumlah],
      ),
      pilihan,
      onPilih: useFungsiStabil((baru: string) =>
        setPilihan(SARING_INSPEKSI.find(({ kunci }) => kunci === baru)?.kunci ?? 'semua'),
      ),
      labelUrut: LABEL_URUT_INSPEKSI[urut],
      onUrut: useFungsiStabil(() => setUrut(urutInspeksiBerikutnya(urut))),
    },
    /** Which list is shown. */
    kunci: `${pilihan} ${urut}`,
  };
}
