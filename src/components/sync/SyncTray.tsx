import { StyleSheet, View } from 'react-native';

import { FotoQueueBadge } from './FotoQueueBadge';
import { PendingWorkflowBadge } from './PendingWorkflowBadge';

/** On a report's own screen: all of it that is still on the phone. */
export function SyncTray({ laporanId }: { laporanId: string }) {
  return (
    <View style={gaya.baris}>
      <PendingWorkflowBadge laporanId={laporanId} />
      <FotoQueueBadge laporanId={laporanId} />
    </View>
  );
}

const gaya = StyleSheet.create({
  baris: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'flex-end', gap: 6 },
});
