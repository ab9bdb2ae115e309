import { useState } from 'react';

/** A choice that starts anew each time its sheet opens. */
export function useTiapBuka<Nilai>(visible: boolean, awal: Nilai): [Nilai, (nilai: Nilai) => void] {
  const [isi, setIsi] = useState({ visible, nilai: awal });
  if (isi.visible !== visible) setIsi({ visible, nilai: visible ? awal : isi.nilai });
  return [isi.nilai, (nilai) => setIsi({ visible, nilai })];
}
