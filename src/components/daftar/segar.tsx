import RefreshCw from 'lucide-react-native/icons/refresh-cw';
import { useMemo } from 'react';
import { StyleSheet } from 'react-native';

import { canPull, PullToRefresh } from '@/platform/refresh';
import { cobaLagi } from '@/shared/ui/coba-lagi';
import { withHaptic } from '@/shared/ui/haptics';
import { KotakPesan } from '@/shared/ui/KotakPesan';
import { useWarna } from '@/shared/ui/tema';
import { Tombol, TombolIkon } from '@/shared/ui/Tombol';

import { useAtasKaca } from './LayarKaca';
import { TINGGI_TOMBOL_HEADER } from './ukuran';

/** How a list is read again. */
export interface Segar {
  /** The spinner shows. It isn't meant for a first load, which has a placeholder of its own. */
  berjalan: boolean;
  mulai: () => unknown;
}

/** A list that is read again with its query. It keeps its identity while nothing changes. */
export function useSegarKueri({ isRefetching, refetch }: { isRefetching: boolean; refetch: () => unknown }): Segar {
  return useMemo(() => ({ berjalan: isRefetching, mulai: refetch }), [isRefetching, refetch]);
}

/** The `refreshControl` of a scroll view, with its spinner below a header of this height: by default the list's. */
export function useKontrolSegar(segar: Segar | undefined, tinggiHeader?: number) {
  const { aksen, permukaan } = useWarna();
  const atasKaca = useAtasKaca().atas;
  const atas = tinggiHeader ?? atasKaca;
  const { berjalan = false, mulai } = segar ?? {};
  return useMemo(
    () =>
      mulai && (
        <PullToRefresh
          progressViewOffset={atas}
          refreshing={berjalan}
          onRefresh={withHaptic(() => cobaLagi(mulai))}
          color={aksen}
          background={permukaan}
        />
      ),
    [berjalan, mulai, atas, aksen, permukaan],
  );
}

/** Stands in the header where nobody can pull, as with a mouse. Elsewhere it draws nothing. */
export function TombolSegarkan({ segar }: { segar: Segar }) {
  if (canPull()) return null;
  return (
    <TombolIkon
      Icon={RefreshCw}
      label="Muat ulang"
      sisi={TINGGI_TOMBOL_HEADER}
      ukuranIkon={16}
      sibuk={segar.berjalan}
      onPress={() => cobaLagi(segar.mulai)}
    />
  );
}

/** Says in the header why the list couldn't be read, with the way to try it again. */
export function PitaGalat({ pesan, segar }: { pesan: string; segar: Segar }) {
  const tombol = (
    <Tombol
      label="Coba lagi"
      rupa="polos"
      nada="bahaya"
      ukuran="kecil"
      sibuk={segar.berjalan}
      style={gaya.cobaLagi}
      onPress={() => cobaLagi(segar.mulai)}
    />
  );
  return <KotakPesan nada="bahaya" pesan={pesan} ujung={tombol} />;
}

interface Kekurangan {
  /** Why the last read failed. */
  galat: string | null;
  /** The server has older rows of the period than these. */
  terpotong: boolean;
  segar: Segar;
}

/**
 * What the header says of a list that lacks rows, or may lack them. The dashboard stands under it too, and its figures would pass for
 * those of the whole period.
 */
export const pitaDaftar = ({ galat, terpotong, segar }: Kekurangan) =>
  (galat || terpotong) && (
    <>
      {galat && <PitaGalat pesan={galat} segar={segar} />}
      {terpotong && (
        <KotakPesan
          nada="pending"
          pesan="Hanya data terbaru yang tampil dan dihitung — persempit periode untuk melihat semuanya."
        />
      )}
    </>
  );

const gaya = StyleSheet.create({
  cobaLagi: { marginVertical: -10, marginRight: -8 },
});
