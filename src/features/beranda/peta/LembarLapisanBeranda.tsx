import Briefcase from 'lucide-react-native/icons/briefcase';
import Building from 'lucide-react-native/icons/building';
import { useImperativeHandle, useState, type Ref } from 'react';

import { LembarJenisPeta } from '@/components/map/LembarJenisPeta';
import type { MapType, PilihanPeta } from '@/shared/map/jenis-peta';

import type { LayerOption } from '../lapisan/aset/opsi';
import type { SaringanLayer } from './BagianLayer';
import { LembarLayer } from './LembarLayer';

export type LembarLapisan = 'pekerjaan' | 'aset' | 'peta';

export interface LembarLapisanHandle {
  /** Opens a sheet in place of the one that is open, or with null only closes that. */
  buka: (lembar: LembarLapisan | null) => void;
}

type Layer = ReadonlySet<string>;

interface LembarLapisanBerandaProps extends Pick<SaringanLayer, 'filterDimensions' | 'filters' | 'onFilterChange'> {
  ref?: Ref<LembarLapisanHandle>;
  /** The layers that this user may see. */
  accessiblePekerjaan: readonly LayerOption[];
  layerPekerjaan: Layer;
  onLayerPekerjaanChange: (layer: Layer) => void;
  filterDataPekerjaan: SaringanLayer['filterData'];
  accessibleAset: readonly LayerOption[];
  layerAset: Layer;
  onLayerAsetChange: (layer: Layer) => void;
  filterDataAset: SaringanLayer['filterData'];
  mapType: MapType;
  onMapTypeChange: (jenis: PilihanPeta) => void;
}

/** The sheets behind the full home's map buttons, of which at most one is open. */
export function LembarLapisanBeranda({ ref, ...props }: LembarLapisanBerandaProps) {
  const [terbuka, setTerbuka] = useState<LembarLapisan | null>(null);
  useImperativeHandle(ref, () => ({ buka: setTerbuka }), []);
  const onClose = () => setTerbuka(null);
  const { filterDimensions, filters, onFilterChange } = props;
  const saringan = { filterDimensions, filters, onFilterChange };
  return (
    <>
      <LembarLayer
        visible={terbuka === 'pekerjaan'}
        onClose={onClose}
        title="Layer Pekerjaan"
        Icon={Briefcase}
        options={props.accessiblePekerjaan}
        selected={props.layerPekerjaan}
        onChange={props.onLayerPekerjaanChange}
        filterData={props.filterDataPekerjaan}
        {...saringan}
      />
      <LembarLayer
        visible={terbuka === 'aset'}
        onClose={onClose}
        title="Layer Aset"
        Icon={Building}
        options={props.accessibleAset}
        selected={props.layerAset}
        onChange={props.onLayerAsetChange}
        filterData={props.filterDataAset}
        {...saringan}
      />
      <LembarJenisPeta
        visible={terbuka === 'peta'}
        onClose={onClose}
        value={props.mapType}
        onChange={props.onMapTypeChange}
      />
    </>
  );
}
