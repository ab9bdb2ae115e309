import ClipboardList from 'lucide-react-native/icons/clipboard-list';
import LayoutGrid from 'lucide-react-native/icons/layout-grid';
import User from 'lucide-react-native/icons/user';
import Zap from 'lucide-react-native/icons/zap';
import { memo, useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, { Easing, useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { KacaBilah, RADIUS_MENGAMBANG } from '@/shared/ui/kaca';

import { useSampaiHilang } from '../../use-sampai-hilang';
import { BAYANGAN_BILAH } from '../../warna';
import { JARAK_BARIS, ModernFAB } from './ModernFAB';
import { NavButton, type LencanaNav } from './NavButton';

const KIRI = [
  { key: 'modul', label: 'Modul', Icon: LayoutGrid },
  { key: 'work-order', label: 'Work Order', Icon: ClipboardList },
] as const;
const KANAN = [
  { key: 'gardu', label: 'Aset', Icon: Zap },
  { key: 'profile', label: 'Profil', Icon: User },
] as const;

type ItemNav = (typeof KIRI | typeof KANAN)[number];
export type KunciNav = ItemNav['key'];

const LAMA_SEMBUNYI_MS = 200;
const LEPAS_SETELAH_MS = 240;

/** The distance between the bottom of the screen and the bar. */
export const jarakBawahNav = (tepiBawah: number): number => Math.max(tepiBawah, 12);

/** The bar's height, including its raised centre button. */
export const TINGGI_NAV = 88;

export interface BottomNavProps {
  active?: KunciNav;
  onNavigate: (key: KunciNav) => void;
  onCreatePress: () => void;
  hidden?: boolean;
  badges?: Partial<Record<KunciNav, LencanaNav>>;
  sorot?: Partial<Record<KunciNav, boolean>>;
}

/** The bar at the foot of the first screen. When it is hidden, it slides away and is then unmounted. */
export const BottomNav = memo(function BottomNav({ hidden = false, ...props }: BottomNavProps) {
  return useSampaiHilang(!hidden, LEPAS_SETELAH_MS) ? <BottomNavInner {...props} hidden={hidden} /> : null;
});

function BottomNavInner({ active, onNavigate, onCreatePress, hidden, badges, sorot }: BottomNavProps) {
  const bottom = jarakBawahNav(useSafeAreaInsets().bottom);
  const hideAnim = useSharedValue(0);
  useEffect(() => {
    hideAnim.set(hidden ? withTiming(1, { duration: LAMA_SEMBUNYI_MS, easing: Easing.out(Easing.cubic) }) : 0);
  }, [hidden, hideAnim]);
  const sembunyi = useAnimatedStyle(() => ({
    opacity: 1 - hideAnim.get(),
    transform: [{ translateY: 80 * hideAnim.get() }],
  }));

  const tombol = ({ key, ...item }: ItemNav) => (
    <NavButton
      key={key}
      {...item}
      active={key === active}
      badge={badges?.[key]}
      sorot={sorot?.[key]}
      onPress={() => onNavigate(key)}
    />
  );
  return (
    <Animated.View style={[gaya.bilah, { bottom }, hidden && gaya.tembus, sembunyi]}>
      <KacaBilah radius={RADIUS_MENGAMBANG} />
      {KIRI.map(tombol)}
      <View style={gaya.tengah}>
        <ModernFAB onPress={onCreatePress} />
      </View>
      {KANAN.map(tombol)}
    </Animated.View>
  );
}

const gaya = StyleSheet.create({
  bilah: {
    position: 'absolute',
    left: 16,
    right: 16,
    flexDirection: 'row',
    paddingHorizontal: 6,
    paddingVertical: JARAK_BARIS,
    borderRadius: RADIUS_MENGAMBANG,
    boxShadow: BAYANGAN_BILAH,
  },
  tembus: { pointerEvents: 'none' },
  tengah: { flex: 1, alignItems: 'center' },
});
