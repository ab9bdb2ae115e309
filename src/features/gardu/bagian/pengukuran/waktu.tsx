import Moon from 'lucide-react-native/icons/moon';
import Sun from 'lucide-react-native/icons/sun';
import { StyleSheet, View } from 'react-native';

import { useWarna } from '@/shared/ui/tema';
import { spacing } from '@/shared/ui/token';

import type { WaktuUkur } from '../../aturan/beban';
import { warnaWaktu } from '../../warna';
import { TeksBerwarna } from '../TeksBerwarna';

export const IKON_WAKTU = { Siang: Sun, Malam: Moon } as const;

/** The sun or the moon, and the time's name in its colour. */
export function TandaWaktu({ waktu, label = waktu }: { waktu: WaktuUkur; label?: string }) {
  const { color } = warnaWaktu(useWarna())[waktu];
  const Icon = IKON_WAKTU[waktu];
  return (
    <View style={gaya.tanda}>
      <Icon size={13} color={color} />
      <TeksBerwarna variant="keterangan" color={color} style={gaya.label}>
        {label}
      </TeksBerwarna>
    </View>
  );
}

const gaya = StyleSheet.create({
  tanda: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
  label: { fontWeight: '600' },
});
