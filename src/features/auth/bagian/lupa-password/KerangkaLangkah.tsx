import { type ReactNode, useRef } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';

import { UbinIkon } from '@/shared/ui/BarisItem';
import type { Ikon } from '@/shared/ui/ikon';
import type { Nada } from '@/shared/ui/nada';
import { Text } from '@/shared/ui/Text';

interface KerangkaLangkahProps {
  Icon: Ikon;
  nada: Nada;
  /** Draws a large icon, for the step that tells of the success. */
  besar?: boolean;
  judul: string;
  penjelasan: ReactNode;
  /** Fields, messages and buttons. */
  children: ReactNode;
}

/** One step: what it is about, and below that what there is to do. */
export function KerangkaLangkah({ Icon, nada, besar = false, judul, penjelasan, children }: KerangkaLangkahProps) {
  const gulir = useRef<ScrollView>(null);
  const tinggiKepala = useRef(0);
  // Where a keyboard leaves little room, the explanation gives way to the fields.
  const keIsian = () => gulir.current?.scrollTo({ y: tinggiKepala.current, animated: false });

  return (
    <ScrollView
      ref={gulir}
      onLayout={keIsian}
      onContentSizeChange={keIsian}
      keyboardShouldPersistTaps="handled"
      style={gaya.gulir}
      contentContainerStyle={gaya.isi}
    >
      <View
        onLayout={({ nativeEvent }) => {
          tinggiKepala.current = nativeEvent.layout.height;
          keIsian();
        }}
        style={gaya.kepala}
      >
        <UbinIkon Icon={Icon} nada={nada} sisi={besar ? 88 : 60} bulat />
        <Text variant="judul" role="heading" style={gaya.judul}>
          {judul}
        </Text>
        <Text variant="isi" warna="redup" style={gaya.penjelasan}>
          {penjelasan}
        </Text>
      </View>
      {children}
    </ScrollView>
  );
}

const gaya = StyleSheet.create({
  gulir: { flexGrow: 0 },
  isi: { gap: 14, paddingHorizontal: 20 },
  kepala: { alignItems: 'center', paddingTop: 16, paddingBottom: 4 },
  judul: { marginTop: 12, textAlign: 'center' },
  // The longest line needs a little more than a narrow phone has between the margins.
  penjelasan: { marginTop: 4, marginHorizontal: -8, textAlign: 'center' },
});
