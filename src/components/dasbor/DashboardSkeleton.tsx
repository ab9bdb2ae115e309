import { StyleSheet, View } from 'react-native';

import { Skeleton, SkeletonOnBlue } from '@/components/daftar/Skeleton';
import { JARAK } from '@/components/daftar/ukuran';
import { useWarna } from '@/shared/ui/tema';
import { spacing } from '@/shared/ui/token';

import { KartuDasbor } from './KartuDashboard';

const TINGGI_BATANG = [38, 62, 46, 84, 58, 30, 72, 96, 52, 66, 42, 78];
const LEBAR_NAMA = ['58%', '44%', '66%', '38%', '50%'] as const;

const sebanyak = (jumlah: number) => Array.from({ length: jumlah }, (_, index) => index);

/** The outline of a report dashboard, shown until its first rows are there. */
export function DashboardSkeleton() {
  const { aksenIsi } = useWarna();
  return (
    <View role="progressbar" aria-busy aria-label="Memuat dashboard" style={gaya.semua}>
      <KartuDasbor style={[gaya.baris, { backgroundColor: aksenIsi }]}>
        {sebanyak(4).map((nomor) => (
          <View key={nomor} style={gaya.sel}>
            <SkeletonOnBlue width="60%" height={22} />
            <SkeletonOnBlue width="75%" height={10} />
          </View>
        ))}
      </KartuDasbor>
      <KartuDasbor style={gaya.baris}>
        {sebanyak(5).map((nomor) => (
          <View key={nomor} style={gaya.sel}>
            <Skeleton width="50%" height={16} />
            <Skeleton width="80%" height={10} />
          </View>
        ))}
      </KartuDasbor>
      <KartuDasbor>
        <Skeleton width="40%" />
        <View style={[gaya.baris, gaya.grafik]}>
          {TINGGI_BATANG.map((tinggi, nomor) => (
            <Skeleton key={nomor} width={16} height={tinggi} radius={3} />
          ))}
        </View>
      </KartuDasbor>
      <KartuDasbor>
        {LEBAR_NAMA.map((lebar) => (
          <View key={lebar} style={[gaya.baris, gaya.barisTabel]}>
            <Skeleton width={lebar} />
            <Skeleton width={56} />
          </View>
        ))}
      </KartuDasbor>
    </View>
  );
}

const gaya = StyleSheet.create({
  semua: { gap: JARAK },
  baris: { flexDirection: 'row', justifyContent: 'space-between' },
  sel: { flex: 1, alignItems: 'center', gap: spacing.md, paddingVertical: spacing.xs },
  grafik: { alignItems: 'flex-end', height: 112 },
  barisTabel: { paddingVertical: 10 },
});
