import { router, type Href } from 'expo-router';
import ChevronRight from 'lucide-react-native/icons/chevron-right';
import SquareCheckBig from 'lucide-react-native/icons/square-check-big';
import { StyleSheet, View } from 'react-native';

import type { Laporan } from '@/shared/laporan/rekaman';
import { Kartu } from '@/shared/ui/Kartu';
import { teksBerwarnaTema } from '@/shared/ui/kontras';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';

import { useTemuanLaporanChain } from '../data';
import type { RantaiLaporan } from '../rekaman';
import { warnaStatusLaporan } from '../warna';

type PerJenis = Readonly<Record<keyof RantaiLaporan, string>>;

const RUTE_LAPORAN_EKSEKUSI: PerJenis = { row: '/eksekusi-row', p0: '/eksekusi-p0', jtmr: '/pemeliharaan-jtmr' };
const LABEL_LAPORAN_EKSEKUSI: PerJenis = { row: 'Eksekusi ROW', p0: 'Eksekusi P0', jtmr: 'Pemeliharaan JTMR' };

/** The reports that were made from a finding, each with the way to it. Nothing while there is none. */
export function EksekusiLinkCard({ temuanId }: { temuanId: string | null | undefined }) {
  const { redup } = useWarna();
  const { data } = useTemuanLaporanChain(temuanId);
  const entri = (['row', 'p0', 'jtmr'] as const).flatMap((jenis) =>
    (data?.[jenis] ?? []).map((laporan) => ({ jenis, laporan })),
  );
  if (entri.length === 0) return null;
  return (
    <Kartu style={gaya.kartu}>
      <View style={gaya.kepala}>
        <SquareCheckBig size={14} color={redup} />
        <Text variant="rubrik" style={gaya.melebar}>
          LAPORAN EKSEKUSI
        </Text>
        <Text variant="keterangan">{`${entri.length} laporan`}</Text>
      </View>
      {entri.map(({ jenis, laporan }) => (
        <BarisLaporan
          key={`${jenis} ${laporan.id}`}
          rute={RUTE_LAPORAN_EKSEKUSI[jenis]}
          label={LABEL_LAPORAN_EKSEKUSI[jenis]}
          laporan={laporan}
        />
      ))}
    </Kartu>
  );
}

function BarisLaporan({ rute, label, laporan }: { rute: string; label: string; laporan: Laporan }) {
  const { gelap, pudar } = useWarna();
  const status = (laporan.status ?? '').toUpperCase();
  const warna = warnaStatusLaporan(status);
  return (
    <Sentuh
      role="link"
      onPress={() => router.push(`${rute}/${encodeURIComponent(laporan.id)}` as Href)}
      style={gaya.baris}
    >
      <View style={gaya.melebar}>
        <Text variant="label" numberOfLines={1} style={gaya.tebal}>
          {laporan.idLaporan || laporan.id}
        </Text>
        <Text variant="keterangan" numberOfLines={1}>
          {label}
        </Text>
      </View>
      {status ? (
        <Text variant="rubrik" style={{ color: gelap ? teksBerwarnaTema(warna, true) : warna }}>
          {status}
        </Text>
      ) : null}
      <ChevronRight size={16} color={pudar} />
    </Sentuh>
  );
}

const gaya = StyleSheet.create({
  kartu: { gap: spacing.xs, padding: 14 },
  kepala: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
  melebar: { flex: 1 },
  baris: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  tebal: { fontWeight: '700' },
});
