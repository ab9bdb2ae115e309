import type { LucideIcon } from 'lucide-react-native';
import { type ReactNode, useRef } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';

import { PALET_TERANG as warna } from '@/shared/ui/palet';
import { Text } from '@/shared/ui/Text';

interface KerangkaLangkahProps {
  Icon: LucideIcon;
  nada: keyof typeof NADA;
  /** For the end of the way. */
  besar?: boolean;
  judul: string;
  penjelasan: ReactNode;
  /** Fields, messages and buttons. */
  children: ReactNode;
}

const NADA = {
  hijau: { ikon: warna.ok, latar: warna.okTint },
  biru: { ikon: warna.aksen, latar: warna.infoTint },
  jingga: { ikon: warna.kuning[600], latar: warna.pendingTint },
};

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
        <View style={[gaya.lingkaran, besar && gaya.lingkaranBesar, { backgroundColor: NADA[nada].latar }]}>
          <Icon size={besar ? 44 : 28} color={NADA[nada].ikon} />
        </View>
        <Text accessibilityRole="header" style={gaya.judul}>
          {judul}
        </Text>
        <Text style={gaya.penjelasan}>{penjelasan}</Text>
      </View>
      {children}
    </ScrollView>
  );
}

const gaya = StyleSheet.create({
  gulir: { flexGrow: 0 },
  isi: { gap: 14, paddingHorizontal: 20 },
  kepala: { alignItems: 'center', paddingTop: 16, paddingBottom: 4 },
  lingkaran: { width: 60, height: 60, borderRadius: 30, alignItems: 'center', justifyContent: 'center' },
  lingkaranBesar: { width: 88, height: 88, borderRadius: 44 },
  judul: { marginTop: 12, fontSize: 18, lineHeight: 24, fontWeight: '700', textAlign: 'center', color: warna.teks },
  penjelasan: { marginTop: 4, fontSize: 13, lineHeight: 19, textAlign: 'center', color: warna.redup },
});
