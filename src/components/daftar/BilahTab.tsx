import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';

import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing, TARGET_SENTUH } from '@/shared/ui/token';
import { fmtAngka } from '@/shared/util/angka';

import type { NamaTab } from './TabBar';
import { useLayarSempit } from './ukuran';

interface BilahTabProps<Kunci extends string> {
  semua: readonly (NamaTab & { key: Kunci })[];
  tab: Kunci;
  onChange: (key: Kunci) => void;
  style?: StyleProp<ViewStyle>;
}

/** Underlined tabs of equal width if there is room, for the parts of one record. A list's tabs are filled: `TabBar`. */
export function BilahTab<Kunci extends string>({ semua, tab, onChange, style }: BilahTabProps<Kunci>) {
  const { aksen, redup } = useWarna();
  const rapat = useLayarSempit() && semua.length > 3;
  return (
    <View role="tablist" style={[gaya.bilah, style]}>
      {semua.map(({ key, label, Icon, jumlah = 0 }) => {
        const aktif = key === tab;
        return (
          <Sentuh
            key={key}
            role="tab"
            aria-selected={aktif}
            onPress={() => onChange(key)}
            style={[gaya.tab, rapat ? gaya.selebarIsi : gaya.samaLebar, aktif && { borderBottomColor: aksen }]}
          >
            {Icon && <Icon size={16} color={aktif ? aksen : redup} />}
            <Text
              variant="label"
              warna={aktif ? 'aksen' : 'redup'}
              numberOfLines={1}
              adjustsFontSizeToFit
              minimumFontScale={0.85}
              style={[gaya.label, rapat && gaya.labelRapat, aktif && gaya.tebal]}
            >
              {label}
              {jumlah > 0 && <Text warna="bahaya" style={gaya.tebal}>{` ${fmtAngka(jumlah)}`}</Text>}
            </Text>
          </Sentuh>
        );
      })}
    </View>
  );
}

const gaya = StyleSheet.create({
  bilah: { flexDirection: 'row' },
  tab: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing.sm,
    minHeight: TARGET_SENTUH,
    borderBottomWidth: 2,
    borderBottomColor: 'transparent',
  },
  samaLebar: { flex: 1 },
  label: { flexShrink: 1 },
  selebarIsi: { flexGrow: 1, flexShrink: 1 },
  // Or the names of two neighbours would read as one.
  labelRapat: { fontSize: 12, letterSpacing: -0.2 },
  tebal: { fontWeight: '700' },
});
