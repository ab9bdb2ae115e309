import Building2 from 'lucide-react-native/icons/building-2';

import { LembarJenisPeta } from '@/components/map/LembarJenisPeta';

import type { KontrolPeta } from './kontrol';
import { LembarLayer } from './LembarLayer';
import { PelengkapPeta } from './PelengkapPeta';

interface LembarKontrolPetaProps {
  kontrol: KontrolPeta;
  authToken: string | null;
}

/** Everything that opens behind the buttons and popups of the focus map. */
export function LembarKontrolPeta({ kontrol, authToken }: LembarKontrolPetaProps) {
  const { lembar, setLembar, mapType, ubahMapType } = kontrol;
  const tutup = () => setLembar(null);
  return (
    <>
      <LembarLayer
        visible={lembar === 'aset'}
        onClose={tutup}
        title="Layer Aset"
        Icon={Building2}
        options={kontrol.opsiAset}
        selected={kontrol.layerBoleh}
        onChange={kontrol.ubahLayerAset}
        filterDimensions={kontrol.dims}
        filterData={kontrol.filterData}
        filters={kontrol.filters}
        onFilterChange={kontrol.ubahFilter}
      />
      <LembarJenisPeta visible={lembar === 'peta'} onClose={tutup} value={mapType} onChange={ubahMapType} />
      <PelengkapPeta kontrol={kontrol} authToken={authToken} />
    </>
  );
}
