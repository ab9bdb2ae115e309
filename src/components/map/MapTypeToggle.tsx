import Map from 'lucide-react-native/icons/map';
import { useState } from 'react';

import type { MapType, PilihanPeta } from '@/shared/map/jenis-peta';

import { LembarJenisPeta } from './LembarJenisPeta';
import { TombolPeta } from './TombolPeta';

const UKURAN = 38;

interface MapTypeToggleProps {
  value: MapType;
  onChange: (key: PilihanPeta) => void;
}

export function MapTypeToggle({ value, onChange }: MapTypeToggleProps) {
  const [terbuka, setTerbuka] = useState(false);
  return (
    <>
      <TombolPeta Icon={Map} label="Jenis peta" sisi={UKURAN} ukuranIkon={18} onPress={() => setTerbuka(true)} />
      <LembarJenisPeta visible={terbuka} onClose={() => setTerbuka(false)} value={value} onChange={onChange} />
    </>
  );
}
