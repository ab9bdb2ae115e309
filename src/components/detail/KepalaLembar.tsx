import { ActivityIndicator, StyleSheet, View } from 'react-native';

import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';
import { Tombol } from '@/shared/ui/Tombol';

interface KepalaLembarProps {
  judul: string;
  /** The label of the button at the right. */
  label: string;
  siap: boolean;
  onBatal: () => void;
  onLanjut: () => void;
}

/** The top row of a sheet that asks for something: "Batal", its title, and the button that sends it. */
export function KepalaLembar({ judul, label, siap, onBatal, onLanjut }: KepalaLembarProps) {
  return (
    <View style={gaya.kepala}>
      <Tombol label="Batal" rupa="polos" nada="netral" onPress={onBatal} />
      <Text variant="subjudul" role="heading" numberOfLines={1} style={gaya.judul}>
        {judul}
      </Text>
      <Tombol label={label} rupa="polos" disabled={!siap} onPress={onLanjut} />
    </View>
  );
}

/** A spinner with a text, shown while the sheet's input is being sent. */
export function SedangDikirim({ teks }: { teks: string }) {
  return (
    <View style={gaya.sibuk}>
      <ActivityIndicator size="small" color={useWarna().aksen} />
      <Text variant="label" warna="aksen">
        {teks}
      </Text>
    </View>
  );
}

const gaya = StyleSheet.create({
  kepala: { flexDirection: 'row', alignItems: 'center' },
  judul: { flex: 1, textAlign: 'center' },
  sibuk: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
});
