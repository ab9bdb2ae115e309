import ChevronRight from 'lucide-react-native/icons/chevron-right';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';

interface BarisTautanProps {
  /** Stands before the name, such as what the record is here. */
  awal: ReactNode;
  nama: string;
  keterangan?: string | null;
  ujung?: ReactNode;
  /** Only the rows after the first have a line above them. */
  pertama: boolean;
  /** Is left out for what has no screen of its own. */
  onPress?: () => void;
}

/** A row of a detail's card that leads to another record. Its list leaves no gap between rows. */
export function BarisTautan({ awal, nama, keterangan, ujung, pertama, onPress }: BarisTautanProps) {
  const { garisHalus, abu } = useWarna();
  const style = [gaya.baris, !pertama && { borderTopWidth: 1, borderTopColor: garisHalus }];
  const isi = (
    <>
      {awal}
      <View style={gaya.isi}>
        <Text variant="label" warna={onPress ? 'aksen' : 'teks'} numberOfLines={1}>
          {nama}
        </Text>
        {keterangan ? (
          <Text variant="keterangan" numberOfLines={1}>
            {keterangan}
          </Text>
        ) : null}
      </View>
      {ujung}
      {onPress && <ChevronRight size={16} color={abu[400]} />}
    </>
  );
  if (!onPress) return <View style={style}>{isi}</View>;
  return (
    <Sentuh onPress={onPress} style={style}>
      {isi}
    </Sentuh>
  );
}

const gaya = StyleSheet.create({
  baris: { flexDirection: 'row', alignItems: 'center', gap: spacing.md, minHeight: 48, paddingVertical: spacing.sm },
  isi: { flex: 1 },
});
