import { useState } from 'react';

/** Whether a condition holds, or has held since the component was mounted: for what is built late and then stays. */
export function usePernah(kondisi: boolean): boolean {
  const [pernah, setPernah] = useState(kondisi);
  if (kondisi && !pernah) setPernah(true);
  return pernah;
}
