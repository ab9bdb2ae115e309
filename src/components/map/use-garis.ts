import { useEffect, useMemo, useState } from 'react';

import { BARIS_PER_LANGKAH, langkahDemiLangkah, sekaligus, type Bertahap } from '@/shared/util/bertahap';

/**
 * What a map draws of its lines. Thousands are prepared in many small tasks, and meanwhile the map keeps those before.
 * `susun` must be a constant.
 */
export function useGaris<Garis, Data>(
  lines: readonly Garis[],
  susun: (lines: readonly Garis[]) => Bertahap<Data>,
): Data {
  const sedikit = lines.length <= BARIS_PER_LANGKAH;
  const langsung = useMemo(() => (sedikit ? sekaligus(susun(lines)) : null), [sedikit, lines, susun]);
  const [terakhir, setTerakhir] = useState(() => langsung ?? sekaligus(susun([])));
  if (langsung !== null && langsung !== terakhir) setTerakhir(langsung);
  useEffect(() => {
    if (sedikit) return;
    const batal = new AbortController();
    langkahDemiLangkah(susun(lines), batal.signal).then(
      (data) => data !== null && setTerakhir(data),
      (galat: unknown) =>
        setTerakhir(() => {
          throw galat;
        }),
    );
    return () => batal.abort();
  }, [sedikit, lines, susun]);
  return langsung ?? terakhir;
}
