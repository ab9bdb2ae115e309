import { useState } from 'react';
import { Animated, Easing, StyleSheet } from 'react-native';

import { usePembesaranMuat } from '@/components/daftar/ukuran';
import type { Ikon } from '@/shared/ui/ikon';
import { teksDiSolid } from '@/shared/ui/kontras';
import type { Palet } from '@/shared/ui/palet';
import { useWarna } from '@/shared/ui/tema';
import { spacing } from '@/shared/ui/token';
import { Tombol } from '@/shared/ui/Tombol';

import { TOMBOL_PERINGATAN_TERANG } from './warna';

/** "destructive" is filled; "danger" is its quiet form. */
export type VarianAksi = 'primary' | 'success' | 'warning' | 'danger' | 'destructive' | 'secondary';

export interface ActionBtnProps {
  label: string;
  Icon: Ikon;
  onPress: () => void;
  variant?: VarianAksi;
  /** Its share of the bar's width. */
  flex?: number;
  /** No other button shares its row, so its label grows with the phone's letters as any text does. */
  sendiri?: boolean;
  disabled?: boolean;
  /** A spinner stands in the icon's place, and it takes no taps. */
  loading?: boolean;
}

function warnaVarian(palet: Palet, variant: VarianAksi | undefined): { isi: string; depan: string; garis: string } {
  const solid = (isi: string) => ({ isi, depan: teksDiSolid(isi, palet.gelap), garis: isi });
  switch (variant) {
    case 'primary':
      return solid(palet.aksenIsi);
    case 'success':
      return solid(palet.hijau[600]);
    case 'warning':
      return solid(palet.gelap ? palet.pending : TOMBOL_PERINGATAN_TERANG);
    case 'danger':
      return { isi: palet.permukaan, depan: palet.bahaya, garis: palet.garis };
    case 'destructive':
      return solid(palet.bahayaIsi);
    case 'secondary':
      return { isi: palet.permukaan, depan: palet.aksen, garis: palet.garis };
    case undefined:
      return { isi: palet.permukaan, depan: palet.aksen, garis: palet.permukaan };
    default:
      return variant satisfies never;
  }
}

/** A button of the action bar. It shrinks a little while it is pressed. */
export function ActionBtn(props: ActionBtnProps) {
  const { variant, flex = 1, sendiri = false, disabled = false, loading = false, ...tombol } = props;
  const pembesaranMuat = usePembesaranMuat();
  const { isi, depan, garis } = warnaVarian(useWarna(), variant);
  const [skala] = useState(() => new Animated.Value(1));
  const menuju = (toValue: number) =>
    Animated.timing(skala, { toValue, duration: 120, easing: Easing.out(Easing.quad), useNativeDriver: false }).start();
  return (
    <Animated.View style={[{ flex, transform: [{ scale: skala }] }, disabled && gaya.mati]}>
      <Tombol
        {...tombol}
        warna={depan}
        pembesaran={sendiri ? undefined : pembesaranMuat}
        disabled={disabled}
        sibuk={loading}
        onPressIn={() => menuju(0.97)}
        onPressOut={() => menuju(1)}
        style={[gaya.tombol, { backgroundColor: isi, borderColor: garis }]}
        gayaLabel={gaya.label}
        gayaDitekan={gaya.ditekan}
        gayaMati={gaya.utuh}
      />
    </Animated.View>
  );
}

const gaya = StyleSheet.create({
  tombol: { minHeight: 44, gap: spacing.sm, paddingHorizontal: spacing.xs, borderWidth: 1, borderRadius: 10 },
  label: { fontSize: 13.5, fontWeight: '600' },
  ditekan: { opacity: 0.8 },
  mati: { opacity: 0.55 },
  utuh: { opacity: 1 },
});
