import type { Ref } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';

import type { MapType } from '@/shared/map/jenis-peta';

import type { MapLine, MapMarker, MapTitik, Tertutup } from './jenis';
import type { OpsiTerbang } from './kamera';

/** Moves the map. Zooms are app zooms, and positions are given latitude first. */
export interface OSMMapHandle {
  /** Before the map has loaded, the last call is kept and run later. */
  flyTo(lat: number, lng: number, z?: number, opsi?: OpsiTerbang): void;
  zoomKe(z: number): void;
  /** Back to the centre and zoom of the beginning. */
  resetView(): void;
  zoomIn(langkah?: number): void;
  zoomOut(langkah?: number): void;
  /** Overrides the user's position until `userLat` or `userLng` changes. */
  setUser(lat: number, lng: number): void;
  clearUser(): void;
}

export interface OSMMapProps {
  ref?: Ref<OSMMapHandle>;
  markers: readonly MapMarker[];
  lines?: readonly MapLine[];
  titik?: readonly MapTitik[];
  /** The radius of the points. */
  ukuranTitik?: number;
  /** The beginning, unless there are several markers to show. */
  centerLat?: number;
  centerLng?: number;
  zoom?: number;
  /** Begins there whatever markers there are. Read once. */
  mulaiDiPusat?: boolean;
  mapType?: MapType;
  /** For photos from the company's own servers. */
  photoAuthHeaders?: Readonly<Record<string, string>>;
  userLat?: number | null;
  userLng?: number | null;
  /** A map that isn't only shows. */
  interactive?: boolean;
  /** Read once. */
  cluster?: boolean;
  selectedId?: string | null;
  style?: StyleProp<ViewStyle>;
  /** Popups and the map's source line stay out of it. */
  tertutup?: Tertutup;

  onMarkerPress?: (id: string) => void;
  onMarkerAction?: (id: string, kind: string) => void;
  onMarkerPhotoTap?: (id: string) => void;
  onLinePress?: (id: string) => void;
  onTitikPress?: (id: string) => void;
  onMapPress?: (latitude: number, longitude: number) => void;
  onSelectedChange?: (id: string | null) => void;
  /** Hears which popup is open: each opening has a number of its own. */
  onPopupChange?: (nomor: number | null) => void;
  /** Many small points hide while the map is far away. */
  onTitikTersembunyiChange?: (tersembunyi: boolean) => void;
  /** Both events of the centre only come to who asks for this one from the beginning. */
  onPusatChange?: (latitude: number, longitude: number, zoom: number) => void;
  onPusatMulaiGeser?: () => void;
  /** The user turns to something else by hand: he moves the map, or opens a cluster or another popup. */
  onBeralih?: () => void;
}
