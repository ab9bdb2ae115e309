import { useState } from 'react';

/** A value of the component's own, which counts until what its parent says changes, even if it changes back later. */
export function useTimpaan<Nilai>(kataInduk: unknown): [{ nilai: Nilai } | null, (nilai: Nilai) => void] {
  const [timpaan, setTimpaan] = useState<{ nilai: Nilai; kataInduk: unknown } | null>(null);
  const berlaku = timpaan?.kataInduk === kataInduk ? timpaan : null;
  if (timpaan && !berlaku) setTimpaan(null);
  return [berlaku, (nilai) => setTimpaan({ nilai, kataInduk })];
}
