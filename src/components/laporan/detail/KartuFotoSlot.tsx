import { StyleSheet } from 'react-native';

import { DeretFoto } from '@/components/detail/DeretFoto';
import { KartuDetail } from '@/components/detail/KartuDetail';
import { useBukaFoto } from '@/components/detail/LayarDetail';
import { CachedImage } from '@/components/foto/CachedImage';
import { FotoQueueBadge } from '@/components/sync/FotoQueueBadge';
import { usePendingFotoMap } from '@/shared/foto-queue/hooks';
import type { LaporanType } from '@/shared/foto-queue/jenis';
import type { FotoSlot } from '@/shared/laporan/foto-slot';
import { BarisItem } from '@/shared/ui/BarisItem';
import { radius } from '@/shared/ui/token';
import { toProperCase } from '@/shared/util/teks';

import { teksHitungan } from './KartuRincian';
import { useTeksTanpaFoto, useTungguFoto } from './use-tunggu-foto';

type Panel = 'sebelum' | 'sesudah' | 'batang';

interface Props<G extends Panel> {
  laporanType: LaporanType;
  laporanId: string;
  foto: FotoSlot<G | 'collage'>;
  /** The groups that stand side by side. The module's form demands a photo of each. */
  panel: readonly G[];
}

/** The photo card of a report on trees. The collage only repeats the photos, so it gets a small row under them. */
export function KartuFotoSlot<G extends Panel>({ laporanType, laporanId, foto, panel }: Props<G>) {
  const bukaFoto = useBukaFoto();
  const kosong = useTeksTanpaFoto();
  const { galeri, ubin } = foto.susunGaleri(usePendingFotoMap(laporanType, laporanId));
  const deret = panel.map((grup) => ({
    label: toProperCase(grup),
    uri: ubin[grup].uri,
    kosong,
    onOpen: () => bukaFoto(galeri, ubin[grup].ke),
  }));
  useTungguFoto(deret.some(({ uri }) => !uri));
  const kolase = ubin.collage;
  return (
    <KartuDetail
      judul="Foto"
      keterangan={teksHitungan(galeri.length, 'foto')}
      kanan={<FotoQueueBadge laporanId={laporanId} />}
    >
      <DeretFoto foto={deret} />
      {kolase.uri && (
        <BarisItem
          judul="Collage"
          keterangan={deret.map(({ label }) => label).join(' · ')}
          awal={<CachedImage uri={kolase.uri} style={gaya.kolase} />}
          onPress={() => bukaFoto(galeri, kolase.ke)}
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
