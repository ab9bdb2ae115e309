import Check from 'lucide-react-native/icons/check';
import Plus from 'lucide-react-native/icons/plus';
import { StyleSheet, View } from 'react-native';

import { Chip } from '@/shared/ui/Chip';
import { GulirSamping } from '@/shared/ui/GulirSamping';
import { hapticLight } from '@/shared/ui/haptics';
import { useWarna } from '@/shared/ui/tema';
import { spacing } from '@/shared/ui/token';

import { Keterangan } from './FormSection';

interface ChipSaranProps {
  pilihan: readonly { key: string; label: string }[];
  onPilih: (key: string) => void;
  judul?: string;
  /** For chips that stay in the row once they are chosen. */
  terpilih?: (key: string) => boolean;
}

/** Entries that the user adds often, each one tap away. Without any it draws nothing. */
export function ChipSaran({
  pilihan,
  onPilih,
  judul = 'Sering dipakai — ketuk untuk menambah',
  terpilih,
}: ChipSaranProps) {
  const { aksen, slate } = useWarna();
  if (pilihan.length === 0) return null;
  return (
    <View style={gaya.bagian}>
      <Keterangan>{judul}</Keterangan>
      <GulirSamping contentContainerStyle={gaya.deret}>
        {pilihan.map(({ key, label }) => {
          const dipilih = terpilih?.(key);
          const Icon = dipilih ? Check : Plus;
          return (
            <Chip
              key={key}
              label={label}
              aria-label={`${dipilih ? 'Lepas' : 'Tambah'} ${label}`}
              aria-selected={dipilih}
              terpilih={dipilih}
              awal={<Icon size={14} color={aksen} />}
              warna={dipilih ? aksen : slate[900]}
              style={!dipilih && { borderColor: slate[300] }}
              onPress={() => {
                hapticLight();
                onPilih(key);
              }}
            />
          );
        })}
      </GulirSamping>
    </View>
  );
}

const gaya = StyleSheet.create({ bagian: { gap: spacing.xs }, deret: { gap: spacing.sm } });
