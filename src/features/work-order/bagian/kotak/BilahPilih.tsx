import X from 'lucide-react-native/icons/x';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { TEPI } from '@/components/daftar/ukuran';
import { useTerhubung } from '@/shared/network/net';
import { buatGaya } from '@/shared/ui/gaya';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';
import { Tombol, TombolIkon } from '@/shared/ui/Tombol';

interface BilahPilihProps {
  terpilih: number;
  /** How many tasks of the list can be chosen. */
  bisaDipilih: number;
  bisaDibuat: number;
  bisaDibatalkan: number;
  /** Chooses all, or none when all are chosen. */
  onSemua: () => void;
  onBuat: () => void;
  onBatal: () => void;
  onTutup: () => void;
}

const denganJumlah = (label: string, jumlah: number) => (jumlah > 0 ? `${label} (${jumlah})` : label);

/** What can be done with the chosen tasks. */
export function BilahPilih(props: BilahPilihProps) {
  const { terpilih, bisaDipilih, bisaDibuat, bisaDibatalkan, onSemua, onBuat, onBatal, onTutup } = props;
  const gaya = gayaBilah(useWarna());
  const terhubung = useTerhubung();
  const { bottom } = useSafeAreaInsets();
  return (
    <View style={[gaya.bilah, { paddingBottom: Math.max(bottom, spacing.lg) }]}>
      <View style={gaya.baris}>
        <TombolIkon Icon={X} label="Keluar dari mode pilih" onPress={onTutup} />
        <Text variant="label" style={gaya.melebar}>
          {terpilih > 0 ? `${terpilih} dipilih` : 'Ketuk kartu untuk memilih'}
        </Text>
        {bisaDipilih > 0 && (
          <Tombol
            label={terpilih === bisaDipilih ? 'Lepas semua' : 'Pilih semua'}
            rupa="polos"
            ukuran="kecil"
            onPress={onSemua}
          />
        )}
      </View>
      <View style={gaya.baris}>
        <Tombol
          label={denganJumlah('Buat WO', bisaDibuat)}
          disabled={bisaDibuat === 0 || !terhubung}
          onPress={onBuat}
          style={gaya.melebar}
        />
        <Tombol
          label={denganJumlah('Batalkan WO', bisaDibatalkan)}
          nada="bahaya"
          disabled={bisaDibatalkan === 0 || !terhubung}
          onPress={onBatal}
          style={gaya.melebar}
        />
      </View>
      {!terhubung && <Text variant="keterangan">Aksi massal perlu koneksi internet.</Text>}
    </View>
  );
}

const gayaBilah = buatGaya((palet) =>
  StyleSheet.create({
    bilah: {
      position: 'absolute',
      left: 0,
      right: 0,
      bottom: 0,
      gap: spacing.md,
      paddingTop: spacing.sm,
      paddingHorizontal: TEPI,
      borderTopWidth: 1,
      borderTopColor: palet.garis,
      backgroundColor: palet.permukaan,
    },
    baris: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
    melebar: { flex: 1 },
  }),
);
