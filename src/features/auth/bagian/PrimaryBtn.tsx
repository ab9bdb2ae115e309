import type { ReactNode } from 'react';
import { ActivityIndicator, Pressable, StyleSheet } from 'react-native';

import { PALET_TERANG as warna } from '@/shared/ui/palet';
import { Text } from '@/shared/ui/Text';

interface PrimaryBtnProps {
  label: string;
  icon?: ReactNode;
  onPress: () => void;
  disabled?: boolean;
  loading?: boolean;
}

export function PrimaryBtn({ label, icon, onPress, disabled = false, loading = false }: PrimaryBtnProps) {
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityState={{ disabled: disabled || loading, busy: loading }}
      disabled={disabled || loading}
      onPress={onPress}
      style={({ pressed }) => [gaya.tombol, disabled && gaya.mati, pressed && gaya.ditekan]}
    >
      {loading ? <ActivityIndicator size="small" color={warna.teksDiAksen} /> : icon}
      <Text style={gaya.label}>{label}</Text>
    </Pressable>
  );
}

const gaya = StyleSheet.create({
  tombol: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
    width: '100%',
    height: 52,
    borderRadius: 14,
    backgroundColor: warna.aksen,
  },
  mati: { backgroundColor: warna.biru[300] },
  ditekan: { opacity: 0.85 },
  label: { fontSize: 15, fontWeight: '700', color: warna.teksDiAksen },
});
