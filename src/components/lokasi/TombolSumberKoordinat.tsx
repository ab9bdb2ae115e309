import Check from 'lucide-react-native/icons/check';
import { ActivityIndicator, StyleSheet, View } from 'react-native';

import { buatGaya } from '@/shared/ui/gaya';
import type { Ikon } from '@/shared/ui/ikon';
import { Kartu } from '@/shared/ui/Kartu';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius } from '@/shared/ui/token';

interface TombolSumberKoordinatProps {
  Icon: Ikon;
  judul: string;
  keterangan: string;
  /** The form's point comes from here. */
  aktif?: boolean;
  memuat?: boolean;
  disabled?: boolean;
  onPress: () => void;
}

/** One place to take a point from. Two or three of them share a row, so the title has a line of its own. */
export function TombolSumberKoordinat({
  Icon,
  judul,
  keterangan,
  aktif = false,
  memuat = false,
  disabled = false,
  onPress,
}: TombolSumberKoordinatProps) {
  const palet = useWarna();
  const gaya = gayaTombol(palet);
  const warnaIkon = aktif ? palet.teksDiAksen : palet.aksen;
  return (
    <Kartu
      aria-label={`${judul}. ${keterangan}`}
      aria-selected={aktif}
      sibuk={memuat}
      disabled={disabled}
      onPress={onPress}
      gayaMati={gaya.redup}
      style={[gaya.tombol, aktif && gaya.aktif]}
    >
      <View style={gaya.baris}>
        <View style={[gaya.ikon, aktif && gaya.ikonAktif]}>
          {memuat ? <ActivityIndicator size={16} color={warnaIkon} /> : <Icon size={15} color={warnaIkon} />}
        </View>
        {aktif && <Check size={15} strokeWidth={3} color={palet.aksen} />}
      </View>
      <View>
        <Text variant="label" warna={aktif ? 'aksen' : 'teks'}>
          {judul}
        </Text>
        <Text variant="keterangan" numberOfLines={2}>
          {/* On a small phone the unit would otherwise stand alone in the second line. */}
          {keterangan.replace(/ m$/, '\u00A0m')}
        </Text>
      </View>
    </Kartu>
  );
}

const gayaTombol = buatGaya((palet) =>
  StyleSheet.create({
    tombol: { flex: 1, gap: 6, padding: 8, borderWidth: 1.5, borderRadius: radius.lg, borderColor: palet.garis },
    baris: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
    redup: { opacity: 0.5 },
    aktif: { borderColor: palet.aksen, backgroundColor: palet.aksenTint },
    ikon: {
      width: 26,
      height: 26,
      alignItems: 'center',
      justifyContent: 'center',
      borderRadius: radius.md,
      backgroundColor: palet.aksenTint,
    },
    ikonAktif: { backgroundColor: palet.aksenIsi },
  }),
);
