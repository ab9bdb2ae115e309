import type { LucideIcon } from 'lucide-react-native';
import Check from 'lucide-react-native/icons/check';
import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, View, type NativeScrollEvent, type NativeSyntheticEvent } from 'react-native';

import { buatGaya } from '@/shared/ui/gaya';
import { warnaNada, type Nada } from '@/shared/ui/nada';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';
import { jalurSegmen, type SegmenWilayah } from '@/shared/wilayah/segmen';

interface KepalaPintasanProps {
  Ikon: LucideIcon;
  judul: string;
  children: ReactNode;
}

/** The heading of a list of areas to pick from. */
export function KepalaPintasan({ Ikon, judul, children }: KepalaPintasanProps) {
  const palet = useWarna();
  const gaya = gayaPintasan(palet);
  return (
    <View style={gaya.kepala}>
      <Ikon size={16} color={palet.sekunder} />
      <Text variant="label" warna="sekunder" style={gaya.judul}>
        {judul}
      </Text>
      {children}
    </View>
  );
}

interface DaftarPintasanProps {
  /** Keeps a long list as low as three rows. */
  bergulir?: boolean;
  /** Is called while the end of such a list is near, for one that draws its rows little by little. */
  onDekatAkhir?: () => void;
  children: ReactNode;
}

export function DaftarPintasan({ bergulir = false, onDekatAkhir, children }: DaftarPintasanProps) {
  const gaya = gayaPintasan(useWarna());
  if (!bergulir) {
    return (
      <View role="radiogroup" style={gaya.daftar}>
        {children}
      </View>
    );
  }
  const saatGulir = ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
    const { contentOffset, layoutMeasurement, contentSize } = nativeEvent;
    if (contentOffset.y + 2 * layoutMeasurement.height > contentSize.height) onDekatAkhir?.();
  };
  return (
    <ScrollView
      role="radiogroup"
      nestedScrollEnabled
      onScroll={onDekatAkhir && saatGulir}
      scrollEventThrottle={100}
      persistentScrollbar
      keyboardShouldPersistTaps="handled"
      style={[gaya.daftar, gaya.bergulir]}
    >
      {children}
    </ScrollView>
  );
}

interface BarisTempatProps {
  pertama: boolean;
  dipilih: boolean;
  onPress: () => void;
  label?: string;
  jarak?: string;
  /** The distance is too great to be right. */
  jauh?: boolean;
  /** The colour of the chosen row. */
  nada?: Nada;
  /** Begins each row with a dot, as the map shows the places. */
  noktah?: boolean;
}

export function BarisPintasan({ wilayah, ...baris }: BarisTempatProps & { wilayah: SegmenWilayah }) {
  return <BarisTempat nama={wilayah.segmen || '—'} jalur={jalurSegmen(wilayah)} {...baris} />;
}

/** One place to pick: its name, and under it where it belongs. */
export function BarisTempat(props: BarisTempatProps & { nama: string; jalur: string }) {
  const { nama, jalur, pertama, dipilih, onPress, label, jarak, jauh = false, nada = 'aksen', noktah = false } = props;
  const palet = useWarna();
  const gaya = gayaPintasan(palet);
  const warna = warnaNada(palet)[nada];
  const terpilih = dipilih && { color: warna.teks };
  return (
    <Sentuh
      role="radio"
      aria-checked={dipilih}
      aria-label={label}
      onPress={onPress}
      style={[gaya.baris, !pertama && gaya.pemisah, dipilih && { backgroundColor: warna.tint }]}
    >
      {noktah && <View style={[gaya.noktah, dipilih && { backgroundColor: warna.teks }]} />}
      <View style={gaya.teks}>
        <Text numberOfLines={1} variant="isi" style={[gaya.segmen, terpilih]}>
          {nama}
        </Text>
        {jalur !== '' && (
          <Text numberOfLines={1} variant="keterangan" warna="sekunderLembut" style={terpilih}>
            {jalur}
          </Text>
        )}
      </View>
      {jarak !== undefined && (
        <Text variant="label" style={[gaya.jarak, jauh && gaya.jauh, terpilih]}>
          {jarak}
        </Text>
      )}
      {dipilih && <Check size={18} color={warna.teks} />}
    </Sentuh>
  );
}

const gayaPintasan = buatGaya((palet) =>
  StyleSheet.create({
    kepala: { minHeight: 32, flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
    daftar: {
      borderWidth: 1,
      borderRadius: radius.lg,
      borderColor: palet.garis,
      backgroundColor: palet.permukaan,
      overflow: 'hidden',
    },
    bergulir: { maxHeight: 144 },
    baris: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: spacing.md,
      paddingHorizontal: spacing.lg,
      paddingVertical: 5,
    },
    pemisah: { borderTopWidth: 1, borderTopColor: palet.garisHalus },
    noktah: { width: 8, height: 8, borderRadius: radius.pill, backgroundColor: palet.slate[400] },
    teks: { flex: 1 },
    judul: { flexGrow: 1 },
    segmen: { fontWeight: '600' },
    jarak: { fontVariant: ['tabular-nums'] },
    jauh: { color: palet.kuning[700] },
  }),
);
