import Lock from 'lucide-react-native/icons/lock';
import { Pressable, StyleSheet, View } from 'react-native';

import { teksJarak } from '@/shared/geo/jarak';
import { buatGaya } from '@/shared/ui/gaya';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';

import { jalurWilayah, type TingkatWilayah } from './jalur-wilayah';

interface WilayahSummaryCardProps extends TingkatWilayah {
  /** From the form's point to the segment, when it is known. */
  jarakMeter?: number | null;
  onEdit?: () => void;
  /** Why the area can't be changed. */
  terkunci?: string;
}

/** The area that a form has, on one line. */
export function WilayahSummaryCard({ jarakMeter = null, onEdit, terkunci, ...wilayah }: WilayahSummaryCardProps) {
  const gaya = gayaRingkasan(useWarna());
  const jalur = jalurWilayah(wilayah);
  return (
    <View style={gaya.kartu}>
      <View style={gaya.teks}>
        <Text numberOfLines={2} style={gaya.segmen}>
          {wilayah.segmen || '—'}
        </Text>
        {(jalur !== '' || jarakMeter !== null) && (
          <View style={gaya.rincian}>
            {jalur !== '' && (
              <Text numberOfLines={1} style={[gaya.keterangan, gaya.jalur]}>
                {jalur}
              </Text>
            )}
            {jarakMeter !== null && (
              <Text numberOfLines={1} style={[gaya.keterangan, gaya.jarak]}>
                {jalur !== '' && '· '}
                {teksJarak(jarakMeter)}
              </Text>
            )}
          </View>
        )}
      </View>
      {terkunci ? <Kunci alasan={terkunci} /> : onEdit && <TombolUbah onPress={onEdit} />}
    </View>
  );
}

function Kunci({ alasan }: { alasan: string }) {
  const palet = useWarna();
  const gaya = gayaRingkasan(palet);
  return (
    <View accessible aria-label={`Wilayah terkunci: ${alasan}`} style={gaya.kunci}>
      <Lock size={14} color={palet.teksDiAksen} />
      <Text style={gaya.keterangan}>{alasan}</Text>
    </View>
  );
}

function TombolUbah({ onPress }: { onPress: () => void }) {
  const gaya = gayaRingkasan(useWarna());
  return (
    <Pressable
      role="button"
      aria-label="Ubah wilayah"
      onPress={onPress}
      style={({ pressed }) => [gaya.sentuhUbah, pressed && gaya.ditekan]}
    >
      <View style={gaya.ubah}>
        <Text style={gaya.labelUbah}>Ubah</Text>
      </View>
    </Pressable>
  );
}

const gayaRingkasan = buatGaya((palet) =>
  StyleSheet.create({
    kartu: {
      minHeight: 64,
      flexDirection: 'row',
      alignItems: 'center',
      gap: spacing.lg,
      paddingHorizontal: spacing.xl,
      paddingVertical: spacing.md,
      borderRadius: radius.lg,
      backgroundColor: palet.aksenIsi,
    },
    teks: { flex: 1, gap: 2 },
    segmen: { fontSize: 16, lineHeight: 22, fontWeight: '700', color: palet.teksDiAksen },
    rincian: { flexDirection: 'row', gap: spacing.xs },
    keterangan: { fontSize: 12, lineHeight: 16, color: palet.teksDiAksen },
    jalur: { flexShrink: 1 },
    jarak: { flexShrink: 0 },
    kunci: { maxWidth: '40%', flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
    sentuhUbah: { minWidth: 48, minHeight: 48, justifyContent: 'center' },
    ditekan: { opacity: 0.7 },
    ubah: {
      paddingHorizontal: spacing.lg,
      paddingVertical: spacing.sm,
      borderRadius: radius.pill,
      backgroundColor: palet.teksDiAksen,
    },
    labelUbah: { fontSize: 13, lineHeight: 18, fontWeight: '700', color: palet.aksenIsi },
  }),
);
