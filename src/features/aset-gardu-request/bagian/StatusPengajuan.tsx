import { StyleSheet, View } from 'react-native';

import { TeksStatus } from '@/components/daftar/Baris';
import { RejectReasonBanner } from '@/components/detail/RejectReasonBanner';
import { penolakanTerakhir } from '@/shared/laporan/rekaman';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';

import { STATUS_LABEL_ID, type RequestStatus } from '../aturan/model';
import type { AsetGarduRequest } from '../rekaman';
import { WARNA_STATUS, warnaStatusRequest } from '../warna';

export const StatusPengajuanTeks = ({ status }: { status: RequestStatus }) => (
  <TeksStatus label={STATUS_LABEL_ID[status]} warna={WARNA_STATUS[status]} />
);

export function PilStatusPengajuan({ status }: { status: RequestStatus }) {
  const { bg, fg, dot } = warnaStatusRequest(useWarna())[status];
  return (
    <View style={[gaya.pil, { backgroundColor: bg }]}>
      <View style={[gaya.titik, { backgroundColor: dot }]} />
      <Text variant="keterangan" numberOfLines={1} style={[gaya.label, { color: fg }]}>
        {STATUS_LABEL_ID[status]}
      </Text>
    </View>
  );
}

/** Why the approver has refused a request, for as long as it is refused. */
export function AlasanTolakPengajuan({ pengajuan }: { pengajuan: AsetGarduRequest }) {
  const { status, rejectReason, verifiedByName, workflowHistory } = pengajuan;
  if (status !== 'REJECT') return null;
  return <RejectReasonBanner note={rejectReason} byName={verifiedByName} at={penolakanTerakhir(workflowHistory)?.at} />;
}

const gaya = StyleSheet.create({
  pil: {
    flexDirection: 'row',
    alignItems: 'center',
    alignSelf: 'flex-start',
    gap: 5,
    paddingHorizontal: spacing.md,
    paddingVertical: 3,
    borderRadius: radius.full,
  },
  titik: { width: 6, height: 6, borderRadius: 3 },
  label: { fontWeight: '600' },
});
