/*
 * Draws the camera's top bar: the close button, the zoom label, and switches for the level line
 * and the flash. It holds no settings itself. The current values come in as props, and a press
 * sends the opposite value out through `onAtur`; the switch turns over once the caller passes the
 * new value back in. An empty stretching view pushes the switches to the far edge.
 */
import Ruler from 'lucide-react-native/icons/ruler';
import X from 'lucide-react-native/icons/x';
import Zap from 'lucide-react-native/icons/zap';
import ZapOff from 'lucide-react-native/icons/zap-off';
import type { ComponentProps } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import type { Ikon } from '@/shared/ui/ikon';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';
import { TombolIkon } from '@/shared/ui/Tombol';

import type { Setelan } from '../setelan';
import { WARNA_KAMERA } from '../warna';

interface BilahAtasProps extends Pick<Setelan, 'flash' | 'level'> {
  /** Null while the view is at its widest. */
  labelZoom: string | null;
  /**
   * Gets just the setting that changes, so the caller has to merge it into the rest.
   */
  onAtur: (ubahan: Partial<Setelan>) => void;
  onClose: () => void;
}

/**
 * Filling the outline with its own colour makes the lit flash solid. It is declared outside the
 * component because a new function on each render would mount the icon afresh.
 */
const ZapTerisi = (props: ComponentProps<Ikon>) => <Zap {...props} fill={props.color} />;

export function BilahAtas({ labelZoom, flash, level, onAtur, onClose }: BilahAtasProps) {
  const { top } = useSafeAreaInsets();
  // A value other than 'on' counts as off, and the next press then sets 'on'.
  const kilat = flash === 'on';
  return (
    <View style={[gaya.bilah, { paddingTop: top + spacing.md }]}>
      <TombolIkon label="Tutup kamera" Icon={X} ukuranIkon={26} warna={WARNA_KAMERA.teks} onPress={onClose} />
      {labelZoom && <Text style={gaya.zoom}>{labelZoom}</Text>}
      <View style={gaya.sela} />
      <Saklar label="Toggle level indicator" Icon={Ruler} nyala={level} onPress={() => onAtur({ level: !level })} />
      <Saklar
        label="Lampu kilat"
        Icon={kilat ? ZapTerisi : ZapOff}
        nyala={kilat}
        onPress={() => onAtur({ flash: kilat ? 'off' : 'on' })}
      />
    </View>
  );
}

/**
 * Colour and `aria-checked` both follow `nyala`, so the look and the spoken state agree.
 */
function Saklar({ nyala, ...tombol }: { label: string; Icon: Ikon; nyala: boolean; onPress: () => void }) {
  const warna = nyala ? WARNA_KAMERA.aktif : WARNA_KAMERA.teks;
  return <TombolIkon role="switch" aria-checked={nyala} ukuranIkon={22} warna={warna} {...tombol} />;
}

const gaya = StyleSheet.create({
  bilah: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.xs,
    paddingHorizontal: spacing.md,
    paddingBottom: spacing.xs,
  },
  sela: { flex: 1 },
  zoom: {
    paddingHorizontal: spacing.lg,
    paddingVertical: spacing.xs,
    borderRadius: radius.full,
    fontSize: 13,
    fontWeight: '700',
    fontVariant: ['tabular-nums'],
    color: WARNA_KAMERA.aktif,
    backgroundColor: WARNA_KAMERA.tintAktif,
  },
});
