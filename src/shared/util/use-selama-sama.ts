import { useState } from 'react';

import { samaDangkal } from './pembanding';

/** The object of an earlier drawing, for as long as all its members are the same. */
export function useSelamaSama<Isi extends object>(isi: Isi): Isi {
  const [tetap, setTetap] = useState(isi);
  if (samaDangkal(tetap, isi)) return tetap;
  setTetap(isi);
  return isi;
}
