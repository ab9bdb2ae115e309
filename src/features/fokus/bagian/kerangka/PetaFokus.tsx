import { useEffect, useMemo } from 'react';

import { PetaBeranda, type PetaBerandaProps } from '@/features/beranda/peta/PetaBeranda';
import { useDebouncedValue } from '@/shared/util/use-debounced-value';

import { useSorotFokus } from '../../sorot';
import type { PeristiwaKamera } from './kamera';
import type { KerangkaFokusProps } from './props';

/** A tapped row answers first. The map needs longer, and would hold it up. */
const JEDA_PETA_MS = 50;

interface PetaFokusProps extends Omit<PetaBerandaProps, 'selectedId'>, Pick<KerangkaFokusProps, 'markerLengkap'> {
  gerakkan: (peristiwa: PeristiwaKamera) => void;
}

/** The map behind the queue, which follows the highlighted item. */
export function PetaFokus({ markers, markerLengkap, gerakkan, ...peta }: PetaFokusProps) {
  // It begins without one: the store may still have that of the view before.
  const sorot = useDebouncedValue(
    useSorotFokus(({ kunci }) => kunci),
    JEDA_PETA_MS,
    null,
  );
  const tinggiLembar = peta.tertutup?.bawah;
  useEffect(() => {
    if (sorot) gerakkan({ jenis: 'sorot', kunci: sorot });
  }, [sorot, tinggiLembar, gerakkan]);

  const terpilih = useMemo(() => (sorot && markerLengkap?.(sorot)) || null, [sorot, markerLengkap]);
  const semua = useMemo(
    () => (terpilih ? markers.map((marker) => (marker.id === terpilih.id ? terpilih : marker)) : markers),
    [markers, terpilih],
  );
  return <PetaBeranda {...peta} markers={semua} selectedId={sorot} />;
}
