import Map from 'lucide-react-native/icons/map';
import { useState } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';

import type { MapType, PilihanPeta } from '@/shared/map/jenis-peta';
import { GlassBg, GlassEdge } from '@/shared/ui/kaca';
import { useWarna } from '@/shared/ui/tema';

import { LembarJenisPeta } from './LembarJenisPeta';

const UKURAN = 38;

interface MapTypeToggleProps {
  value: MapType;
  onChange: (key: PilihanPeta) => void;
  bottom?: number;
  /** In the flow of its parent instead of over the map's lower right corner. */
  inline?: boolean;
}

export function MapTypeToggle({ value, onChange, bottom = 110, inline = false }: MapTypeToggleProps) {
  const palet = useWarna();
  const [terbuka, setTerbuka] = useState(false);
  return (
    <>
      <Pressable
        role="button"
        aria-label="Jenis peta"
        hitSlop={4}
        onPress={() => setTerbuka(true)}
        style={({ pressed }) => [gaya.tombol, !inline && [gaya.mengambang, { bottom }], pressed && gaya.ditekan]}
      >
        <GlassBg radius={UKURAN / 2} />
        <GlassEdge radius={UKURAN / 2} />
        <View>
          <Map size={18} color={palet.aksen} />
        </View>
      </Pressable>
      <LembarJenisPeta visible={terbuka} onClose={() => setTerbuka(false)} value={value} onChange={onChange} />
    </>
  );
}

const gaya = StyleSheet.create({
  tombol: { width: UKURAN, height: UKURAN, alignItems: 'center', justifyContent: 'center' },
  mengambang: { position: 'absolute', right: 16 },
  ditekan: { opacity: 0.8 },
});
