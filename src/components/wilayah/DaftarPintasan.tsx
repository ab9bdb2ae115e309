import type { LucideIcon } from 'lucide-react-native';
import Check from 'lucide-react-native/icons/check';
import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';

import { buatGaya } from '@/shared/ui/gaya';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';
import { jalurSegmen, type SegmenWilayah } from '@/shared/wilayah/segmen';

interface KepalaPintasanProps {
  Ikon: LucideIcon;
  judul: string;
  children: ReactNode;
}

/** The heading of a list of areas to pick from. */
export function KepalaPintasan({ Ikon, judul, children }: KepalaPintasanProps) {
  const palet = useWarna();
  const gaya = gayaPintasan(palet);
  return (
    <View style={gaya.kepala}>
      <Ikon size={16} color={palet.sekunder} />
      <Text variant="label" warna="sekunder" style={gaya.judul}>
        {judul}
      </Text>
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
    <ScrollView
      role="radiogroup"
      nestedScrollEnabled
      persistentScrollbar
      keyboardShouldPersistTaps="handled"
      style={[gaya.daftar, gaya.bergulir]}
    >
      {children}
    </ScrollView>
  );
}

interface BarisPilihanProps {
  pertama: boolean;
  dipilih: boolean;
  onPress: () => void;
  label?: string;
  jarak?: string;
}

export function BarisPintasan({ wilayah, ...baris }: BarisPilihanProps & { wilayah: SegmenWilayah }) {
  return <BarisTempat nama={wilayah.segmen || '—'} jalur={jalurSegmen(wilayah)} {...baris} />;
}

/** One place to pick: its name, and under it where it belongs. */
export function BarisTempat(props: BarisPilihanProps & { nama: string; jalur: string }) {
  const { nama, jalur, pertama, dipilih, onPress, label, jarak } = props;
  const palet = useWarna();
  const gaya = gayaPintasan(palet);
  return (
    <Sentuh
      role="radio"
      aria-checked={dipilih}
      aria-label={label}
      onPress={onPress}
      style={[gaya.baris, !pertama && gaya.pemisah, dipilih && gaya.barisDipilih]}
    >
      <View style={gaya.teks}>
        <Text numberOfLines={1} variant="isi" style={[gaya.segmen, dipilih && gaya.aksen]}>
          {nama}
        </Text>
        {jalur !== '' && (
          <Text numberOfLines={1} variant="keterangan" warna={dipilih ? 'aksen' : 'sekunderLembut'}>
            {jalur}
          </Text>
        )}
      </View>
      {jarak !== undefined && (
        <Text variant="label" style={[gaya.jarak, dipilih && gaya.aksen]}>
          {jarak}
        </Text>
      )}
      {dipilih && <Check size={18} color={palet.aksen} />}
    </Sentuh>
  );
}

const gayaPintasan = buatGaya((palet) =>
  StyleSheet.create({
    kepala: { minHeight: 32, flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
    daftar: {
      borderWidth: 1,
      borderRadius: radius.lg,
      borderColor: palet.garis,
      backgroundColor: palet.permukaan,
      overflow: 'hidden',
    },
    bergulir: { maxHeight: 144 },
    baris: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: spacing.md,
      paddingHorizontal: spacing.lg,
      paddingVertical: 5,
    },
    pemisah: { borderTopWidth: 1, borderTopColor: palet.garisHalus },
    barisDipilih: { backgroundColor: palet.aksenTint },
    teks: { flex: 1 },
    judul: { flexGrow: 1 },
    segmen: { fontWeight: '600' },
    jarak: { fontVariant: ['tabular-nums'] },
    aksen: { color: palet.aksen },
  }),
);
