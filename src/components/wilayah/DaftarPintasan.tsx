import type { LucideIcon } from 'lucide-react-native';
import Check from 'lucide-react-native/icons/check';
import Locate from 'lucide-react-native/icons/locate';
import { useEffect, type ReactElement, type ReactNode } from 'react';
import {
  ActivityIndicator,
  ScrollView,
  StyleSheet,
  View,
  type NativeScrollEvent,
  type NativeSyntheticEvent,
} from 'react-native';
import { create } from 'zustand';

import { saranLokasiAkurat } from '@/shared/lokasi/perkiraan';
import { buatGaya } from '@/shared/ui/gaya';
import { warnaNada, type Nada } from '@/shared/ui/nada';
import { Sentuh } from '@/shared/ui/Sentuh';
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

const AKURASI_WAJAR_METER = 50;

interface PeringatanAkurasiProps {
  /** How exactly the phone knew the point, in metres; null for one that it didn't measure. */
  akurasiMeter: number | null;
  /** How far the nearest place is. */
  jarakMeter: number;
  /** What the places are, such as "segmen". */
  objek: string;
}

/** Says that another place may be the nearest, where the phone knows its own only roughly. */
export function PeringatanAkurasi({ akurasiMeter, jarakMeter, objek }: PeringatanAkurasiProps) {
  if (akurasiMeter === null || akurasiMeter <= Math.max(AKURASI_WAJAR_METER, jarakMeter)) return null;
  return (
    <Text warna="pendingTeks" style={PERINGATAN}>
      Akurasi GPS ±{Math.round(akurasiMeter)} m — periksa lagi {objek}nya.{saranLokasiAkurat()}
    </Text>
  );
}

const PERINGATAN = { fontSize: 12, lineHeight: 16, fontWeight: '600' } as const;

/** How much of the list lies above the first row that has moved, from 0 to 1. Its rows are equally high, or nearly so. */
function bagianTetap(tempat: string, tenang: string): number {
  const [kini, semula] = [tempat.split('\n'), tenang.split('\n')];
  const berubah = kini.findIndex((satu, i) => satu !== semula[i]);
  // Before the rows stands how often the lists were moved, and after them an empty line.
  return berubah > 1 ? (berubah - 1) / (kini.length - 2) : 0;
}

interface DaftarPintasanProps {
  /** Keeps a long list as low as three rows. */
  bergulir?: boolean;
  /** Is called while the end of such a list is near, for one that draws its rows little by little. */
  onDekatAkhir?: () => void;
  children: readonly ReactElement[];
}

/**
 * Its rows take no taps until they have lain still. Those above the first that has moved go on taking them: while somebody walks, the far
 * ones change places all the time. More rows at the end move none.
 */
export function DaftarPintasan({ bergulir = false, onDekatAkhir, children }: DaftarPintasanProps) {
  const gaya = gayaPintasan(useWarna());
  const geseran = useGeseran(({ kali }) => kali);
  const tempat = [geseran, ...children.map(({ key }) => key), ''].join('\n');
  const tenang = useDebouncedValue(tempat, DIAM_MS, '-');
  const selubung = !tempat.startsWith(tenang) && (
    // Android would leave out a view that shows nothing.
    <View collapsable={false} style={[StyleSheet.absoluteFill, { top: `${100 * bagianTetap(tempat, tenang)}%` }]} />
  );
  if (!bergulir) {
    return (
      <View role="radiogroup" style={gaya.daftar}>
        {children}
        {selubung}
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
      {selubung}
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

/** One place to pick: its name, and under it where it belongs. */
export function BarisTempat(props: BarisTempatProps & { nama: string; jalur: string }) {
  const { nama, jalur, urutan, dipilih, onPress, label, jarak, jauh = false, nada = 'aksen', noktah = false } = props;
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
    </Sentuh>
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
    pemisah: { borderTopWidth: 1, borderTopColor: palet.garisHalus },
    noktah: { width: 8, height: 8, borderRadius: radius.pill, backgroundColor: palet.slate[400] },
    teks: { flex: 1 },
    judul: { flexGrow: 1 },
    segmen: { fontWeight: '600' },
    jarak: { fontVariant: ['tabular-nums'] },
    jauh: { color: palet.kuning[700] },
  }),
);
