import { LinearGradient } from 'expo-linear-gradient';
import { useEffect, useMemo, useRef, useState, type ReactNode, type RefObject } from 'react';
import { StyleSheet, useWindowDimensions, View, type LayoutChangeEvent, type ScrollView } from 'react-native';
import { GestureDetector } from 'react-native-gesture-handler';
import Animated, { useAnimatedScrollHandler, useAnimatedStyle, useSharedValue } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { useLayarSempit } from '@/components/daftar/ukuran';
import { useGrabberElement, useListTouch } from '@/platform/sheet';
import { buatGaya } from '@/shared/ui/gaya';
import { GlassBg, GlassEdge } from '@/shared/ui/kaca';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useGeserBersama } from '@/shared/ui/sheet/use-geser-bersama';
import { useWarna } from '@/shared/ui/tema';
import { spacing } from '@/shared/ui/token';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

import { useSorotFokus } from '../../sorot';
import { BAYANGAN_LEMBAR, warnaPermukaanFokus } from '../../warna';
import {
  AMBANG,
  BATAS_SAMPING,
  jarakBawahLembar,
  kejelasanAksesori,
  titikBerikutnya,
  ukurLembar,
  type TitikLembar,
} from './aturan';
import { KonteksLembarAntrean } from './konteks';
import { useGerakLembar } from './use-gerak-lembar';

export interface PermintaanLembar {
  posisi: TitikLembar;
  /** Raised with each new request. */
  n: number;
}

interface LembarAntreanProps {
  /** The highest place of the sheet's upper edge, from the top of the window. */
  atasMinimal: number;
  /** How far down the window something stands that the middle stop must not cover. */
  bebasAtas?: number;
  /** Shown at every stop. */
  kepala: ReactNode;
  /** Floats above the sheet and goes with it. */
  aksesori?: ReactNode;
  /** The list. */
  children?: ReactNode;
  /** Which list that is: another one begins at its top. */
  kunciDaftar?: string;
  /** Hears how much of the window the sheet covers, or will cover in a moment. */
  onTinggiTerlihat?: (tinggi: number) => void;
  permintaan?: PermintaanLembar | null;
  /**
   * What needs the sheet's room, by a number of its own. For each one the sheet goes to its lowest stop. When there is none
   * any more it comes back, unless the user has moved it himself.
   */
  mengalahUntuk?: number | null;
}

const BATAS_JARI = { down: AMBANG, sideways: BATAS_SAMPING };
const RADIUS_LEMBAR = 20;
const JARAK_AKSESORI = 10;
const TINGGI_PUDAR = 18;

/** The sheet over the map that holds the queue. It is always there, and stands at one of three heights. */
export function LembarAntrean(props: LembarAntreanProps) {
  const { atasMinimal, bebasAtas, kepala, aksesori, children, kunciDaftar, onTinggiTerlihat } = props;
  const { permintaan, mengalahUntuk = null } = props;
  const palet = useWarna();
  const gaya = gayaLembar(palet);
  const jarakBawah = jarakBawahLembar(useSafeAreaInsets().bottom);
  const { height: tinggiJendela } = useWindowDimensions();
  const adaDaftar = children !== undefined && children !== null;

  const [tinggiKepala, ukurKepala] = useTerukur(150, ({ height }) => height);
  const [tinggiPegangan, ukurPegangan] = useTerukur(22, ({ height }) => height);
  const [batasIntip, ukurIntip] = useTerukur<number | null>(null, ({ y, height }) => y + height);
  const [batasRingkas, laporBatasRingkas] = useTerukur<number | null>(null, ({ y, height }) => y + height);
  // The first row grows when it is tapped, which matters only as long as the head hasn't told where the lowest stop ends.
  const laporIntip = useFungsiStabil((event: LayoutChangeEvent) => {
    if (batasRingkas === null) ukurIntip(event);
  });
  const { tinggi, offset } = useMemo(() => {
    const terukur = { tinggiKepala, tinggiPegangan, batasRingkas, batasIntip };
    return ukurLembar({ tinggiJendela, atasMinimal, bebasAtas, jarakBawah, adaDaftar, ...terukur });
  }, [
    tinggiJendela,
    atasMinimal,
    bebasAtas,
    jarakBawah,
    adaDaftar,
    tinggiKepala,
    tinggiPegangan,
    batasRingkas,
    batasIntip,
  ]);

  const [gulir, setGulir] = useState<ScrollView | null>(null);
  const gulirY = useSharedValue(0);
  const saatBergulir = useAnimatedScrollHandler(({ contentOffset }) => gulirY.set(contentOffset.y));
  const keAwal = (animated: boolean) => gulir?.scrollTo({ y: 0, animated });

  const mulaiDariAtas = useFungsiStabil(() => keAwal(false));
  useEffect(() => mulaiDariAtas(), [kunciDaftar, mulaiDariAtas]);

  const laporTinggi = useFungsiStabil((titik: TitikLembar) => onTinggiTerlihat?.(tinggi - offset[titik]));
  const menuju = useRef<TitikLembar>('sedang');
  /** Where the sheet comes back to after it has given way. */
  const kembaliKe = useRef<TitikLembar | null>(null);
  const { titik, diam, y, pan, tarikanDaftar, pindah } = useGerakLembar({
    offset,
    tinggiKepala,
    gulirY,
    onMenuju: (tujuan) => {
      menuju.current = tujuan;
      if (tujuan !== 'ringkas') kembaliKe.current = null;
      laporTinggi(tujuan);
    },
    onTiba: (tujuan) => {
      // Whoever has only closed a popup goes on reading where he was.
      if (tujuan === 'ringkas' && !kembaliKe.current) keAwal(false);
    },
  });
  const daftar = useGeserBersama(pan, 'gulir-antrean');
  const terlihat = tinggi - offset[titik];
  useEffect(() => laporTinggi(titik), [laporTinggi, titik, terlihat]);

  const { posisi, n = 0 } = permintaan ?? {};
  const turuti = useFungsiStabil((tujuan: TitikLembar) => {
    if (tujuan === 'ringkas') keAwal(true);
    pindah(tujuan);
  });
  useEffect(() => {
    if (posisi && n > 0) turuti(posisi);
  }, [posisi, n, turuti]);

  const beriRuang = useFungsiStabil((untuk: number | null) => {
    if (untuk === null) {
      if (kembaliKe.current) pindah(kembaliKe.current);
    } else if (menuju.current !== 'ringkas') {
      kembaliKe.current = menuju.current;
      pindah('ringkas');
    }
  });
  useEffect(() => beriRuang(mengalahUntuk), [mengalahUntuk, beriRuang]);

  const sempit = useLayarSempit();
  const bisaGulir = titik !== 'ringkas';
  const isi = useRef<View>(null);
  const terlihatSampai = () => gulirY.get() + terlihat - tinggiKepala - jarakBawah - TINGGI_PUDAR;
  const disorot = useRef<{ kunci: string | null; baris: RefObject<View | null>; atas: number } | null>(null);
  const perlihatkan = useFungsiStabil((baris: RefObject<View | null>) => {
    if (!bisaGulir || !isi.current) return;
    baris.current?.measureLayout(isi.current, (_kiri, atas, _lebar, tinggiBagian) => {
      disorot.current = { kunci: useSorotFokus.getState().kunci, baris, atas };
      const tersembunyi = atas + tinggiBagian - terlihatSampai();
      if (tersembunyi > 0) gulir?.scrollTo({ y: gulirY.get() + tersembunyi });
    });
  });
  const tahan = useFungsiStabil(() => {
    const lama = disorot.current;
    if (!isi.current || !lama || lama.kunci !== useSorotFokus.getState().kunci) return;
    lama.baris.current?.measureLayout(isi.current, (_kiri, atas) => {
      const semula = lama.atas;
      lama.atas = atas;
      // Whoever has scrolled on reads other rows.
      const diLayar = semula >= gulirY.get() && semula < terlihatSampai();
      if (bisaGulir && diLayar && atas !== semula) {
        gulir?.scrollTo({ y: gulirY.get() + atas - semula, animated: false });
      }
    });
  });
  useListTouch(bisaGulir ? gulir : null, tarikanDaftar, BATAS_JARI);

  const mengikuti = useAnimatedStyle(() => ({ transform: [{ translateY: y.get() }] }));
  const kejelasan = useAnimatedStyle(() => ({ opacity: kejelasanAksesori(y.get()) }));
  const letak = diam ? { transform: [{ translateY: offset[titik] }] } : mengikuti;
  // The accessories have faded away there, and would take the taps of the card above the sheet.
  const tertutup = diam && titik === 'penuh';
  const konteks = useMemo(
    () => ({ tarikan: pan, laporIntip, laporBatasRingkas, perlihatkan, tahan }),
    [pan, laporIntip, laporBatasRingkas, perlihatkan, tahan],
  );

  return (
    <KonteksLembarAntrean value={konteks}>
      {aksesori ? (
        <Animated.View
          pointerEvents="box-none"
          style={[gaya.letakAksesori, { bottom: tinggi + JARAK_AKSESORI }, letak, tertutup && gaya.tertutup]}
        >
          {/* A view of its own: with the opacity, the animation would write the place of the last drag back too. */}
          <Animated.View pointerEvents="box-none" style={[gaya.aksesori, kejelasan]}>
            {aksesori}
          </Animated.View>
        </Animated.View>
      ) : null}
      <GestureDetector gesture={pan}>
        <Animated.View style={[gaya.lembar, { height: tinggi }, letak]}>
          <GlassBg radius={RADIUS_LEMBAR} />
          <GlassEdge radius={RADIUS_LEMBAR} />
          <View onLayout={ukurKepala}>
            <Pegangan titik={titik} onLayout={ukurPegangan} onPress={() => pindah(titikBerikutnya(titik))} />
            <View style={gaya.kepala}>{kepala}</View>
          </View>
          {adaDaftar && (
            <GestureDetector gesture={daftar}>
              <Animated.ScrollView
                ref={setGulir}
                scrollEnabled={bisaGulir}
                showsVerticalScrollIndicator={bisaGulir}
                bounces={false}
                overScrollMode="never"
                keyboardShouldPersistTaps="handled"
                keyboardDismissMode="on-drag"
                automaticallyAdjustKeyboardInsets
                scrollEventThrottle={16}
                onScroll={saatBergulir}
                style={gaya.daftar}
                contentContainerStyle={{
                  paddingHorizontal: sempit ? spacing.md : spacing.xl,
                  paddingBottom: jarakBawah + 16 + (titik === 'penuh' ? 0 : offset.sedang),
                }}
              >
                <View ref={isi}>{children}</View>
              </Animated.ScrollView>
            </GestureDetector>
          )}
        </Animated.View>
      </GestureDetector>
      <LinearGradient
        colors={[warnaPermukaanFokus(palet).pudar, palet.permukaan, palet.permukaan]}
        locations={[0, TINGGI_PUDAR / (jarakBawah + TINGGI_PUDAR), 1]}
        style={[gaya.pudar, { height: jarakBawah + TINGGI_PUDAR }]}
      />
    </KonteksLembarAntrean>
  );
}

/** A measure of the layout, in whole pixels. What has no extent is ignored: it was only hidden. */
function useTerukur<Awal extends number | null>(
  awal: Awal,
  baca: (tataLetak: LayoutChangeEvent['nativeEvent']['layout']) => number,
) {
  const [nilai, setNilai] = useState<number | Awal>(awal);
  const saatTataLetak = useFungsiStabil(({ nativeEvent }: LayoutChangeEvent) => {
    const baru = Math.round(baca(nativeEvent.layout));
    if (baru > 0) setNilai(baru);
  });
  return [nilai, saatTataLetak] as const;
}

interface PeganganProps {
  titik: TitikLembar;
  onPress: () => void;
  onLayout: (event: LayoutChangeEvent) => void;
}

function Pegangan({ titik, onPress, onLayout }: PeganganProps) {
  const gaya = gayaLembar(useWarna());
  const area = useRef<View>(null);
  useGrabberElement(area);
  return (
    <View ref={area} onLayout={onLayout} style={gaya.areaPegangan}>
      <Sentuh
        aria-label={titik === 'penuh' ? 'Perkecil antrean' : 'Perbesar antrean'}
        accessibilityHint="Geser ke atas atau bawah untuk mengubah tinggi antrean"
        hitSlop={{ top: 6, bottom: 6, left: 40, right: 40 }}
        onPress={onPress}
        style={gaya.pegangan}
      >
        <View style={gaya.batang} />
      </Sentuh>
    </View>
  );
}

const gayaLembar = buatGaya((palet) =>
  StyleSheet.create({
    letakAksesori: { position: 'absolute', left: 12, right: 12 },
    aksesori: { flexDirection: 'row', alignItems: 'flex-end', gap: spacing.md },
    tertutup: { display: 'none' },
    lembar: {
      position: 'absolute',
      left: 0,
      right: 0,
      bottom: 0,
      borderTopLeftRadius: RADIUS_LEMBAR,
      borderTopRightRadius: RADIUS_LEMBAR,
      backgroundColor: palet.permukaan,
      boxShadow: BAYANGAN_LEMBAR,
    },
    areaPegangan: { alignItems: 'center' },
    pegangan: { height: 22, paddingTop: 8, paddingHorizontal: 40 },
    batang: { width: 36, height: 5, borderRadius: 2.5, backgroundColor: palet.slate[300] },
    kepala: { gap: spacing.md, paddingHorizontal: spacing.xl, paddingBottom: 10 },
    daftar: { flex: 1 },
    pudar: { position: 'absolute', left: 0, right: 0, bottom: 0, pointerEvents: 'none' },
  }),
);
