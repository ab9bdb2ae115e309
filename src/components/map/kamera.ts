import type { CameraMove, LngLat, MapHandle } from '@/platform/map/types';
import { keZoomMl } from '@/shared/map/gaya';
import { tunggu } from '@/shared/util/tunggu';

export const ZOOM_MAKS = keZoomMl(19);

export const batasZoom = (zoomMl: number) => Math.min(ZOOM_MAKS, Math.max(0, zoomMl));

export interface OpsiTerbang {
  instant?: boolean;
  /** How far above the middle of the map the place shall show. */
  offsetY?: number;
}

interface Penerbangan extends Required<OpsiTerbang> {
  lat: number;
  lng: number;
  /** As the app counts. Without one the camera comes near enough, or stays nearer. */
  z: number | undefined;
}

/** The latitude that lies so many pixels below another one. */
function geserLintang(lat: number, pikselKeBawah: number, zoomMl: number): number {
  const dunia = 512 * 2 ** zoomMl;
  const sin = Math.sin((lat * Math.PI) / 180);
  const y = (0.5 - Math.log((1 + sin) / (1 - sin)) / (4 * Math.PI)) * dunia + pikselKeBawah;
  return (Math.atan(Math.sinh(Math.PI - (2 * Math.PI * y) / dunia)) * 180) / Math.PI;
}

function gerakTerbang({ lat, lng, z, instant, offsetY }: Penerbangan, zoomMl: number): CameraMove {
  const zoom = batasZoom(z === undefined ? Math.max(zoomMl, keZoomMl(15)) : keZoomMl(z));
  const center: LngLat = [lng, offsetY === 0 ? lat : geserLintang(lat, offsetY, zoom)];
  if (instant) return { center, zoom, duration: 0, easing: 'ease' };
  const sama = Math.abs(zoom - zoomMl) < 0.01;
  return { center, zoom, ...(sama ? { duration: 500, easing: 'ease' } : { duration: 600, easing: 'fly' }) };
}

/**
 * Moves one map. Until its style has loaded, the last flight or zoom asked for waits, and a zoom asked for after a flight
 * becomes the flight's; other commands are lost.
 */
export function buatKamera(awal: { lat: number; lng: number; zoom: number }) {
  let map: MapHandle | null = null;
  let siap = false;
  let zoomMl = keZoomMl(awal.zoom);
  let terbangTertunda: Penerbangan | null = null;
  let zoomKeTertunda: number | null = null;
  let tibaPada = 0;

  async function pindah(gerak: CameraMove): Promise<void> {
    tibaPada = performance.now() + gerak.duration;
    try {
      await map?.move(gerak);
    } catch {
      // A failed move only leaves the map where it is.
    }
  }

  function terbang(penerbangan: Penerbangan): void {
    if (!Number.isFinite(penerbangan.lat) || !Number.isFinite(penerbangan.lng)) return;
    void pindah(gerakTerbang(penerbangan, zoomMl));
  }

  function perbesar(tujuanMl: number, center?: LngLat): void {
    void pindah({ ...(center && { center }), zoom: batasZoom(tujuanMl), duration: 350, easing: 'ease' });
  }

  const perintah = {
    flyTo(lat: number, lng: number, z?: number, { instant = false, offsetY = 0 }: OpsiTerbang = {}): void {
      const geser = Number.isFinite(offsetY) ? Math.round(offsetY) : 0;
      const penerbangan = { lat, lng, z, instant, offsetY: geser };
      if (siap) {
        terbang(penerbangan);
        return;
      }
      terbangTertunda = penerbangan;
      zoomKeTertunda = null;
    },
    zoomKe(z: number): void {
      if (!Number.isFinite(z)) return;
      if (siap) perbesar(keZoomMl(z));
      else if (terbangTertunda) terbangTertunda.z = z;
      else zoomKeTertunda = z;
    },
    resetView(): void {
      if (siap) terbang({ ...awal, z: awal.zoom, instant: false, offsetY: 0 });
    },
    zoomIn(langkah = 1): void {
      if (siap) perbesar(zoomMl + langkah);
    },
    zoomOut(langkah = 1): void {
      if (siap) perbesar(zoomMl - langkah);
    },
  };

  return {
    /** For whoever holds the map's handle. */
    perintah,
    pasang: (handle: MapHandle | null): void => {
      map = handle;
    },
    /** The map's handle. `tiba` waits for its moves too. */
    peta: (): MapHandle | null => map && { ...map, move: pindah },
    siap: () => siap,
    /** Resolves when the last move that was asked for has come to its end, and the map has then lain still for so long. */
    tiba: async (diamMs = 0): Promise<void> => {
      const sejak = performance.now();
      const sisa = () => Math.max(sejak, tibaPada) + diamMs - performance.now();
      for (let ms = sisa(); ms > 0; ms = sisa()) await tunggu(ms);
    },
    zoomMl: () => zoomMl,
    catatZoom(baru: number): void {
      zoomMl = baru;
    },
    gayaSiap(): void {
      if (siap) return;
      siap = true;
      if (terbangTertunda) terbang(terbangTertunda);
      if (zoomKeTertunda !== null) perbesar(keZoomMl(zoomKeTertunda));
    },
    /** Zooms in until the cluster falls apart. */
    async bukaKluster(sumber: string, idKluster: number, letak: LngLat): Promise<void> {
      try {
        const zoom = await map?.clusterZoom(sumber, idKluster);
        if (zoom !== undefined) perbesar(zoom, letak);
      } catch {
        // The cluster no longer exists, because the markers have changed.
      }
    },
  };
}

export type Kamera = ReturnType<typeof buatKamera>;
