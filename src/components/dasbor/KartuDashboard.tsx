import type { ReactNode } from 'react';
import { StyleSheet, View, type StyleProp, type TextStyle } from 'react-native';

import { RADIUS_KARTU } from '@/components/daftar/ukuran';
import { Kartu, type KartuProps } from '@/shared/ui/Kartu';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';

/** The surface of every block of a dashboard. Blocks that reach its edges ask for `padding: 0`. */
export function KartuDasbor({ style, ...kartu }: KartuProps) {
  return <Kartu style={[gaya.kartu, style]} {...kartu} />;
}

/** The title of a dashboard's section. */
export function JudulBagian({ children, style }: { children: ReactNode; style?: StyleProp<TextStyle> }) {
  return (
    <Text role="heading" warna="sekunder" style={[gaya.judul, style]}>
      {children}
    </Text>
  );
}

/** A card with a title, and a remark at the title's right. */
export function KartuDashboard({ judul, kanan, children }: { judul: string; kanan?: ReactNode; children: ReactNode }) {
  return (
    <KartuDasbor>
      <View style={gaya.kepala}>
        <JudulBagian style={gaya.menyusut}>{judul.toUpperCase()}</JudulBagian>
        {kanan ? (
          <Text variant="keterangan" style={gaya.kanan}>
            {kanan}
          </Text>
        ) : null}
      </View>
      {children}
    </KartuDasbor>
  );
}

/** The line under a chart's title: its total, or in the accent what is selected. */
export function TajukGrafik({ memilih, children }: { memilih: boolean; children: string }) {
  return (
    <Text
      warna={memilih ? 'aksen' : 'redup'}
      numberOfLines={1}
      adjustsFontSizeToFit
      minimumFontScale={0.8}
      style={[gaya.tajuk, memilih && gaya.tebal]}
    >
      {children}
    </Text>
  );
}

export const AJAKAN_SARING = ' · ketuk untuk saring';

const gaya = StyleSheet.create({
  kartu: { gap: spacing.md, padding: spacing.lg, borderRadius: RADIUS_KARTU, overflow: 'hidden' },
  kepala: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: spacing.md },
  menyusut: { flexShrink: 1 },
  kanan: { flexGrow: 1, flexShrink: 1, textAlign: 'right' },
  judul: { fontSize: 12, lineHeight: 17, fontWeight: '700', letterSpacing: 0.3 },
  tajuk: { fontSize: 12.5, lineHeight: 17, fontWeight: '500', fontVariant: ['tabular-nums'], letterSpacing: -0.2 },
  tebal: { fontWeight: '700' },
});
