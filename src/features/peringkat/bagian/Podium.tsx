import Trophy from 'lucide-react-native/icons/trophy';
import { StyleSheet, View } from 'react-native';

import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { fontSize, radius, spacing } from '@/shared/ui/token';

import { teksAngka, type IsiPapan } from '../aturan';
import type { BarisPapan } from '../rekaman';
import { warnaPodium } from '../warna';

interface PodiumProps extends Pick<IsiPapan, 'podium' | 'milikSaya' | 'satuan'> {
  onPilih: (baris: BarisPapan) => void;
}

/** The first three of a board. */
export function Podium({ podium, milikSaya, satuan, onPilih }: PodiumProps) {
  return (
    <View style={gaya.podium}>
      {podium.map((baris, posisi) => (
        <KartuPodium
          key={`${posisi} ${baris.userId || baris.nama}`}
          baris={baris}
          posisi={posisi}
          satuan={satuan}
          saya={baris === milikSaya}
          onPress={() => onPilih(baris)}
        />
      ))}
    </View>
  );
}

interface KartuPodiumProps extends Pick<PodiumProps, 'satuan'> {
  baris: BarisPapan;
  /** From 0. */
  posisi: number;
  saya: boolean;
  onPress: () => void;
}

function KartuPodium({ baris, posisi, satuan, saya, onPress }: KartuPodiumProps) {
  const palet = useWarna();
  const { latar, garis, teks: color } = warnaPodium(palet)[posisi]!;
  return (
    <Sentuh
      aria-label={`Peringkat ${baris.urutan}, ${baris.nama}, ${baris.poin} poin`}
      onPress={onPress}
      style={[gaya.kartu, { backgroundColor: latar, borderColor: saya ? palet.aksen : garis }]}
    >
      <View style={gaya.atas}>
        <View style={[gaya.bulat, { borderColor: color }]}>
          <Text variant="keterangan" style={[gaya.tebal, { color }]}>
            {baris.urutan}
          </Text>
        </View>
        {posisi === 0 && <Trophy size={16} color={color} />}
      </View>
      <Text variant="label" numberOfLines={2} style={[gaya.nama, { color }]}>
        {saya ? 'Anda' : baris.nama}
      </Text>
      <Text numberOfLines={1} adjustsFontSizeToFit style={[gaya.poin, { color }]}>
        {teksAngka(baris.poin)}
      </Text>
      <Text variant="keterangan" numberOfLines={1} style={{ color }}>
        {teksAngka(baris.laporan)} laporan
      </Text>
      <Text variant="keterangan" numberOfLines={1} style={{ color }}>
        {teksAngka(baris.pohon)} {satuan}
      </Text>
    </Sentuh>
  );
}

const gaya = StyleSheet.create({
  podium: { flexDirection: 'row', gap: spacing.md },
  kartu: { flex: 1, alignItems: 'center', gap: 2, padding: spacing.md, borderWidth: 1, borderRadius: radius.xl },
  atas: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
  bulat: {
    minWidth: 24,
    height: 24,
    paddingHorizontal: spacing.xs,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderRadius: radius.pill,
  },
  tebal: { fontWeight: '700' },
  // Two lines, so that the figures of the three cards stand at one height.
  nama: { minHeight: 36, textAlign: 'center' },
  poin: { fontSize: fontSize.xl, fontWeight: '800' },
});
