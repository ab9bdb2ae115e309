import Building from 'lucide-react-native/icons/building';

import type { KontrolPeta } from './kontrol';
import { LembarLayer } from './LembarLayer';

interface LembarAsetProps {
  visible: boolean;
  onClose: () => void;
  kontrol: KontrolPeta;
}

/** Switches and narrows the asset layers, which both homes share. */
export function LembarAset({ visible, onClose, kontrol }: LembarAsetProps) {
  return (
    <LembarLayer
      visible={visible}
      onClose={onClose}
      title="Layer Aset"
      Icon={Building}
      options={kontrol.opsiAset}
      selected={kontrol.layerBoleh}
      onChange={kontrol.ubahLayerAset}
      filterDimensions={kontrol.dims}
      filterData={kontrol.filterData}
      filters={kontrol.filters}
      onFilterChange={kontrol.ubahFilter}
    />
  );
}
