import { useState, type ReactNode } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';

import { MapView } from '@/platform/map';
import type { LngLatBounds, MapSource, MapViewProps } from '@/platform/map/types';
import { keZoomMl, TILE_SOURCES } from '@/shared/map/gaya';
import type { MapType } from '@/shared/map/jenis-peta';
import { useGayaPeta } from '@/shared/map/use-gaya-peta';

/** In degrees. Fitted into the map, anything smaller would be nothing but one enlarged tile. */
const BENTANG_TERKECIL = 0.001;

interface Pusat {
  pusatAwal: { lat: number; lng: number };
  zoomAwal: number;
  batasAwal?: undefined;
}

interface Batas {
  batasAwal: LngLatBounds;
  bantalanAwal?: number;
  /** For bounds that are hardly more than a point. */
  zoomMaksAwal?: number;
}

type PandanganAwal = Pusat | Batas;

type PetaNativeProps = PandanganAwal & {
  mapType: MapType;
  interaktif?: boolean;
  sumber?: readonly MapSource[];
  style?: StyleProp<ViewStyle>;
  onTekan?: (latitude: number, longitude: number) => void;
  /** Views that stand on the map. */
  children?: ReactNode;
};

/** A plain map. Where it looks at first is read once. */
export function PetaNative({
  mapType,
  interaktif = true,
  sumber,
  style,
  onTekan,
  children,
  ...pandangan
}: PetaNativeProps) {
  const mapStyle = useGayaPeta(mapType);
  const [initialView] = useState(() => pandanganAwal(pandangan));
  return (
    <MapView
      mapStyle={mapStyle}
      attribution={TILE_SOURCES[mapType].attribution}
      initialView={initialView}
      interactive={interaktif}
      sources={sumber}
      style={style}
      onPress={onTekan && (([longitude, latitude]) => onTekan(latitude, longitude))}
    >
      {children}
    </MapView>
  );
}

export function pandanganAwal(pandangan: PandanganAwal): MapViewProps['initialView'] {
  if (!pandangan.batasAwal) {
    const { pusatAwal, zoomAwal } = pandangan;
    return { center: [pusatAwal.lng, pusatAwal.lat], zoom: keZoomMl(zoomAwal) };
  }
  const { batasAwal, bantalanAwal = 22, zoomMaksAwal = 17 } = pandangan;
  const [barat, selatan, timur, utara] = batasAwal;
  if (timur - barat > BENTANG_TERKECIL && utara - selatan > BENTANG_TERKECIL) {
    return { bounds: batasAwal, padding: bantalanAwal };
  }
  return { center: [(barat + timur) / 2, (selatan + utara) / 2], zoom: keZoomMl(zoomMaksAwal) };
}
