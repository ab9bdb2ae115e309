import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, {
  cancelAnimation,
  Easing,
  useAnimatedStyle,
  useSharedValue,
  withDelay,
  withRepeat,
  withSequence,
  withTiming,
} from 'react-native-reanimated';

import { usePembesaranMuat } from '@/components/daftar/ukuran';
import { useLayarFokusAman } from '@/shared/network/polling';
import { useGerakDikurangi } from '@/shared/ui/gerak';
import { Hitungan } from '@/shared/ui/Hitungan';
import type { Ikon } from '@/shared/ui/ikon';
import { warnaTransparan } from '@/shared/ui/kontras';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { fontSize } from '@/shared/ui/token';

/** One count in red, or several in colours of their own. */
export type LencanaNav = number | readonly { color: string; count: number }[];

interface NavButtonProps {
  label: string;
  Icon: Ikon;
  active: boolean;
  badge?: LencanaNav;
  /** Draws attention, unless it is the active item. */
  sorot?: boolean;
  onPress: () => void;
}

export function NavButton({ label, Icon, active, badge, sorot = false, onPress }: NavButtonProps) {
  const palet = useWarna();
  const disorot = sorot && !active;
  const menonjol = active || disorot;
  const color = active ? palet.aksen : disorot ? palet.sorot : palet.sekunderLembut;
  return (
    <Sentuh aria-label={label} aria-selected={active} onPress={onPress} style={gaya.tombol}>
      <View
        collapsable={false}
        style={[gaya.pil, menonjol && { backgroundColor: warnaTransparan(color, palet.gelap ? 0.18 : 0.12) }]}
      >
        {disorot && <DenyutSorot />}
        <Icon size={22} color={color} strokeWidth={menonjol ? 2.25 : 1.75} />
        {typeof badge === 'number' ? (
          <Hitungan jumlah={badge} tinggi={16} style={gaya.pojok} />
        ) : (
          badge && <DeretHitungan deret={badge} />
        )}
      </View>
      <Text
        numberOfLines={1}
        maxFontSizeMultiplier={usePembesaranMuat()}
        style={[gaya.label, { color, fontWeight: menonjol ? '600' : '500' }]}
      >
        {label}
      </Text>
    </Sentuh>
  );
}

function DeretHitungan({ deret }: { deret: Exclude<LencanaNav, number> }) {
  const tampil = deret.filter(({ count }) => count > 0).slice(0, 4);
  return (
    <View style={[gaya.deret, { gap: tampil.length > 3 ? 2 : 3 }]}>
      {tampil.map(({ color, count }, urutan) => (
        <Hitungan key={urutan} jumlah={count} warna={color} tinggi={14} style={gaya.dalamDeret} />
      ))}
    </View>
  );
}

function DenyutSorot() {
  const { sorotIsi } = useWarna();
  // Also under another screen: a pulse that nobody sees costs the battery all the same.
  const terlihat = useLayarFokusAman();
  const diam = useGerakDikurangi() || !terlihat;
  const denyut = useSharedValue(0);
  useEffect(() => {
    if (diam) return;
    const kembang = withTiming(1, { duration: 1400, easing: Easing.out(Easing.quad) });
    denyut.set(withRepeat(withSequence(kembang, withDelay(600, withTiming(0, { duration: 0 }))), -1));
    return () => cancelAnimation(denyut);
  }, [diam, denyut]);
  const gerak = useAnimatedStyle(() => ({
    opacity: diam ? 0 : (1 - denyut.get()) * 0.35,
    transform: [{ scale: 1 + 0.5 * denyut.get() }],
  }));
  return <Animated.View style={[gaya.denyut, { backgroundColor: sorotIsi }, gerak]} />;
}

const gaya = StyleSheet.create({
  tombol: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 2 },
  pil: { paddingHorizontal: 14, paddingVertical: 4, borderRadius: 14 },
  label: { fontSize: fontSize.rubric, lineHeight: 14 },
  pojok: { position: 'absolute', top: -2, right: -2 },
  deret: {
    position: 'absolute',
    top: -14,
    left: -20,
    right: -20,
    flexDirection: 'row',
    justifyContent: 'center',
    pointerEvents: 'none',
  },
  dalamDeret: { minWidth: 18, borderWidth: 1.25 },
  denyut: { ...StyleSheet.absoluteFill, borderRadius: 14, pointerEvents: 'none' },
});
