import ChevronDown from 'lucide-react-native/icons/chevron-down';
import { StyleSheet, View } from 'react-native';

import { JARAK, RADIUS_KARTU, TEPI } from '@/components/daftar/ukuran';
import { buatGaya } from '@/shared/ui/gaya';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing, TARGET_SENTUH } from '@/shared/ui/token';

export interface PetakPemilih {
  key: string;
  label: string;
  nilai: string;
  /** Nothing is chosen yet. */
  kosong?: boolean;
  disabled?: boolean;
  /** Its share of the bar's width. */
  bobot?: number;
  onPress: () => void;
}

/** What the screen is about, as a row of choices. Each opens a sheet. */
export function BilahPemilih({ petak }: { petak: readonly PetakPemilih[] }) {
  const palet = useWarna();
  const gaya = gayaBilah(palet);
  return (
    <View style={gaya.bilah}>
      {petak.map(({ key, label, nilai, kosong = false, disabled, bobot = 1, onPress }, ke) => (
        <Sentuh
          key={key}
          aria-label={`${label}: ${nilai}`}
          disabled={disabled}
          onPress={onPress}
          style={[gaya.petak, { flexGrow: bobot }, ke > 0 && gaya.sekat]}
        >
          <View style={gaya.isi}>
            <Text variant="keterangan" numberOfLines={1}>
              {label}
            </Text>
            <Text
              variant="label"
              warna={kosong ? 'sekunderLembut' : 'teks'}
              numberOfLines={1}
              style={!kosong && gaya.tebal}
            >
              {nilai}
            </Text>
          </View>
          <ChevronDown size={14} color={palet.redup} />
        </Sentuh>
      ))}
    </View>
  );
}

const gayaBilah = buatGaya((palet) =>
  StyleSheet.create({
    bilah: {
      flexDirection: 'row',
      marginHorizontal: TEPI,
      marginBottom: JARAK,
      borderWidth: 1,
      borderRadius: RADIUS_KARTU,
      borderColor: palet.garis,
      backgroundColor: palet.permukaan,
      overflow: 'hidden',
    },
    petak: {
      flexBasis: 0,
      flexDirection: 'row',
      alignItems: 'center',
      gap: spacing.xs,
      minWidth: 0,
      minHeight: TARGET_SENTUH,
      paddingHorizontal: spacing.md,
      paddingVertical: spacing.xs,
    },
    sekat: { borderLeftWidth: 1, borderLeftColor: palet.garisHalus },
    isi: { flex: 1 },
    tebal: { fontWeight: '700' },
  }),
);
