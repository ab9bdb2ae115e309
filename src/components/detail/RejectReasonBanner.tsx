import ShieldAlert from 'lucide-react-native/icons/shield-alert';
import { StyleSheet, View } from 'react-native';

import { UbinIkon } from '@/shared/ui/BarisItem';
import { buatGaya } from '@/shared/ui/gaya';
import { Kartu } from '@/shared/ui/Kartu';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';
import { formatDateTime } from '@/shared/util/wita';

/** Writes an instant for the screen; null when there is nothing to show. */
export type TulisWaktu = (nilai: string | Date | null | undefined) => string | null;

interface RejectReasonBannerProps {
  note?: string | null;
  byName?: string | null;
  at?: string | null;
  waktu?: TulisWaktu;
}

/** Who has sent a report back, when, and why. */
export function RejectReasonBanner({ note, byName, at, waktu = formatDateTime }: RejectReasonBannerProps) {
  const gaya = gayaTolak(useWarna());
  const beralasan = !!note?.trim();
  return (
    <Kartu style={gaya.kartu}>
      <View style={gaya.kepala}>
        <UbinIkon Icon={ShieldAlert} nada="bahaya" />
        <View style={gaya.judul}>
          <Text variant="subjudul" warna="bahayaTeks" role="heading">
            Laporan Ditolak
          </Text>
          <Text variant="keterangan" warna="sekunder">
            {[byName, waktu(at)].filter(Boolean).join(' · ') || 'Perlu revisi'}
          </Text>
        </View>
      </View>
      <View style={gaya.alasan}>
        <Text variant="rubrik" warna="bahayaTeks">
          ALASAN
        </Text>
        <Text variant="isi" style={!beralasan && gaya.miring}>
          {beralasan ? note : 'Tidak ada alasan tertulis dari approver.'}
        </Text>
      </View>
    </Kartu>
  );
}

const gayaTolak = buatGaya((palet) =>
  StyleSheet.create({
    kartu: { gap: spacing.lg, padding: 14, borderColor: palet.bahayaGaris, backgroundColor: palet.bahayaTintMuda },
    kepala: { flexDirection: 'row', alignItems: 'center', gap: spacing.lg },
    judul: { flex: 1 },
    alasan: { gap: 2, paddingLeft: spacing.lg, borderLeftWidth: 3, borderLeftColor: palet.bahaya },
    miring: { fontStyle: 'italic' },
  }),
);
