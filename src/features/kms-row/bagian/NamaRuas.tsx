import { View } from 'react-native';

import { Text } from '@/shared/ui/Text';

import type { RuasKirim } from '../ruas';

/** A segment's name on at most so many lines, over its feeder and zone. */
export function NamaRuas({ ruas: { penyulang, zona, segmen }, baris }: { ruas: RuasKirim; baris: number }) {
  return (
    <View>
      <Text variant="subjudul" numberOfLines={baris}>
        {segmen || '—'}
      </Text>
      <Text variant="keterangan" numberOfLines={1}>
        {[penyulang, zona].filter(Boolean).join(' › ') || '—'}
      </Text>
    </View>
  );
}
