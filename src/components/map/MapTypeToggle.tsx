import Map from 'lucide-react-native/icons/map';
import { useState } from 'react';
import { StyleSheet } from 'react-native';

import type { MapType, PilihanPeta } from '@/shared/map/jenis-peta';

import { LembarJenisPeta } from './LembarJenisPeta';
import { TombolPeta } from './TombolPeta';

const UKURAN = 38;

interface MapTypeToggleProps {
  value: MapType;
  onChange: (key: PilihanPeta) => void;
  bottom?: number;
  /** In the flow of its parent instead of over the map's lower right corner. */
  inline?: boolean;
}

export function MapTypeToggle({ value, onChange, bottom = 110, inline = false }: MapTypeToggleProps) {
  const [terbuka, setTerbuka] = useState(false);
  return (
    <>
      <TombolPeta
        Icon={Map}
        label="Jenis peta"
        sisi={UKURAN}
        ukuranIkon={18}
        onPress={() => setTerbuka(true)}
        style={!inline && [gaya.mengambang, { bottom }]}
      />
      <LembarJenisPeta visible={terbuka} onClose={() => setTerbuka(false)} value={value} onChange={onChange} />
    </>
  );
}

const gaya = StyleSheet.create({
  mengambang: { position: 'absolute', right: 16 },
});
