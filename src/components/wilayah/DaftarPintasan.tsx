import type { LucideIcon } from 'lucide-react-native';
import Check from 'lucide-react-native/icons/check';
import Locate from 'lucide-react-native/icons/locate';
import { useEffect, type ReactNode } from 'react';
import {
  ActivityIndicator,
  ScrollView,
  StyleSheet,
  View,
  type NativeScrollEvent,
  type NativeSyntheticEvent,
} from 'react-native';
import { create } from 'zustand';

import { buatGaya } from '@/shared/ui/gaya';
import { warnaNada, type Nada } from '@/shared/ui/nada';
import { Sentuh, type SentuhProps } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { DIAM_MS, radius, spacing } from '@/shared/ui/token';
import { useDebouncedValue } from '@/shared/util/use-debounced-value';
import { jalurSegmen, type SegmenWilayah } from '@/shared/wilayah/segmen';

/** How often the lists on the screen have been moved by one another. */
const useGeseran = create(() => ({ kali: 0 }));
const geser = () => useGeseran.setState(({ kali }) => ({ kali: kali + 1 }));

interface BagianPintasanProps {
  Ikon: LucideIcon;
  judul: string;
  /** Stands beside the title. */
  samping?: ReactNode;
  children: ReactNode;
}

/** A list of places to pick from, under its heading. */
export function BagianPintasan({ Ikon, judul, samping, children }: BagianPintasanProps) {
  const palet = useWarna();
  const gaya = gayaPintasan(palet);
  useEffect(() => geser, []);
  return (
    <View onLayout={geser} style={gaya.bagian}>
      <View style={gaya.kepala}>
        <Ikon size={16} color={palet.sekunder} />
        <Text variant="label" warna="sekunder" style={gaya.judul}>
          {judul}
        </Text>
        {samping}
      </View>
      {children}
    </View>
  );
}

/** Stands in for the places around the phone until it knows where it is. */
export function TerdekatDicari() {
  return (
    <BagianPintasan
      Ikon={Locate}
      judul="Terdekat"
      samping={<ActivityIndicator size="small" color={useWarna().aksen} />}
    >
      <Text variant="keterangan" warna="sekunderLembut">
        Mencari lokasi perangkat…
      </Text>
    </BagianPintasan>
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
  /** Its place in the list, from 0. */
  urutan: number;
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

/** Takes no tap until it has lain still. What it shows isn't drawn anew for that: a list may have hundreds of rows. */
function SentuhDiam({ urutan, ...sentuh }: SentuhProps & { urutan: number }) {
  const tempat = `${urutan} ${useGeseran((geseran) => geseran.kali)}`;
  const diam = useDebouncedValue(tempat, DIAM_MS, '') === tempat;
  return <Sentuh {...sentuh} disabled={!diam} />;
}

/** One place to pick: its name, and under it where it belongs. */
export function BarisTempat(props: BarisTempatProps & { nama: string; jalur: string }) {
  const { nama, jalur, urutan, dipilih, onPress, label, jarak, jauh = false, nada = 'aksen', noktah = false } = props;
  const palet = useWarna();
  const gaya = gayaPintasan(palet);
  const warna = warnaNada(palet)[nada];
  const terpilih = dipilih && { color: warna.teks };
  return (
    <SentuhDiam
      urutan={urutan}
      role="radio"
      aria-checked={dipilih}
      aria-label={label}
      gayaMati={gaya.utuh}
      onPress={onPress}
      style={[gaya.baris, urutan > 0 && gaya.pemisah, dipilih && { backgroundColor: warna.tint }]}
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
    </SentuhDiam>
  );
}

const gayaPintasan = buatGaya((palet) =>
  StyleSheet.create({
    bagian: { gap: spacing.xs },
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
    utuh: { opacity: 1 },
    pemisah: { borderTopWidth: 1, borderTopColor: palet.garisHalus },
    noktah: { width: 8, height: 8, borderRadius: radius.pill, backgroundColor: palet.slate[400] },
    teks: { flex: 1 },
    judul: { flexGrow: 1 },
    segmen: { fontWeight: '600' },
    jarak: { fontVariant: ['tabular-nums'] },
    jauh: { color: palet.kuning[700] },
  }),
);
