import { memo } from 'react';

import { LembarJenisPeta } from '@/components/map/LembarJenisPeta';

import type { KontrolPeta } from './kontrol';
import { LembarAset } from './LembarAset';
import { PelengkapPeta } from './PelengkapPeta';

interface LembarKontrolPetaProps {
  kontrol: KontrolPeta;
  authToken: string | null;
}

/** Everything that opens behind the buttons and popups of the focus map. */
export const LembarKontrolPeta = memo(function LembarKontrolPeta({ kontrol, authToken }: LembarKontrolPetaProps) {
  const { layer, lembar, setLembar, mapType, ubahMapType } = kontrol;
  const tutup = () => setLembar(null);
  return (
    <>
      <LembarAset visible={lembar === 'aset'} onClose={tutup} layer={layer} />
      <LembarJenisPeta visible={lembar === 'peta'} onClose={tutup} value={mapType} onChange={ubahMapType} />
      <PelengkapPeta kontrol={kontrol} authToken={authToken} />
    </>
  );
});
