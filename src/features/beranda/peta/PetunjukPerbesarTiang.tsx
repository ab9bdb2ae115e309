import ZoomIn from 'lucide-react-native/icons/zoom-in';
import { useImperativeHandle, useState, type Ref } from 'react';
import { StyleSheet, View } from 'react-native';

import { GlassBg, GlassEdge, RADIUS_MENGAMBANG } from '@/shared/ui/kaca';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { fontSize } from '@/shared/ui/token';

import { BAYANGAN_BILAH } from '../warna';

export interface PetunjukTiangHandle {
  /** Whether the map hides its poles at the present zoom. */
  setTersembunyi: (tersembunyi: boolean) => void;
}

interface PetunjukPerbesarTiangProps {
  ref?: Ref<PetunjukTiangHandle>;
  /** The layer of poles is on. */
  aktif: boolean;
  onPerbesar: () => void;
}

/** Says that the map is too far away to show its many poles, and brings it near enough. */
export function PetunjukPerbesarTiang({ ref, aktif, onPerbesar }: PetunjukPerbesarTiangProps) {
  const { aksen } = useWarna();
  const [tersembunyi, setTersembunyi] = useState(false);
  useImperativeHandle(ref, () => ({ setTersembunyi }), []);
  if (!aktif || !tersembunyi) return null;
  return (
    <Sentuh onPress={onPerbesar} style={gaya.chip}>
      <GlassBg radius={RADIUS_MENGAMBANG} />
      <GlassEdge radius={RADIUS_MENGAMBANG} />
      {/* In a browser, a picture that stands by itself would lie below the glass. */}
      <View style={gaya.isi}>
        <ZoomIn size={13} color={aksen} />
        <Text warna="aksen" numberOfLines={1} style={gaya.teks}>
          Perbesar untuk melihat tiang
        </Text>
      </View>
    </Sentuh>
  );
}

const gaya = StyleSheet.create({
  chip: {
    height: 36,
    justifyContent: 'center',
    paddingHorizontal: 12,
    borderRadius: RADIUS_MENGAMBANG,
    boxShadow: BAYANGAN_BILAH,
  },
  isi: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  teks: { fontSize: fontSize.hint, fontWeight: '600' },
});
