import { StyleSheet } from 'react-native';

import { DeretFoto } from '@/components/detail/DeretFoto';
import { KartuDetail } from '@/components/detail/KartuDetail';
import { useBukaFoto } from '@/components/detail/LayarDetail';
import { CachedImage } from '@/components/foto/CachedImage';
import { FotoQueueBadge } from '@/components/sync/FotoQueueBadge';
import { PHOTO_WIDTH } from '@/shared/foto/alamat';
import type { FotoSlot } from '@/shared/laporan/foto-slot';
import { BarisItem } from '@/shared/ui/BarisItem';
import { radius } from '@/shared/ui/token';
import { toProperCase } from '@/shared/util/teks';

import { teksHitungan } from './KartuRincian';

type Panel = 'sebelum' | 'sesudah' | 'batang';

interface Props<G extends Panel> {
  laporanId: string;
  foto: FotoSlot<G | 'collage'>;
  /** The groups that stand side by side. */
  panel: readonly G[];
}

/** The photo card of a report on trees. The collage only repeats the photos, so it gets a small row under them. */
export function KartuFotoSlot<G extends Panel>({ laporanId, foto: { alamat, galeri, awal }, panel }: Props<G>) {
  const bukaFoto = useBukaFoto();
  const kolase = alamat('collage', PHOTO_WIDTH.TILE);
  const ubin = panel.map((grup) => ({
    label: toProperCase(grup),
    uri: alamat(grup, PHOTO_WIDTH.TILE),
    onOpen: () => bukaFoto(galeri, awal[grup]),
  }));
  return (
    <KartuDetail
      judul="Foto"
      keterangan={teksHitungan(galeri.length, 'foto')}
      kanan={<FotoQueueBadge laporanId={laporanId} />}
    >
      <DeretFoto foto={ubin} />
      {kolase && (
        <BarisItem
          judul="Collage"
          keterangan={ubin.map(({ label }) => label).join(' · ')}
          awal={<CachedImage uri={kolase} style={gaya.kolase} />}
          onPress={() => bukaFoto(galeri, awal.collage)}
          style={gaya.baris}
        />
      )}
    </KartuDetail>
  );
}

const gaya = StyleSheet.create({
  baris: { minHeight: 48, paddingHorizontal: 0, paddingVertical: 0 },
  kolase: { width: 72, height: 48, overflow: 'hidden', borderRadius: radius.md },
});
