import ArrowUpDown from 'lucide-react-native/icons/arrow-up-down';
import RefreshCw from 'lucide-react-native/icons/refresh-cw';
import { memo, useEffect, useRef } from 'react';
import { StyleSheet, View, type ScrollView } from 'react-native';

import { cobaLagi } from '@/shared/ui/coba-lagi';
import { buatGaya } from '@/shared/ui/gaya';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';
import { TombolIkon } from '@/shared/ui/Tombol';

import { saringAktif, teksTanpaData } from '../../saring/aturan';
import { useSaringJaringanFokus } from '../../saring/toko';
import { BAYANGAN_TAB } from '../../warna';
import { GulirSamping } from '../lembar/GulirSamping';
import { useLaporBatasRingkas } from '../lembar/konteks';

export interface OpsiKepala {
  kunci: string;
  label: string;
  jumlah: number;
}

export interface TabKepala extends Omit<OpsiKepala, 'jumlah'> {
  /** Null while nobody knows it: 0 would say that there is nothing. */
  jumlah: number | null;
}

export interface KepalaDaftarProps {
  jumlah: number;
  satuan: string;
  memuat: boolean;
  onMuatUlang: () => void;
  opsi: readonly OpsiKepala[];
  pilihan: string;
  onPilih: (kunci: string) => void;
  labelUrut: string;
  onUrut: () => void;
  /** Stand in the title's place. */
  tab?: { opsi: readonly TabKepala[]; pilihan: string; onPilih: (kunci: string) => void };
  /** Hides the chips and the order. */
  tanpaChip?: boolean;
  /** How many items the network filter hides because it doesn't know where they are. */
  tanpaDataSaring?: number;
}

/** The head of the queue's sheet: what is listed, and how. */
export function KepalaDaftar({ memuat, onMuatUlang, tab, tanpaChip = false, ...isi }: KepalaDaftarProps) {
  const laporBatasRingkas = useLaporBatasRingkas();
  const belumDiketahui = tab?.opsi.find(({ kunci }) => kunci === tab.pilihan)?.jumlah === null;
  return (
    <View style={gaya.kolom}>
      <View onLayout={laporBatasRingkas} style={gaya.atas}>
        {tab ? <BilahTab {...tab} /> : <Judul {...isi} />}
        <TombolIkon
          Icon={RefreshCw}
          label="Muat ulang antrean"
          sibuk={memuat}
          onPress={() => cobaLagi(onMuatUlang)}
          sisi={32}
          ukuranIkon={16}
        />
      </View>
      <CatatanSaring jumlah={isi.tanpaDataSaring ?? 0} />
      {!tanpaChip && <BarisChip {...isi} belumDiketahui={belumDiketahui} />}
    </View>
  );
}

function CatatanSaring({ jumlah }: { jumlah: number }) {
  const nilai = useSaringJaringanFokus((toko) => toko.nilai);
  if (jumlah === 0 || !saringAktif(nilai)) return null;
  return <Text variant="keterangan">{teksTanpaData(nilai, jumlah)}</Text>;
}

function Judul({ jumlah, satuan }: Pick<KepalaDaftarProps, 'jumlah' | 'satuan'>) {
  return (
    <View style={gaya.judul} role="heading">
      <Text variant="judul">Antrean</Text>
      <Text variant="keterangan">
        {jumlah} {satuan}
      </Text>
    </View>
  );
}

function BilahTab({ opsi, pilihan, onPilih }: NonNullable<KepalaDaftarProps['tab']>) {
  const warna = gayaKepala(useWarna());
  return (
    <View role="tablist" style={[gaya.tab, warna.tab]}>
      {opsi.map(({ kunci, label, jumlah }) => {
        const terpilih = kunci === pilihan;
        return (
          <Sentuh
            key={kunci}
            role="tab"
            aria-selected={terpilih}
            aria-label={jumlah === null ? label : `${label}, ${jumlah}`}
            onPress={() => onPilih(kunci)}
            style={[gaya.satuTab, terpilih && warna.tabTerpilih]}
          >
            <LabelJumlah label={label} jumlah={jumlah} terpilih={terpilih} />
          </Sentuh>
        );
      })}
    </View>
  );
}

interface BarisChipProps extends Pick<KepalaDaftarProps, 'opsi' | 'pilihan' | 'onPilih' | 'labelUrut' | 'onUrut'> {
  /** How much there is isn't known: 0 would say that there is nothing. */
  belumDiketahui: boolean;
}

const BarisChip = memo(function BarisChip(props: BarisChipProps) {
  const { opsi, pilihan, onPilih, labelUrut, onUrut, belumDiketahui } = props;
  const palet = useWarna();
  const warna = gayaKepala(palet);
  const gulir = useRef<ScrollView>(null);
  // A chip that has emptied itself leaves the choice to the first one, which may be out of sight.
  useEffect(() => {
    if (pilihan === 'semua') gulir.current?.scrollTo({ x: 0 });
  }, [pilihan]);
  return (
    <View style={gaya.barisChip}>
      <GulirSamping ref={gulir} style={gaya.gulir} contentContainerStyle={gaya.chip}>
        {opsi
          .filter(({ kunci, jumlah }) => kunci === 'semua' || jumlah > 0)
          .map(({ kunci, label, jumlah }) => {
            const terpilih = kunci === pilihan;
            return (
              <Sentuh
                key={kunci}
                aria-selected={terpilih}
                aria-label={belumDiketahui ? label : `${label}, ${jumlah}`}
                onPress={() => onPilih(kunci)}
                style={[gaya.satuChip, terpilih ? warna.chipTerpilih : warna.chip]}
              >
                <LabelJumlah label={label} jumlah={belumDiketahui ? null : jumlah} terpilih={terpilih} />
              </Sentuh>
            );
          })}
      </GulirSamping>
      <Sentuh
        aria-label={`Urutan: ${labelUrut}. Ketuk untuk mengganti`}
        onPress={onUrut}
        style={[gaya.satuChip, warna.chipTerpilih]}
      >
        <ArrowUpDown size={13} color={palet.redup} />
        <Text variant="label" warna="sekunder" numberOfLines={1}>
          {labelUrut}
        </Text>
      </Sentuh>
    </View>
  );
});

interface LabelJumlahProps extends Pick<TabKepala, 'label' | 'jumlah'> {
  terpilih: boolean;
}

/** On a narrow phone the label gives way to the number. */
const LabelJumlah = memo(function LabelJumlah({ label, jumlah, terpilih }: LabelJumlahProps) {
  return (
    <View style={gaya.labelJumlah}>
      <Text
        variant="label"
        warna={terpilih ? 'teks' : 'sekunderLembut'}
        numberOfLines={1}
        mengecil
        style={[gaya.menyusut, !terpilih && gaya.biasa]}
      >
        {label}
      </Text>
      {jumlah !== null && (
        <Text variant="keterangan" style={gaya.angka}>
          {jumlah}
        </Text>
      )}
    </View>
  );
});

const gaya = StyleSheet.create({
  kolom: { gap: spacing.md },
  atas: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: spacing.md },
  judul: { flexDirection: 'row', alignItems: 'baseline', gap: spacing.md },
  tab: { flex: 1, flexDirection: 'row', padding: 3, borderRadius: radius.lg },
  // Three of them with their figures have to fit into a narrow phone.
  satuTab: {
    flexGrow: 1,
    flexShrink: 1,
    height: 32,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: spacing.xs,
    borderRadius: 9,
  },
  labelJumlah: { maxWidth: '100%', flexDirection: 'row', alignItems: 'baseline', gap: spacing.xs },
  menyusut: { flexShrink: 1 },
  barisChip: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  gulir: { flex: 1 },
  chip: { gap: spacing.sm, paddingRight: spacing.md },
  satuChip: {
    height: 32,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.xs,
    paddingHorizontal: spacing.lg,
    borderWidth: 1,
    borderRadius: radius.pill,
  },
  biasa: { fontWeight: '500' },
  angka: { fontVariant: ['tabular-nums'] },
});

const gayaKepala = buatGaya((palet) =>
  StyleSheet.create({
    tab: { backgroundColor: palet.slate[100] },
    tabTerpilih: { backgroundColor: palet.permukaan, boxShadow: BAYANGAN_TAB },
    chip: { borderColor: palet.slate[100], backgroundColor: palet.slate[100] },
    chipTerpilih: { borderColor: palet.slate[300], backgroundColor: palet.permukaan },
  }),
);
