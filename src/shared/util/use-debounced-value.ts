import { useEffect, useState } from 'react';

/**
 * The value as it was when it last stood still for this long, such as a search text after a pause in typing. Until then it
 * is the first value, or the one that is given for the beginning.
 */
export function useDebouncedValue<Nilai>(nilai: Nilai, jedaMs: number, awal = nilai): Nilai {
  const [tertunda, setTertunda] = useState(awal);
  useEffect(() => {
    const timer = setTimeout(() => setTertunda(nilai), jedaMs);
    return () => clearTimeout(timer);
  }, [nilai, jedaMs]);
  return tertunda;
}
