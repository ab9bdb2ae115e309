import { useState } from 'react';

import type { LngLat } from '@/platform/map/types';
import { keZoomAplikasi } from '@/shared/map/gaya';

import type { MapLine, MapMarker } from './jenis';
import { BESAR_TERPILIH, skalaMarker } from './lapisan';
import { useTimpaan } from './use-timpaan';

type Popup = { jenis: 'marker'; id: string; offsetY: number } | { jenis: 'garis'; id: string; lngLat: LngLat };

interface Bahan {
  /** What the parent selects. When it changes, it counts more than what was tapped. */
  selectedId: string | null;
  marker: ReadonlyMap<string, MapMarker>;
  garis: ReadonlyMap<string, MapLine>;
  onSelectedChange?: (id: string | null) => void;
}

const UKURAN_SIMBOL: Readonly<Record<string, number>> = { gardu: 17, wo: 15 };

/** How far above the marker's place the tip of its popup stands. */
function offsetPopup(kind: string | undefined, zoomMl: number): number {
  const ukuran = UKURAN_SIMBOL[kind ?? ''] ?? 12;
  const skala = skalaMarker(keZoomAplikasi(zoomMl)) * BESAR_TERPILIH;
  return -Math.round((ukuran / 2) * skala + 4);
}

/** Which marker is selected, and what popup is open. */
export function usePilihan({ selectedId, marker, garis, onSelectedChange }: Bahan) {
  const [ketukan, setKetukan] = useTimpaan<string | null>(selectedId);
  // Numbered, so that each opening starts with a new card.
  const [{ nomor, popup }, setPopup] = useState<{ nomor: number; popup: Popup | null }>({ nomor: 0, popup: null });

  const terpilih = ketukan ? ketukan.nilai : selectedId;
  const markerTerpilih = terpilih === null ? undefined : marker.get(terpilih);
  const popupMarker = popup?.jenis === 'marker' && popup.id === terpilih && markerTerpilih ? popup : null;
  const popupGaris = popup?.jenis === 'garis' && garis.has(popup.id) ? popup : null;

  const pilih = (id: string | null) => {
    if (id === terpilih) return;
    setKetukan(id);
    onSelectedChange?.(id);
  };
  const buka = (baru: Popup) => setPopup((lama) => ({ nomor: lama.nomor + 1, popup: baru }));
  const tutupPopup = () => {
    if (popupMarker) pilih(null);
    setPopup((lama) => ({ ...lama, popup: null }));
  };

  return {
    terpilih,
    markerTerpilih,
    popupMarker,
    popupGaris,
    nomor,
    garisDisorot: popupGaris?.id ?? (terpilih !== null && garis.has(terpilih) ? terpilih : undefined),
    tutupPopup,
    /** Opens a marker's popup, or closes it when it is open already. */
    bukaMarker(id: string, zoomMl: number) {
      if (popupMarker?.id === id) {
        tutupPopup();
        return;
      }
      const tujuan = marker.get(id);
      if (!tujuan) return;
      buka({ jenis: 'marker', id, offsetY: offsetPopup(tujuan.kind, zoomMl) });
      pilih(id);
    },
    bukaGaris(id: string, lngLat: LngLat) {
      if (popupMarker) pilih(null);
      buka({ jenis: 'garis', id, lngLat });
    },
  };
}

export type Pilihan = ReturnType<typeof usePilihan>;
