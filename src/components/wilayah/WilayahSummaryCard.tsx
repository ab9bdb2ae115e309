import Lock from 'lucide-react-native/icons/lock';
import { StyleSheet, View } from 'react-native';

import { teksJarak } from '@/shared/geo/jarak';
import { buatGaya } from '@/shared/ui/gaya';
import { Kartu } from '@/shared/ui/Kartu';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';
import { Tombol } from '@/shared/ui/Tombol';

import { belahJalur, jalurWilayah, type TingkatWilayah } from './jalur-wilayah';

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
    <Kartu style={gaya.kartu}>
      <View style={gaya.teks}>
        <Text numberOfLines={2} style={gaya.segmen}>
          {wilayah.segmen || '—'}
        </Text>
        {(jalur !== '' || jarakMeter !== null) && <Jalur jalur={jalur} jarakMeter={jarakMeter} />}
      </View>
      {terkunci ? <Kunci alasan={terkunci} /> : onEdit && <TombolUbah onPress={onEdit} />}
    </Kartu>
  );
}

/** Where the line is too short, the units at its front are cut: feeder and zone are what one checks. */
function Jalur({ jalur, jarakMeter }: { jalur: string; jarakMeter: number | null }) {
  const gaya = gayaRingkasan(useWarna());
  const { depan, belakang } = belahJalur(jalur);
  return (
    <View style={gaya.rincian}>
      {jalur !== '' && (
        <View accessible aria-label={jalur} style={gaya.jalur}>
          {depan !== '' && (
            <Text numberOfLines={1} style={[gaya.keterangan, gaya.depan]}>
              {depan}
            </Text>
          )}
          <Text numberOfLines={1} style={[gaya.keterangan, gaya.belakang]}>
            {belakang}
          </Text>
        </View>
      )}
      {jarakMeter !== null && (
        <Text numberOfLines={1} style={[gaya.keterangan, gaya.jarak]}>
          {jalur !== '' && '· '}
          {teksJarak(jarakMeter)}
        </Text>
      )}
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
  const palet = useWarna();
  return (
    <Tombol
      ukuran="kecil"
      label="Ubah"
      aria-label="Ubah wilayah"
      warna={palet.aksenIsi}
      onPress={onPress}
      style={gayaRingkasan(palet).ubah}
    />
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
      borderColor: palet.aksenIsi,
      backgroundColor: palet.aksenIsi,
    },
    teks: { flex: 1, gap: 2 },
    segmen: { fontSize: 16, lineHeight: 22, fontWeight: '700', color: palet.teksDiAksen },
    rincian: { flexDirection: 'row', gap: spacing.xs },
    keterangan: { fontSize: 12, lineHeight: 16, color: palet.teksDiAksen },
    jalur: { flexShrink: 1, flexDirection: 'row', gap: spacing.xs },
    depan: { flexShrink: 1 },
    belakang: { flexShrink: 0, maxWidth: '100%' },
    ubah: { borderRadius: radius.pill, backgroundColor: palet.teksDiAksen },
    jarak: { flexShrink: 0 },
    kunci: { maxWidth: '40%', flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
  }),
);
