import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { BottomSheet } from '@/shared/ui/sheet/BottomSheet';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';
import { Tombol } from '@/shared/ui/Tombol';

interface LembarAkunProps {
  visible: boolean;
  judul: string;
  /** A request is under way, and nothing closes the sheet until it has been answered. */
  sibuk: boolean;
  onClose: () => void;
  /** Stands at the right end of the header. */
  aksi?: ReactNode;
  children: ReactNode;
}

/** A sheet that changes something in the user's account. */
export function LembarAkun({ visible, judul, sibuk, onClose, aksi, children }: LembarAkunProps) {
  return (
    <BottomSheet visible={visible} onClose={() => sibuk || onClose()} keyboardAvoidance>
      <View style={gaya.kepala}>
        <View style={gaya.kiri}>
          <Tombol rupa="polos" nada="netral" label="Batal" disabled={sibuk} onPress={onClose} />
        </View>
        <Text variant="subjudul" role="heading" style={gaya.judul}>
          {judul}
        </Text>
        <View style={gaya.kanan}>{aksi}</View>
      </View>
      {children}
    </BottomSheet>
  );
}

const gaya = StyleSheet.create({
  kepala: { flexDirection: 'row', alignItems: 'center', paddingHorizontal: spacing.xs },
  kiri: { flex: 1, alignItems: 'flex-start' },
  kanan: { flex: 1, alignItems: 'flex-end' },
  judul: { fontSize: 16 },
});
