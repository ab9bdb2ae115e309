import { useEffect, useMemo, useState } from 'react';

import { BARIS_PER_LANGKAH, langkahDemiLangkah, sekaligus, type Bertahap } from './bertahap';

/**
 * What `susun` makes of a list. Thousands of rows are prepared in many small tasks, and until all is there, the result before
 * them stays. `susun` must keep its identity while it makes the same of the same list.
 */
export function useBertahap<Baris, Data>(
  daftar: readonly Baris[],
  susun: (daftar: readonly Baris[]) => Bertahap<Data>,
): Data {
  const sedikit = daftar.length <= BARIS_PER_LANGKAH;
  const langsung = useMemo(() => (sedikit ? sekaligus(susun(daftar)) : null), [sedikit, daftar, susun]);
  const [terakhir, setTerakhir] = useState(() => langsung ?? sekaligus(susun([])));
  if (langsung !== null && langsung !== terakhir) setTerakhir(langsung);
  useEffect(() => {
    if (sedikit) return;
    const batal = new AbortController();
    langkahDemiLangkah(susun(daftar), batal.signal).then(
      (data) => data !== null && setTerakhir(data),
      (galat: unknown) =>
        setTerakhir(() => {
          throw galat;
        }),
    );
    return () => batal.abort();
  }, [sedikit, daftar, susun]);
  return langsung ?? terakhir;
}
