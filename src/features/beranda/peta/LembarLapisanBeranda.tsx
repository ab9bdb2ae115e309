import Briefcase from 'lucide-react-native/icons/briefcase';
import { useImperativeHandle, useState, type Ref } from 'react';

import { LembarJenisPeta } from '@/components/map/LembarJenisPeta';

import type { LayerOption } from '../lapisan/aset/opsi';
import type { SaringanLayer } from './BagianLayer';
import type { KontrolPeta } from './kontrol';
import { LembarAset } from './LembarAset';
import { LembarLayer } from './LembarLayer';

export type LembarLapisan = 'pekerjaan' | 'aset' | 'peta';

export interface LembarLapisanHandle {
  /** Opens a sheet in place of the one that is open, or with null only closes that. */
  buka: (lembar: LembarLapisan | null) => void;
}

interface LembarLapisanBerandaProps {
  ref?: Ref<LembarLapisanHandle>;
  kontrol: KontrolPeta;
  /** The layers of work that this user may see, and the keys of those that are on. */
  accessiblePekerjaan: readonly LayerOption[];
  layerPekerjaan: ReadonlySet<string>;
  onLayerPekerjaanChange: (layer: ReadonlySet<string>) => void;
  filterDataPekerjaan: SaringanLayer['filterData'];
}

/** The sheets behind the full home's map buttons, of which at most one is open. */
export function LembarLapisanBeranda({ ref, kontrol, ...pekerjaan }: LembarLapisanBerandaProps) {
  const [terbuka, setTerbuka] = useState<LembarLapisan | null>(null);
  useImperativeHandle(ref, () => ({ buka: setTerbuka }), []);
  const onClose = () => setTerbuka(null);
  const { layer, mapType, ubahMapType } = kontrol;
  return (
    <>
      <LembarLayer
        visible={terbuka === 'pekerjaan'}
        onClose={onClose}
        title="Layer Pekerjaan"
        Icon={Briefcase}
        options={pekerjaan.accessiblePekerjaan}
        selected={pekerjaan.layerPekerjaan}
        onChange={pekerjaan.onLayerPekerjaanChange}
        filterData={pekerjaan.filterDataPekerjaan}
        filterDimensions={layer.dims}
        filters={layer.filters}
        onFilterChange={layer.ubahFilter}
      />
      <LembarAset visible={terbuka === 'aset'} onClose={onClose} layer={layer} />
      <LembarJenisPeta visible={terbuka === 'peta'} onClose={onClose} value={mapType} onChange={ubahMapType} />
    </>
  );
}
