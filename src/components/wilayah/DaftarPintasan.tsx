import type { LucideIcon } from 'lucide-react-native';
import Check from 'lucide-react-native/icons/check';
import type { ReactNode } from 'react';
import { Pressable, ScrollView, StyleSheet, View } from 'react-native';

import { buatGaya } from '@/shared/ui/gaya';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';
import { jalurSegmen, type SegmenWilayah } from '@/shared/wilayah/segmen';

interface KepalaPintasanProps {
  Ikon: LucideIcon;
  judul: string;
  children: ReactNode;
}

/** Above a list of areas to pick from. */
export function KepalaPintasan({ Ikon, judul, children }: KepalaPintasanProps) {
  const palet = useWarna();
  const gaya = gayaPintasan(palet);
  return (
    <View style={gaya.kepala}>
      <Ikon size={16} color={palet.sekunder} />
      <Text style={gaya.judul}>{judul}</Text>
      {children}
    </View>
  );
}

/** `bergulir` keeps a long list as low as three rows. */
export function DaftarPintasan({ bergulir = false, children }: { bergulir?: boolean; children: ReactNode }) {
  const gaya = gayaPintasan(useWarna());
  if (!bergulir) {
    return (
      <View role="radiogroup" style={gaya.daftar}>
        {children}
      </View>
    );
  }
  return (
    <ScrollView role="radiogroup" nestedScrollEnabled persistentScrollbar style={[gaya.daftar, gaya.bergulir]}>
      {children}
    </ScrollView>
  );
}

interface BarisPintasanProps {
  wilayah: SegmenWilayah;
  pertama: boolean;
  dipilih: boolean;
  onPress: () => void;
  label?: string;
  jarak?: string;
}

export function BarisPintasan({ wilayah, pertama, dipilih, onPress, label, jarak }: BarisPintasanProps) {
  const palet = useWarna();
  const gaya = gayaPintasan(palet);
  const jalur = jalurSegmen(wilayah);
  return (
    <Pressable
      role="radio"
      aria-checked={dipilih}
      aria-label={label}
      onPress={onPress}
      style={({ pressed }) => [
        gaya.baris,
        !pertama && gaya.pemisah,
        dipilih && gaya.barisDipilih,
        pressed && gaya.ditekan,
      ]}
    >
      <View style={gaya.teks}>
        <Text numberOfLines={1} style={[gaya.segmen, dipilih && gaya.aksen]}>
          {wilayah.segmen || '—'}
        </Text>
        {jalur !== '' && (
          <Text numberOfLines={1} style={[gaya.jalur, dipilih && gaya.aksen]}>
            {jalur}
          </Text>
        )}
      </View>
      {jarak !== undefined && <Text style={[gaya.jarak, dipilih && gaya.aksen]}>{jarak}</Text>}
      {dipilih && <Check size={18} color={palet.aksen} />}
    </Pressable>
  );
}

const gayaPintasan = buatGaya((palet) =>
  StyleSheet.create({
    kepala: { minHeight: 32, flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
    judul: { flexGrow: 1, fontSize: 13, lineHeight: 18, fontWeight: '700', color: palet.sekunder },
    daftar: {
      borderWidth: 1,
      borderRadius: radius.lg,
      borderColor: palet.garis,
      backgroundColor: palet.permukaan,
      overflow: 'hidden',
    },
    bergulir: { maxHeight: 144 },
    baris: {
      minHeight: 48,
      flexDirection: 'row',
      alignItems: 'center',
      gap: spacing.md,
      paddingHorizontal: spacing.lg,
      paddingVertical: 5,
    },
    pemisah: { borderTopWidth: 1, borderTopColor: palet.garisHalus },
    barisDipilih: { backgroundColor: palet.aksenTint },
    ditekan: { opacity: 0.6 },
    teks: { flex: 1 },
    segmen: { fontSize: 14, lineHeight: 20, fontWeight: '600', color: palet.teks },
    jalur: { fontSize: 12, lineHeight: 16, color: palet.sekunderLembut },
    jarak: { fontSize: 13, lineHeight: 18, fontWeight: '600', fontVariant: ['tabular-nums'], color: palet.sekunder },
    aksen: { color: palet.aksen },
  }),
);
