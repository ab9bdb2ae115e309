/*
 * Turns a list of optional sentences into a bulleted card under a title and a period. The entries
 * are filtered first, and both the early exit and the rendering work on what remains.
 */
import { StyleSheet, View } from 'react-native';

import { KartuDetail } from '@/components/detail/KartuDetail';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';

interface PengantarProps {
  judul: string;
  periode: string;
  /** Empty ones are left out. */
  kalimat: readonly (string | false | null)[];
}

/** The figures of a tab in words. Without a sentence there is no card. */
export function Pengantar({ judul, periode, kalimat }: PengantarProps) {
  // Lets conditional entries such as `x > 0 && '...'` be passed as they are. Each sentence left is
  // also its own React key, so two equal ones would clash.
  const isi = kalimat.filter((satu) => typeof satu === 'string' && satu !== '');
  if (isi.length === 0) return null;
  return (
    <KartuDetail judul={judul} keterangan={periode}>
      <View style={gaya.isi}>
        {isi.map((satu) => (
          <View key={String(satu)} style={gaya.butir}>
            <Text variant="label" warna="pudar">
              •
            </Text>
            <Text variant="label" warna="sekunderLembut" style={gaya.teks}>
              {satu}
            </Text>
          </View>
        ))}
      </View>
    </KartuDetail>
  );
}

const gaya = StyleSheet.create({
  isi: { gap: spacing.sm },
  butir: { flexDirection: 'row', gap: spacing.md },
  teks: { flex: 1, fontWeight: '400' },
});
