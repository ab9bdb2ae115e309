import type { LatLng } from '@/shared/geo/koordinat';

export interface BarisInfo {
  label?: string | null;
  value?: string | number | null;
  /** Only markers colour their values. */
  color?: string | null;
}

export interface AksiPopup {
  label: string;
  /** Comes back with the tap. */
  kind: string;
  color?: string;
}

/** A record on the map. Its fields from `title` on are shown in its popup. */
export interface MapMarker {
  id: string;
  /** "gardu" and "wo" have symbols of their own; everything else is a dot. */
  kind?: string;
  latitude: number;
  longitude: number;
  color?: string | null;
  title?: string | null;
  subtitle?: string | null;
  statusLabel?: string | null;
  info?: readonly BarisInfo[] | null;
  photoUrl?: string | null;
  photoBadge?: string | null;
  secondaryAction?: AksiPopup | null;
  extraAction?: AksiPopup | null;
  hideDetail?: boolean;
  /** Further words by which a search finds it, such as its kind and status. The map doesn't show them. */
  meta?: string | null;
}

/** How much of the map's edges lies behind bars, sheets and buttons. */
export interface Tertutup {
  atas?: number;
  bawah?: number;
  /** How far buttons reach above that lower bar, and from the right edge. Only popups stay out of their way. */
  tombol?: { bawah: number; kanan: number };
}

export interface MapLine {
  id: string;
  coords: readonly LatLng[];
  color?: string | null;
  dashed?: boolean;
  title?: string | null;
  subtitle?: string | null;
  statusLabel?: string | null;
  statusColor?: string | null;
  info?: readonly BarisInfo[] | null;
}

/** A small point without a popup, drawn below everything else. */
export interface MapTitik {
  id: string;
  lat: number;
  lng: number;
  color?: string | null;
}
