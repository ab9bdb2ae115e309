import { StyleSheet, View } from 'react-native';

import { FotoQueueBadge } from './FotoQueueBadge';
import { PendingWorkflowBadge } from './PendingWorkflowBadge';

/** Shows, on a report's detail screen, its changes and photos that haven't been sent. */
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
