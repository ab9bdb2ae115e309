import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { spacing } from '@/shared/ui/token';

import { FotoQueueBadge } from './FotoQueueBadge';
import { PendingWorkflowBadge } from './PendingWorkflowBadge';

interface Props {
  laporanId: string;
  children?: ReactNode;
}

/** Shows, above the cards of a report's detail, its changes and photos that haven't been sent. */
export function SyncTray({ laporanId, children }: Props) {
  return (
    <View style={gaya.baris}>
      <PendingWorkflowBadge laporanId={laporanId} />
      <FotoQueueBadge laporanId={laporanId} />
      {children && <View style={gaya.kartu}>{children}</View>}
    </View>
  );
}

const gaya = StyleSheet.create({
  // While nothing waits, the cards are the only line, and no gap stands above them.
  baris: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'flex-end', gap: 6 },
  kartu: { width: '100%', gap: spacing.md },
});
