import { useEffect, useState } from 'react';

/** The value as it was when it last stood still for this long, such as a search text after a pause in typing. */
export function useTertunda<Nilai>(nilai: Nilai, jedaMs: number): Nilai {
  const [tertunda, setTertunda] = useState(nilai);
  useEffect(() => {
    const timer = setTimeout(() => setTertunda(nilai), jedaMs);
    return () => clearTimeout(timer);
  }, [nilai, jedaMs]);
  return tertunda;
}
