import { useEffect, useImperativeHandle, useMemo, useRef } from 'react';

import { PetaBeranda, type PetaBerandaHandle, type PetaBerandaProps } from '@/features/beranda/peta/PetaBeranda';
import { useDebouncedValue } from '@/shared/util/use-debounced-value';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

import { useSorotFokus } from '../../sorot';
import type { PeristiwaKamera } from './kamera';
import type { KerangkaFokusProps } from './props';

/** A tapped row answers first. The map needs longer, and would hold it up. */
const JEDA_PETA_MS = 50;

interface PetaFokusProps extends Omit<PetaBerandaProps, 'selectedId'>, Pick<KerangkaFokusProps, 'markerLengkap'> {
  gerakkan: (peristiwa: PeristiwaKamera) => void;
}

/**
 * The map behind the queue. It goes to each item that is highlighted, and keeps it above the sheet until something else
 * moves the map.
 */
export function PetaFokus({ ref, markers, markerLengkap, gerakkan, ...peta }: PetaFokusProps) {
  // It begins without one: the store may still have that of the view before.
  const sorot = useDebouncedValue(
    useSorotFokus(({ kunci }) => kunci),
    JEDA_PETA_MS,
    null,
  );
  const petaBeranda = useRef<PetaBerandaHandle>(null);
  /** Something else has moved the map since the item was highlighted. */
  const beralih = useRef(false);
  const saatBeralih = useFungsiStabil(() => {
    beralih.current = true;
  });
  useImperativeHandle(ref, () => denganKabar(petaBeranda.current!, saatBeralih), [saatBeralih]);

  useEffect(() => {
    if (sorot) beralih.current = false;
  }, [sorot]);
  const tinggiLembar = peta.tertutup?.bawah;
  const terakhir = useRef({ kunci: sorot, tinggiLembar });
  useEffect(() => {
    const { kunci: kunciLama, tinggiLembar: tinggiLama } = terakhir.current;
    // Closing a popup takes its highlight away, and brings the sheet back over the place that was just looked at.
    const kunci = sorot ?? (tinggiLembar === tinggiLama ? null : kunciLama);
    terakhir.current = { kunci: sorot ?? kunciLama, tinggiLembar };
    if (!kunci || beralih.current) return;
    gerakkan({ jenis: 'sorot', kunci });
    // This was the item's own flight.
    beralih.current = false;
  }, [sorot, tinggiLembar, gerakkan]);

  const terpilih = useMemo(() => (sorot && markerLengkap?.(sorot)) || null, [sorot, markerLengkap]);
  const semua = useMemo(
    () => (terpilih ? markers.map((marker) => (marker.id === terpilih.id ? terpilih : marker)) : markers),
    [markers, terpilih],
  );
  return <PetaBeranda {...peta} ref={petaBeranda} markers={semua} selectedId={sorot} onBeralih={saatBeralih} />;
}

/** The same map, which calls this function before each command. */
function denganKabar(peta: PetaBerandaHandle, kabari: () => void): PetaBerandaHandle {
  const berkabar =
    <Isi extends unknown[]>(perintah: (...isi: Isi) => void) =>
    (...isi: Isi): void => {
      kabari();
      perintah(...isi);
    };
  return {
    flyTo: berkabar(peta.flyTo),
    zoomKe: berkabar(peta.zoomKe),
    resetView: berkabar(peta.resetView),
    zoomIn: berkabar(peta.zoomIn),
    zoomOut: berkabar(peta.zoomOut),
  };
}
