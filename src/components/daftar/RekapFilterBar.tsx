import SlidersHorizontal from 'lucide-react-native/icons/sliders-horizontal';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { KotakCari } from '@/components/form/KotakCari';
import { Chip, Lencana } from '@/shared/ui/Chip';
import { GulirSamping } from '@/shared/ui/GulirSamping';
import { withHaptic } from '@/shared/ui/haptics';
import { teksDiAtas, teksDiSolid } from '@/shared/ui/kontras';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';
import { fmtAngka } from '@/shared/util/angka';

import { FilterSheet } from './FilterSheet';
import { useLembarFilter } from './konteks-layar';
import { TEPI } from './ukuran';
import type { FilterRekap } from './use-rekap-filter';

/** How a screen's statuses are shown. */
export interface PilStatus {
  /** In capitals and in the order of the pills. Only those that occur or are chosen get one. */
  statusOptions: readonly string[];
  statusLabel?: (status: string) => string;
  /** A status without a colour takes the accent. */
  statusColor: Readonly<Partial<Record<string, string>>>;
}

interface Props extends PilStatus {
  /** From `useRekapFilter`. */
  filter: FilterRekap;
  accent?: string;
  /** Stands to the right of the pills. */
  aksiKanan?: ReactNode;
}

/** The search box, the status pills and the filter sheet. In a `LayarDaftar` the sheet's button is in the header. */
export function RekapFilterBar({ filter, statusOptions, statusLabel, statusColor, aksiKanan, ...props }: Props) {
  const { aksen } = useWarna();
  const { accent = aksen } = props;
  const jumlahAktif = Object.keys(filter.pilihan).length;
  const { diHeader, buka, setBuka } = useLembarFilter(jumlahAktif);
  const berujung = aksiKanan || !diHeader;
  // A chosen status keeps its pill, also when no row has it any more: it alone shows what hides the others.
  const pil = [...new Set([...statusOptions, ...filter.status])];
  return (
    <>
      {filter.cari && <CariDaftar {...filter.cari} accent={accent} />}
      <View style={[gaya.baris, berujung ? gaya.berujung : null]}>
        <GulirSamping contentContainerStyle={gaya.pil}>
          <StatusPill
            label="Semua"
            count={filter.jumlah}
            color={accent}
            active={filter.status.length === 0}
            onPress={() => filter.alihStatus()}
          />
          {pil
            .filter((status) => filter.jumlahStatus.has(status) || filter.status.includes(status))
            .map((status) => (
              <StatusPill
                key={status}
                label={statusLabel?.(status) ?? status}
                count={filter.jumlahStatus.get(status) ?? 0}
                color={statusColor[status] ?? accent}
                active={filter.status.includes(status)}
                onPress={() => filter.alihStatus(status)}
              />
            ))}
        </GulirSamping>
        {aksiKanan}
        {!diHeader && <TombolFilter jumlah={jumlahAktif} accent={accent} onPress={() => setBuka(true)} />}
      </View>
      <FilterSheet visible={buka} onClose={() => setBuka(false)} filter={filter} accent={accent} />
    </>
  );
}

interface CariDaftarProps {
  teks: string;
  ubah: (teks: string) => void;
  placeholder?: string;
  accent?: string;
}

/** The search box over a list, also for the screens that search by themselves. */
export function CariDaftar({ teks, ubah, placeholder = 'Cari…', accent }: CariDaftarProps) {
  const { aksen } = useWarna();
  return (
    <KotakCari
      value={teks}
      onChangeText={ubah}
      placeholder={placeholder}
      accent={accent ?? aksen}
      labelHapus="Kosongkan pencarian"
      style={gaya.cari}
      gayaKotak={gaya.kotakCari}
    />
  );
}

interface StatusPillProps {
  label: string;
  count: number;
  active: boolean;
  color: string;
  onPress: () => void;
}

export function StatusPill({ label, count, active, color, onPress }: StatusPillProps) {
  const palet = useWarna();
  // White on the yellow of "Pending" couldn't be read in the sun, so each fill gets the text that suits it.
  const depan = active ? teksDiAtas(color) : undefined;
  return (
    <Chip
      label={label}
      terpilih={active}
      warna={depan}
      awal={!active && <View style={[gaya.titik, { backgroundColor: color }]} />}
      ujung={
        <Text variant="keterangan" style={[gaya.jumlah, { color: depan ?? palet.redup }]}>
          {fmtAngka(count)}
        </Text>
      }
      style={active && { backgroundColor: color, borderColor: color }}
      onPress={onPress}
    />
  );
}

function TombolFilter({ jumlah, accent, onPress }: { jumlah: number; accent: string; onPress: () => void }) {
  const palet = useWarna();
  const aktif = jumlah > 0;
  return (
    <Chip
      label="Filter"
      Icon={SlidersHorizontal}
      terpilih={aktif}
      warna={aktif ? teksDiSolid(accent, palet.gelap) : undefined}
      ujung={aktif && <Lencana label={`${jumlah}`} warna={accent} style={{ backgroundColor: palet.permukaan }} />}
      style={aktif && { backgroundColor: accent, borderColor: accent }}
      onPress={withHaptic(onPress)}
    />
  );
}

const gaya = StyleSheet.create({
  baris: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  berujung: { paddingRight: TEPI },
  pil: { gap: spacing.sm, paddingHorizontal: TEPI },
  titik: { width: 8, height: 8, borderRadius: 4 },
  jumlah: { fontWeight: '600', fontVariant: ['tabular-nums'] },
  cari: { marginHorizontal: TEPI },
  kotakCari: { minHeight: 46 },
});
