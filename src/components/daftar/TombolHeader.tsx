import CalendarRange from 'lucide-react-native/icons/calendar-range';
import RefreshCw from 'lucide-react-native/icons/refresh-cw';
import SlidersHorizontal from 'lucide-react-native/icons/sliders-horizontal';
import { ActivityIndicator, StyleSheet } from 'react-native';

import { ringkasLabelPeriode } from '@/shared/dashboard/periode';
import { Chip } from '@/shared/ui/Chip';
import { buatGaya } from '@/shared/ui/gaya';
import { withHaptic } from '@/shared/ui/haptics';
import { teksDiSolid } from '@/shared/ui/kontras';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';

import { TINGGI_TOMBOL_HEADER } from './ukuran';

/** Shows the period in short, or with `hanyaIkon` only a calendar. It is read out in full. */
export function TombolPeriode({
  label,
  hanyaIkon,
  onPress,
}: {
  label: string;
  hanyaIkon?: boolean;
  onPress: () => void;
}) {
  const palet = useWarna();
  const gaya = gayaTombol(palet);
  if (hanyaIkon) {
    return (
      <Sentuh aria-label={`Periode: ${label}`} onPress={onPress} style={[gaya.bulat, gaya.berwarna]}>
        <CalendarRange size={16} color={palet.aksen} />
      </Sentuh>
    );
  }
  return (
    <Chip
      label={ringkasLabelPeriode(label)}
      aria-label={`Periode: ${label}`}
      aria-selected={undefined}
      Icon={CalendarRange}
      warna={palet.aksen}
      style={gaya.pil}
      gayaLabel={gaya.label}
      onPress={onPress}
    />
  );
}

interface SyncProps {
  syncing: boolean;
  isConnected: boolean;
  onPress: () => void;
}

/** Downloads a register. */
export function SyncButton({ syncing, isConnected, onPress }: SyncProps) {
  const palet = useWarna();
  const gaya = gayaTombol(palet);
  return (
    <Chip
      label="Sync"
      aria-selected={undefined}
      Icon={syncing ? undefined : RefreshCw}
      awal={syncing && <ActivityIndicator size={15} color={palet.aksen} />}
      warna={isConnected ? palet.aksen : palet.pudar}
      sibuk={syncing}
      disabled={!isConnected}
      style={[gaya.pil, syncing && gaya.berjalan, !isConnected && gaya.offline]}
      gayaMati={gaya.offline}
      gayaLabel={gaya.label}
      onPress={onPress}
    />
  );
}

interface FilterProps {
  /** The number of dimensions in which something is chosen. */
  jumlah: number;
  onPress: () => void;
  accent?: string;
  /** For whoever can't see the icon, when it isn't "Filter". */
  label?: string;
}

/** Opens the filter sheet from the header. */
export function TombolFilterAtas({ jumlah, onPress, accent, label = 'Filter' }: FilterProps) {
  const palet = useWarna();
  const gaya = gayaTombol(palet);
  const isi = accent ?? palet.aksen;
  const aktif = jumlah > 0;
  const color = aktif ? teksDiSolid(isi, palet.gelap) : palet.sekunder;
  return (
    <Sentuh
      aria-label={aktif ? `${label}, ${jumlah} aktif` : label}
      onPress={withHaptic(onPress)}
      style={[gaya.bulat, aktif && { backgroundColor: isi, borderColor: isi }]}
    >
      <SlidersHorizontal size={16} color={color} />
      {aktif && (
        <Text variant="label" style={{ color }}>
          {jumlah}
        </Text>
      )}
    </Sentuh>
  );
}

const gayaTombol = buatGaya((palet) =>
  StyleSheet.create({
    pil: { paddingHorizontal: 10, borderColor: palet.biru[200], backgroundColor: palet.aksenTint },
    label: { maxWidth: 124, fontSize: 12 },
    berjalan: { opacity: 0.6 },
    offline: { borderColor: palet.garis, backgroundColor: palet.abu[100] },
    berwarna: { borderColor: palet.biru[200], backgroundColor: palet.aksenTint },
    bulat: {
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'center',
      gap: spacing.xs,
      height: TINGGI_TOMBOL_HEADER,
      minWidth: TINGGI_TOMBOL_HEADER,
      paddingHorizontal: 9,
      borderWidth: 1,
      borderRadius: radius.pill,
      borderColor: palet.garis,
      backgroundColor: palet.permukaan,
    },
  }),
);
