import { useEffect, useState } from 'react';

/** Whether something shows or is still going: it takes this long to slide or fold away, and can be unmounted then. */
export function useSampaiHilang(tampak: boolean, hilangMs: number): boolean {
  const [terpasang, setTerpasang] = useState(tampak);
  if (tampak && !terpasang) setTerpasang(true);
  useEffect(() => {
    if (tampak) return;
    const timer = setTimeout(() => setTerpasang(false), hilangMs);
    return () => clearTimeout(timer);
  }, [tampak, hilangMs]);
  return terpasang;
}
