import { useState } from 'react';

/** The last thing that a sheet was given. With it the sheet keeps its content while it slides out. */
export function useIsiTerakhir<Isi>(isi: Isi | null | undefined): Isi | null {
  const [terakhir, setTerakhir] = useState<Isi | null>(isi ?? null);
  if (isi !== null && isi !== undefined && isi !== terakhir) setTerakhir(isi);
  return isi ?? terakhir;
}
