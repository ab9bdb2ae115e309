import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { Text } from '@/shared/ui/Text';
import { radius } from '@/shared/ui/token';

interface Props {
  ikon: ReactNode;
  teks: string | number;
  tebal?: boolean;
  /** Behind the text. */
  ujung?: ReactNode;
  warna: { teks: string; latar: string; garis: string };
  /** What it means, for whoever can't see it. */
  label?: string;
}

/** A small mark of something that is still on the phone. */
export function Pil({ ikon, teks, tebal = false, ujung, warna, label }: Props) {
  return (
    <View
      accessible={label !== undefined}
      aria-label={label}
      style={[gaya.pil, { backgroundColor: warna.latar, borderColor: warna.garis }]}
    >
      {ikon}
      <Text numberOfLines={1} style={[gaya.teks, tebal && gaya.tebal, { color: warna.teks }]}>
        {teks}
      </Text>
      {ujung}
    </View>
  );
}

const gaya = StyleSheet.create({
  pil: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    paddingHorizontal: 8,
    paddingVertical: 3,
    borderWidth: 1,
    borderRadius: radius.pill,
  },
  teks: { flexShrink: 1, fontSize: 12, lineHeight: 16, fontWeight: '600', fontVariant: ['tabular-nums'] },
  tebal: { fontWeight: '700' },
});
