import X from 'lucide-react-native/icons/x';
import type { ReactNode } from 'react';
import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';

import { Text } from '../Text';
import { spacing } from '../token';
import { Tombol, TombolIkon } from '../Tombol';

interface KepalaLembarProps {
  judul: string;
  keterangan?: string;
  /** Stands before the title, such as an icon. */
  awal?: ReactNode;
  /** Stands at the right end, such as "Reset". */
  ujung?: ReactNode;
  /** Puts a close button at the right end. */
  onTutup?: () => void;
  labelTutup?: string;
  style?: StyleProp<ViewStyle>;
}

/** The top of a sheet that shows or offers something: its title, with a subtitle under it. */
export function KepalaLembar(props: KepalaLembarProps) {
  const { judul, keterangan, awal, ujung, onTutup, labelTutup = 'Tutup', style } = props;
  return (
    <View style={[gaya.kepala, onTutup && gaya.bertutup, style]}>
      {awal}
      <View style={gaya.teks}>
        <Text variant="judul" role="heading">
          {judul}
        </Text>
        {keterangan ? <Text variant="keterangan">{keterangan}</Text> : null}
      </View>
      {ujung}
      {onTutup && <TombolIkon label={labelTutup} Icon={X} onPress={onTutup} />}
    </View>
  );
}

interface KepalaIsianProps {
  judul: string;
  /** The button that saves or sends the input. */
  aksi?: { label: string; siap: boolean; onPress: () => unknown };
  /** Nothing closes the sheet now. */
  sibuk?: boolean;
  onBatal: () => void;
}

/** The top of a sheet that asks for something: "Batal", its title, and the button that goes on. */
export function KepalaIsian({ judul, aksi, sibuk = false, onBatal }: KepalaIsianProps) {
  return (
    <View style={gaya.isian}>
      <View style={gaya.kiri}>
        <Tombol label="Batal" rupa="polos" nada="netral" disabled={sibuk} onPress={onBatal} />
      </View>
      <Text variant="subjudul" role="heading" numberOfLines={1} style={gaya.judul}>
        {judul}
      </Text>
      <View style={gaya.kanan}>
        {aksi && <Tombol label={aksi.label} rupa="polos" disabled={!aksi.siap} onPress={aksi.onPress} />}
      </View>
    </View>
  );
}

const gaya = StyleSheet.create({
  kepala: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.lg,
    paddingHorizontal: spacing.xl,
    paddingBottom: spacing.lg,
  },
  bertutup: { paddingRight: spacing.xs },
  teks: { flex: 1, gap: 2 },
  isian: { flexDirection: 'row', alignItems: 'center', paddingHorizontal: spacing.xs },
  // Both sides are equally wide, so that the title stands in the middle.
  kiri: { flex: 1, minWidth: 84, alignItems: 'flex-start' },
  kanan: { flex: 1, minWidth: 84, alignItems: 'flex-end' },
  judul: { flexShrink: 1, fontSize: 16 },
});
