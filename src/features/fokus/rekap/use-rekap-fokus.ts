import { router } from 'expo-router';
import { useMemo } from 'react';

import { useAuth } from '@/shared/auth/store';
import { PHOTO_WIDTH } from '@/shared/foto/alamat';
import { countUnsentRecords } from '@/shared/mutation-queue/queue/hitung';
import { useBacaanHp, type BacaanHp } from '@/shared/sync/use-bacaan-hp';

import { RUTE_ANTREAN_KIRIM } from '../antrean/susun';
import { jumlahTab } from '../aturan';
import type { ItemRekap } from '../data/rekaman';
import { useRekapHariIni } from '../data/rekap';
import { saringLokasi } from '../saring/aturan';
import type { SaringFokus } from '../saring/use-saring-fokus';
import { penandaRekap, ruteDetailRekap, urlFotoRekap } from './aturan';
import { bukaRekap } from './buka';

const MENUNGGU: BacaanHp<number> = {
  nama: 'menunggu-sinyal',
  baca: (userId) => countUnsentRecords(userId).catch(() => 0),
};

/** Today's recap as a view shows it in its sheet and on its map: as far as the network filter lets it through. */
export function useRekapFokus(hariIni: string, saring: SaringFokus) {
  const userId = useAuth(({ user }) => user?.id ?? '');
  const { data, tim, keadaan, isFetching, muatUlang } = useRekapHariIni(hariIni);
  const menungguSinyal = useBacaanHp(MENUNGGU) ?? 0;

  const { items, tanpaData } = useMemo(
    () => saringLokasi(data, (item) => saring.lokasi(item, { id: item.asetGarduId, kode: item.kodeGardu }), saring),
    [data, saring],
  );
  const markers = useMemo(
    () => items.flatMap((item) => penandaRekap(item, { userId, hariIni }, urlFotoRekap(item, PHOTO_WIDTH.MAP)) ?? []),
    [items, userId, hariIni],
  );
  return {
    markers,
    muatUlang,
    memuat: isFetching,
    /** The number on the tab. */
    jumlah: jumlahTab(items.length, keadaan === 'siap'),
    /** How many records the filter hides because nobody knows where they were made. */
    tanpaData: tanpaData.length,
    /** The props of `RekapHariIni`. */
    isi: {
      userId,
      hariIni,
      tim,
      items,
      dicari: items.length < data.length,
      keadaan,
      menungguSinyal,
      onBuka: (item: ItemRekap) => bukaRekap(ruteDetailRekap(item)),
      onBukaAntrean: () => router.push(RUTE_ANTREAN_KIRIM),
      onBukaModul: bukaRekap,
    },
  };
}
