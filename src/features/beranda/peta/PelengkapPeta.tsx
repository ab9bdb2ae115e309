import { lazy, memo, Suspense } from 'react';

import { useDebouncedValue } from '@/shared/util/use-debounced-value';
import { useSesudahTenang } from '@/shared/util/use-sesudah-tenang';

import { useBertanya } from '../use-bertanya';
import type { KontrolPeta } from './kontrol';
import { LembarPekerjaanGardu } from './LembarPekerjaanGardu';
import { LightboxMarker } from './LightboxMarker';

/** Loads when a layer is on for the first time, but not before the home's bars are there. */
const PemasokAset = lazy(() =>
  import('../lapisan/aset/PemasokAset').then(
    (modul) => ({ default: modul.PemasokAset }),
    () => ({ default: () => null }),
  ),
);

/** Several layers that are switched one after the other are read together. */
const JEDA_LAYER_MS = 200;

interface PelengkapPetaProps {
  kontrol: KontrolPeta;
  authToken: string | null;
}

/** What both homes have behind their map: the asset layers' data, and what opens from popups. */
export const PelengkapPeta = memo(function PelengkapPeta({ kontrol, authToken }: PelengkapPetaProps) {
  const { role, fokus, garduRef, lightboxRef, butuhGarduLain } = kontrol;
  const { layerBoleh, filters, dims } = kontrol.layer;
  const aktif = useDebouncedValue(layerBoleh, JEDA_LAYER_MS);
  const bertanya = useBertanya();
  const dipakai = useSesudahTenang() && (aktif.size > 0 || butuhGarduLain);
  return (
    <>
      {dipakai && (
        <Suspense>
          <PemasokAset
            aktif={aktif}
            butuhGarduLain={butuhGarduLain}
            bertanya={bertanya}
            role={role}
            filters={filters}
            dims={dims}
          />
        </Suspense>
      )}
      <LembarPekerjaanGardu ref={garduRef} role={role} fokus={fokus} />
      <LightboxMarker ref={lightboxRef} authToken={authToken} />
    </>
  );
});
