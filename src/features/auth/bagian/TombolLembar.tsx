/*
 * Draws a sheet button that is either plain or filled as the main one, and swaps its label for a
 * spinner while busy. Disabled and busy both block taps but stay distinct for screen readers, and
 * the name is given separately because the visible label disappears.
 */
import { ActivityIndicator, Pressable, StyleSheet } from 'react-native';

import { buatGaya } from '@/shared/ui/gaya';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';

interface TombolLembarProps {
  label: string;
  onPress: () => void;
  disabled?: boolean;
  /** Shows that its work is under way, and takes no further taps. */
  sibuk?: boolean;
  /**
   * Marks the filled button of the row; the others have only a frame.
   */
  utama?: boolean;
}

/** One of the buttons that share a row at the foot of a sheet. */
export function TombolLembar({ label, onPress, disabled = false, sibuk = false, utama = false }: TombolLembarProps) {
  const warna = useWarna();
  const gaya = gayaTombol(warna);
  // One value for both reasons not to react. A main button then turns grey, while a plain one
  // fades to 0.6; fading also marks a press on either kind.
  const mati = disabled || sibuk;
  return (
    <Pressable
      role="button"
      aria-label={label}
      aria-busy={sibuk}
      disabled={mati}
      onPress={onPress}
      style={({ pressed }) => [
        gaya.tombol,
        utama && (mati ? gaya.utamaMati : gaya.utama),
        (pressed || (mati && !utama)) && gaya.redup,
      ]}
    >
      {sibuk ? (
        <ActivityIndicator size="small" color={warna.teksDiAksen} />
      ) : (
        <Text style={[gaya.label, utama && gaya.labelUtama]}>{label}</Text>
      )}
    </Pressable>
  );
}

/**
 * With flex 1 the buttons of a row share its width equally, whatever the length of their labels,
 * and the minimum height holds when the spinner replaces the text.
 */
const gayaTombol = buatGaya((palet) =>
  StyleSheet.create({
    tombol: {
      flex: 1,
      minHeight: 48,
      alignItems: 'center',
      justifyContent: 'center',
      borderWidth: 1,
      borderRadius: 12,
      borderColor: palet.kontrol,
    },
    utama: { borderColor: palet.aksenIsi, backgroundColor: palet.aksenIsi },
    utamaMati: { borderColor: palet.abu[400], backgroundColor: palet.abu[400] },
    redup: { opacity: 0.6 },
    label: { fontSize: 15, fontWeight: '700', color: palet.sekunder },
    labelUtama: { color: palet.teksDiAksen },
  }),
);
