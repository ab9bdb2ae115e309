import ArrowLeftRight from 'lucide-react-native/icons/arrow-left-right';
import ChevronDown from 'lucide-react-native/icons/chevron-down';
import ChevronUp from 'lucide-react-native/icons/chevron-up';
import Undo2 from 'lucide-react-native/icons/undo-2';
import { useEffect, useMemo } from 'react';
import { StyleSheet, View } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import Animated, { useAnimatedStyle, useSharedValue, withSpring } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { scheduleOnRN } from 'react-native-worklets';

import { usePembesaranMuat } from '@/components/daftar/ukuran';
import { useKeyboardHeight } from '@/platform/keyboard';
import { buatGaya } from '@/shared/ui/gaya';
import { hapticLight } from '@/shared/ui/haptics';
import { useLajuJari } from '@/shared/ui/laju-jari';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { fontSize, radius, spacing } from '@/shared/ui/token';
import { Tombol, TombolIkon } from '@/shared/ui/Tombol';
import { BAYANGAN_MENGAMBANG } from '@/shared/ui/warna';

import { nomorAwal, ukurBentang } from '../../editor/isian';
import { useEditor, type Editor } from '../../editor/keadaan';
import { snapTerdekat, TINGGI_KEPALA_PANEL, type Snap, type UkuranPanel } from '../../editor/panel';
import { balik, buang } from '../../editor/susunan';
import { formatPanjang } from '../../format';
import { IsiPanel } from './IsiPanel';

const PEGAS = { damping: 24, stiffness: 240, mass: 0.9 };

/** Lets the panel follow a finger on the animation thread. Only the position at which it comes to rest goes back. */
function useTarikPanel(editor: Editor, { geser }: UkuranPanel) {
  const tujuan = geser[useEditor(editor, ({ snap }) => snap)];
  const geserY = useSharedValue(tujuan);
  const mulaiGeser = useSharedValue(0);
  const lajuJari = useLajuJari();
  useEffect(() => geserY.set(withSpring(tujuan, PEGAS)), [geserY, tujuan]);

  const pan = useMemo(() => {
    const mendarat = (snap: Snap) => {
      if (snap !== editor.baca().snap) hapticLight();
      editor.ubah({ snap });
    };
    return Gesture.Pan()
      .activeOffsetY([-10, 10])
      .failOffsetX([-24, 24])
      .onStart(({ translationY }) => {
        mulaiGeser.set(geserY.get());
        lajuJari.mulai(translationY);
      })
      .onUpdate(({ translationY }) => {
        lajuJari.ikuti(translationY);
        geserY.set(Math.min(geser.minim, Math.max(0, mulaiGeser.get() + translationY)));
      })
      .onEnd(({ velocityY }) => {
        const snap = snapTerdekat(geserY.get(), lajuJari.saatLepas(velocityY), geser);
        geserY.set(withSpring(geser[snap], PEGAS));
        scheduleOnRN(mendarat, snap);
      });
  }, [editor, geser, geserY, mulaiGeser, lajuJari]);

  return { pan, tersembunyi: tujuan, gerak: useAnimatedStyle(() => ({ transform: [{ translateY: geserY.get() }] })) };
}

/** The panel over the lower part of the map. */
export function PanelEditor({ editor, panel }: { editor: Editor; panel: UkuranPanel }) {
  const gaya = gayaPanel(useWarna());
  const { bottom } = useSafeAreaInsets();
  const papanKetik = useKeyboardHeight();
  const { pan, gerak, tersembunyi } = useTarikPanel(editor, panel);
  return (
    <Animated.View style={[gaya.panel, { height: panel.tinggi }, gerak]}>
      <GestureDetector gesture={pan}>
        <View collapsable={false} style={gaya.kepala}>
          <View style={gaya.pegangan} />
          <KepalaPanel editor={editor} />
        </View>
      </GestureDetector>
      <View style={[gaya.penuh, { marginBottom: papanKetik }]}>
        <IsiPanel editor={editor} ruangBawah={bottom + spacing.xl + tersembunyi} />
      </View>
    </Animated.View>
  );
}

function KepalaPanel({ editor }: { editor: Editor }) {
  const gaya = gayaPanel(useWarna());
  const { jalur, minim, nomorPertama } = useEditor(editor, (keadaan) => ({
    jalur: keadaan.jalur,
    minim: keadaan.snap === 'minim',
    nomorPertama: nomorAwal(keadaan),
  }));
  const panjang = useMemo(
    () => ukurBentang(jalur).reduce<number>((jumlah, meter) => jumlah + (meter ?? 0), 0),
    [jalur],
  );
  const terakhir = jalur.at(-1);
  const alih = () => editor.ubah({ snap: minim ? 'sedang' : 'minim' });
  const kecil = {
    rupa: 'lembut',
    nada: 'netral',
    ukuran: 'kecil',
    style: gaya.kecil,
    gayaLabel: gaya.labelKecil,
    pembesaran: usePembesaranMuat(),
  } as const;

  return (
    <View style={gaya.baris}>
      <Sentuh aria-label={minim ? 'Buka daftar jalur' : 'Kecilkan panel'} onPress={alih} style={gaya.judul}>
        <Text variant="subjudul" numberOfLines={1}>{`${jalur.length - 1 + nomorPertama} tiang`}</Text>
        <Text variant="keterangan" numberOfLines={1}>{`≈ ${formatPanjang(panjang)}`}</Text>
      </Sentuh>
      {terakhir && (
        <Tombol
          {...kecil}
          label="Hapus terakhir"
          Icon={Undo2}
          onPress={() => editor.ubah((kini) => buang(kini, terakhir.tiangId))}
        />
      )}
      <Tombol
        {...kecil}
        label="Balik arah"
        Icon={ArrowLeftRight}
        disabled={jalur.length < 2}
        onPress={() => editor.ubah(balik)}
      />
      <TombolIkon
        Icon={minim ? ChevronUp : ChevronDown}
        label={minim ? 'Naikkan panel' : 'Turunkan panel'}
        sisi={32}
        onPress={alih}
      />
    </View>
  );
}

const gayaPanel = buatGaya((palet) =>
  StyleSheet.create({
    penuh: { flex: 1 },
    panel: {
      position: 'absolute',
      left: 0,
      right: 0,
      bottom: 0,
      borderTopLeftRadius: radius.xl,
      borderTopRightRadius: radius.xl,
      backgroundColor: palet.permukaan,
      boxShadow: BAYANGAN_MENGAMBANG,
    },
    kepala: { height: TINGGI_KEPALA_PANEL, borderBottomWidth: 1, borderBottomColor: palet.garisHalus },
    pegangan: {
      alignSelf: 'center',
      width: 36,
      height: 4,
      marginTop: spacing.sm,
      borderRadius: 2,
      backgroundColor: palet.kontrol,
    },
    baris: {
      flex: 1,
      flexDirection: 'row',
      alignItems: 'center',
      gap: spacing.sm,
      paddingLeft: spacing.lg,
      paddingRight: spacing.sm,
    },
    judul: { flex: 1, justifyContent: 'center' },
    kecil: { gap: spacing.xs, paddingHorizontal: spacing.md, borderRadius: radius.md },
    labelKecil: { fontSize: fontSize.xs },
  }),
);
