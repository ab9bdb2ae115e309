import type { KontrolPeta } from './kontrol';
import { LembarPekerjaanGardu } from './LembarPekerjaanGardu';
import { LightboxMarker } from './LightboxMarker';

/** What both homes have behind the popups of their map. */
export function PelengkapPeta({ kontrol, authToken }: { kontrol: KontrolPeta; authToken: string | null }) {
  const { role, fokus, garduRef, lightboxRef } = kontrol;
  return (
    <>
      <LembarPekerjaanGardu ref={garduRef} role={role} fokus={fokus} />
      <LightboxMarker ref={lightboxRef} authToken={authToken} />
    </>
  );
}
