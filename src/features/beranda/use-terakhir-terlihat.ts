import { useState } from 'react';

/** A value as it was when the screen could last be seen, for what stops reading while it is covered. */
export function useTerakhirTerlihat<Nilai>(nilai: Nilai, diDepan: boolean): Nilai {
  const [terakhir, setTerakhir] = useState(nilai);
  if (diDepan && terakhir !== nilai) setTerakhir(nilai);
  return diDepan ? nilai : terakhir;
}
