import Images from 'lucide-react-native/icons/images';
import { useState } from 'react';
import { ScrollView, StyleSheet, View, type NativeScrollEvent, type NativeSyntheticEvent } from 'react-native';

import { useBukaFoto } from '@/components/detail/LayarDetail';
import { LATAR_LABEL_FOTO } from '@/components/detail/warna';
import { CachedImage } from '@/components/foto/CachedImage';
import { buatGaya } from '@/shared/ui/gaya';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { fontSize, radius, spacing } from '@/shared/ui/token';
import { PUTIH } from '@/shared/ui/warna';

export interface FotoGaleriWo {
  /** The address of the photo in the strip, and of the whole one. */
  kecil: string;
  besar: string;
  label: string;
  /** Stands on the photo. */
  tag?: string;
}

interface GaleriFotoWoProps {
  judul: string;
  foto: readonly FotoGaleriWo[];
  /** A second line under each photo in the lightbox. */
  meta?: string;
}

const TINGGI_PER_LEBAR = 0.75;

/** Photos to swipe through, one at a time. It stands on a detail screen, whose lightbox it opens. */
export function GaleriFotoWo({ judul, foto, meta }: GaleriFotoWoProps) {
  const palet = useWarna();
  const gaya = gayaGaleri(palet);
  const bukaFoto = useBukaFoto();
  const [lebar, setLebar] = useState(0);
  const [halaman, setHalaman] = useState(0);
  const { length } = foto;
  if (length === 0) return null;
  const images = foto.map(({ besar, label }) => ({ url: besar, label, meta }));

  // A browser never says that a scroll has come to rest, so the page follows the offset.
  function ikuti({ nativeEvent: { contentOffset } }: NativeSyntheticEvent<NativeScrollEvent>): void {
    if (lebar > 0) setHalaman(Math.min(Math.max(Math.round(contentOffset.x / lebar), 0), length - 1));
  }

  return (
    <View style={gaya.galeri}>
      <View style={gaya.kepala}>
        <Images size={16} color={palet.redup} />
        <Text variant="label" style={gaya.judul}>
          {judul}
        </Text>
        <Text variant="keterangan">{`${length} foto`}</Text>
      </View>
      <View
        style={[gaya.bingkai, lebar === 0 && gaya.belumTerukur]}
        onLayout={({ nativeEvent }) => setLebar(Math.round(nativeEvent.layout.width))}
      >
        {lebar > 0 && (
          <ScrollView
            horizontal
            pagingEnabled
            showsHorizontalScrollIndicator={false}
            scrollEventThrottle={64}
            onScroll={ikuti}
            onMomentumScrollEnd={ikuti}
          >
            {foto.map(({ kecil, besar, label, tag }, ke) => (
              <Sentuh
                key={besar}
                aria-label={`${label}, ketuk untuk memperbesar`}
                onPress={() => bukaFoto(images, ke)}
                style={{ width: lebar, height: Math.round(lebar * TINGGI_PER_LEBAR) }}
              >
                <CachedImage uri={kecil} style={StyleSheet.absoluteFill} />
                {tag && <Text style={[gaya.lencana, gaya.tag]}>{tag}</Text>}
                {length > 1 && <Text style={[gaya.lencana, gaya.nomor]}>{`${ke + 1}/${length}`}</Text>}
              </Sentuh>
            ))}
          </ScrollView>
        )}
      </View>
      {length > 1 && (
        <View style={gaya.titik}>
          {foto.map(({ besar }, ke) => (
            <View key={besar} style={[gaya.satuTitik, ke === halaman && gaya.titikKini]} />
          ))}
        </View>
      )}
    </View>
  );
}

const gayaGaleri = buatGaya((palet) =>
  StyleSheet.create({
    galeri: { gap: spacing.md },
    kepala: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
    judul: { flex: 1, fontWeight: '700' },
    bingkai: { overflow: 'hidden', borderRadius: radius.lg, backgroundColor: palet.abu[200] },
    belumTerukur: { aspectRatio: 4 / 3 },
    lencana: {
      position: 'absolute',
      top: 10,
      overflow: 'hidden',
      paddingHorizontal: spacing.md,
      paddingVertical: 2,
      borderRadius: radius.pill,
      fontSize: fontSize.tiny,
      fontWeight: '700',
      color: PUTIH,
      backgroundColor: LATAR_LABEL_FOTO,
    },
    tag: { left: 10 },
    nomor: { right: 10, fontVariant: ['tabular-nums'] },
    titik: { flexDirection: 'row', justifyContent: 'center', gap: 5 },
    satuTitik: { width: 6, height: 6, borderRadius: 3, backgroundColor: palet.slate[300] },
    titikKini: { width: 18, backgroundColor: palet.aksenIsi },
  }),
);
