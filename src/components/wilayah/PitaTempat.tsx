import Lock from 'lucide-react-native/icons/lock';
import type { ReactNode } from 'react';
import { StyleSheet, View, type StyleProp, type TextStyle } from 'react-native';

import { teksJarak } from '@/shared/geo/jarak';
import { buatGaya } from '@/shared/ui/gaya';
import { Kartu } from '@/shared/ui/Kartu';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';
import { Tombol } from '@/shared/ui/Tombol';

interface PitaTempatProps {
  nama: string;
  /** The line under the name, made of `TeksPita`. */
  rincian: ReactNode;
  /** From the form's point, when it is known. */
  jarakMeter?: number | null;
  /** Why it can't be changed. */
  terkunci?: string;
  onUbah?: () => void;
  /** What is read out for the lock, before its reason, and for the button. */
  labelKunci: string;
  labelUbah: string;
}

/** The place that a form has chosen, as one strip in the accent colour. */
export function PitaTempat(props: PitaTempatProps) {
  const { nama, rincian, jarakMeter = null, terkunci, onUbah, labelKunci, labelUbah } = props;
  const palet = useWarna();
  const gaya = gayaPita(palet);
  return (
    <Kartu style={gaya.kartu}>
      <View style={gaya.teks}>
        <Text numberOfLines={2} style={gaya.nama}>
          {nama}
        </Text>
        {(!!rincian || jarakMeter !== null) && (
          <View style={gaya.rincian}>
            {rincian || null}
            {jarakMeter !== null && (
              <TeksPita style={gaya.jarak}>{`${rincian ? '· ' : ''}${teksJarak(jarakMeter)}`}</TeksPita>
            )}
          </View>
        )}
      </View>
      {terkunci ? (
        <View accessible aria-label={`${labelKunci}: ${terkunci}`} style={gaya.kunci}>
          <Lock size={14} color={palet.teksDiAksen} />
          <Text style={gaya.keterangan}>{terkunci}</Text>
        </View>
      ) : (
        onUbah && (
          <Tombol
            ukuran="kecil"
            label="Ubah"
            aria-label={labelUbah}
            warna={palet.aksenIsi}
            onPress={onUbah}
            style={gaya.ubah}
          />
        )
      )}
    </Kartu>
  );
}

export function TeksPita({ children, style }: { children: string; style?: StyleProp<TextStyle> }) {
  return (
    <Text numberOfLines={1} style={[gayaPita(useWarna()).keterangan, style]}>
      {children}
    </Text>
  );
}

const gayaPita = buatGaya((palet) =>
  StyleSheet.create({
    kartu: {
      minHeight: 64,
      flexDirection: 'row',
      alignItems: 'center',
      gap: spacing.lg,
      paddingHorizontal: spacing.xl,
      paddingVertical: spacing.md,
      borderRadius: radius.lg,
      borderColor: palet.aksenIsi,
      backgroundColor: palet.aksenIsi,
    },
    teks: { flex: 1, gap: 2 },
    nama: { fontSize: 16, lineHeight: 22, fontWeight: '700', color: palet.teksDiAksen },
    rincian: { flexDirection: 'row', gap: spacing.xs },
    keterangan: { flexShrink: 1, fontSize: 12, lineHeight: 16, color: palet.teksDiAksen },
    jarak: { flexShrink: 0, fontWeight: '700' },
    ubah: { borderRadius: radius.pill, backgroundColor: palet.teksDiAksen },
    kunci: { maxWidth: '40%', flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
  }),
);
