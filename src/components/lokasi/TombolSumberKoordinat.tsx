import type { LucideIcon } from 'lucide-react-native';
import Check from 'lucide-react-native/icons/check';
import { ActivityIndicator, Pressable, StyleSheet, View } from 'react-native';

import { buatGaya } from '@/shared/ui/gaya';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';

interface TombolSumberKoordinatProps {
  Icon: LucideIcon;
  judul: string;
  keterangan: string;
  /** The form's point comes from here. */
  aktif?: boolean;
  memuat?: boolean;
  disabled?: boolean;
  onPress: () => void;
}

/** One place to take a point from. Two or three of them share a row. */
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
  const mati = memuat || disabled;
  const warnaIkon = aktif ? palet.teksDiAksen : palet.aksen;
  return (
    <Pressable
      role="button"
      aria-label={`${judul}. ${keterangan}`}
      aria-disabled={mati}
      aria-busy={memuat}
      aria-selected={aktif}
      disabled={mati}
      onPress={onPress}
      style={({ pressed }) => [
        gaya.tombol,
        aktif && gaya.aktif,
        pressed && gaya.ditekan,
        disabled && !memuat && gaya.redup,
      ]}
    >
      <View style={gaya.baris}>
        <View style={[gaya.ikon, aktif && gaya.ikonAktif]}>
          {memuat ? <ActivityIndicator size={16} color={warnaIkon} /> : <Icon size={15} color={warnaIkon} />}
        </View>
        <Text numberOfLines={1} adjustsFontSizeToFit style={[gaya.judul, aktif && gaya.judulAktif]}>
          {judul}
        </Text>
        {aktif && <Check size={13} strokeWidth={3} color={palet.aksen} />}
      </View>
      <Text numberOfLines={2} style={gaya.keterangan}>
        {keterangan}
      </Text>
    </Pressable>
  );
}

const gayaTombol = buatGaya((palet) =>
  StyleSheet.create({
    tombol: {
      flex: 1,
      minHeight: 60,
      gap: 5,
      padding: 8,
      borderWidth: 1.5,
      borderRadius: 12,
      borderColor: palet.garis,
      backgroundColor: palet.permukaan,
    },
    aktif: { borderColor: palet.aksen, backgroundColor: palet.aksenTint },
    ditekan: { opacity: 0.8 },
    redup: { opacity: 0.5 },
    ikon: {
      width: 26,
      height: 26,
      marginRight: 3,
      alignItems: 'center',
      justifyContent: 'center',
      borderRadius: 7,
      backgroundColor: palet.aksenTint,
    },
    ikonAktif: { backgroundColor: palet.aksenIsi },
    baris: { flexDirection: 'row', alignItems: 'center', gap: 4 },
    judul: { flexShrink: 1, fontSize: 12.5, fontWeight: '700', color: palet.teks },
    judulAktif: { color: palet.aksen },
    keterangan: { fontSize: 11.5, lineHeight: 15, color: palet.redup },
  }),
);
