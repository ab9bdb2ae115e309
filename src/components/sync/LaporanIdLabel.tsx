import type { StyleProp, TextStyle } from 'react-native';

import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';

interface Props {
  idLaporan?: string | null;
  /** The server hasn't numbered the report yet. */
  pending?: boolean;
  draft?: boolean;
  style?: StyleProp<TextStyle>;
}

/** The number of a report, or why it has none. */
export function LaporanIdLabel({ idLaporan, pending = false, draft = false, style }: Props) {
  const { slate, biru } = useWarna();
  if (!draft && !pending && idLaporan?.trim()) {
    return (
      <Text warna="redup" numberOfLines={1} style={style}>
        {idLaporan}
      </Text>
    );
  }
  return (
    <Text numberOfLines={1} style={[style, { fontWeight: '700', color: draft ? slate[500] : biru[500] }]}>
      {draft ? 'Draft · belum diajukan' : 'Menunggu sinkronisasi…'}
    </Text>
  );
}
