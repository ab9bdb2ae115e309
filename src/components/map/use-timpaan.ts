import { useState } from 'react';

/** A value of the component's own, which counts until what its parent says changes, even if it changes back later. */
export function useTimpaan<Nilai>(propSaat: unknown): [{ nilai: Nilai } | null, (nilai: Nilai) => void] {
  const [timpaan, setTimpaan] = useState<{ nilai: Nilai; propSaat: unknown } | null>(null);
  const berlaku = timpaan?.propSaat === propSaat ? timpaan : null;
  if (timpaan && !berlaku) setTimpaan(null);
  return [berlaku, (nilai) => setTimpaan({ nilai, propSaat })];
}
