import CircleAlert from 'lucide-react-native/icons/circle-alert';
import CircleCheck from 'lucide-react-native/icons/circle-check';
import CloudUpload from 'lucide-react-native/icons/cloud-upload';
import { StyleSheet, View } from 'react-native';

import { ACCEPTED, GIVEN_UP } from '@/shared/mutation-queue/row';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';
import { gabungTeks } from '@/shared/util/teks';

import type { StatusKirim } from '../../aturan/status-kirim';

/** Whether the server has a result. */
export const sudahTerkirim = (status: StatusKirim | null): boolean => status?.status === ACCEPTED || !status;

/** How far a result has got on its way to the server. Null means that it has arrived. */
export function LencanaKirim({ status }: { status: StatusKirim | null }) {
  const { ok, bahaya, biru } = useWarna();
  if (sudahTerkirim(status)) return <Lencana Icon={CircleCheck} teks="Terkirim" color={ok} />;
  if (status && GIVEN_UP.includes(status.status)) {
    return <Lencana Icon={CircleAlert} teks={gabungTeks(': ', ['Ditolak', status.last_error])} color={bahaya} />;
  }
  return <Lencana Icon={CloudUpload} teks="Menunggu kirim" color={biru[700]} />;
}

function Lencana({ Icon, teks, color }: { Icon: typeof CircleCheck; teks: string; color: string }) {
  return (
    <View style={gaya.lencana}>
      <Icon size={13} color={color} />
      <Text variant="keterangan" numberOfLines={2} style={[gaya.teks, { color }]}>
        {teks}
      </Text>
    </View>
  );
}

const gaya = StyleSheet.create({
  // The reason of a refusal wraps also where the badge stands in a row that wraps.
  lencana: { maxWidth: '100%', flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
  teks: { flexShrink: 1, fontWeight: '600' },
});
