import Building from 'lucide-react-native/icons/building';

import { useHasilAset } from '../lapisan/aset/hasil';
import type { LayerAset } from '../lapisan/aset/use-layer-aset';
import { LembarLayer } from './LembarLayer';

interface LembarAsetProps {
  visible: boolean;
  onClose: () => void;
  layer: LayerAset;
}

/** Switches and narrows the asset layers, which both homes share. */
export function LembarAset({ visible, onClose, layer }: LembarAsetProps) {
  const filterData = useHasilAset(({ asetFilterData }) => asetFilterData);
  return (
    <LembarLayer
      visible={visible}
      onClose={onClose}
      title="Layer Aset"
      Icon={Building}
      options={layer.opsiAset}
      selected={layer.layerBoleh}
      onChange={layer.ubahLayerAset}
      filterDimensions={layer.dims}
      filterData={filterData}
      filters={layer.filters}
      onFilterChange={layer.ubahFilter}
    />
  );
}
