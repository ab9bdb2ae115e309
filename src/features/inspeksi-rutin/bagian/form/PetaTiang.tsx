import { memo, useEffect, useMemo, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { OSMMap } from '@/components/map/OSMMap';
import type { OSMMapHandle } from '@/components/map/props';
import type { JtmLine } from '@/features/aset-jtm/rekaman';
import { haversineDistanceMeters } from '@/shared/geo/jarak';
import type { Koordinat } from '@/shared/geo/koordinat';
import { buatGaya } from '@/shared/ui/gaya';
import { useWarna } from '@/shared/ui/tema';
import { radius } from '@/shared/ui/token';

import type { TiangRingkas } from '../../rekaman-tiang';
import { WARNA } from '../../warna';

const TINGGI = 180;
const ZOOM = 17;
const RADIUS_TIANG = 8;
/** About how far around its middle the map shows anything. */
const TERLIHAT_METER = 100;
const TANPA_MARKER = [] as const;

interface PetaTiangProps {
  line: JtmLine;
  tiang: readonly TiangRingkas[];
  terpilihId: string | null;
  /** The result's point. */
  lokasi: Koordinat | null;
  onPilih: (tiangId: string) => void;
}

/** The poles of one segment, to tap on. Draws nothing while there is no place to show. */
export const PetaTiang = memo(function PetaTiang({ line, tiang, terpilihId, lokasi, onPilih }: PetaTiangProps) {
  const gaya = gayaPeta(useWarna());
  const titik = useMemo(
    () =>
      tiang.flatMap(({ tiangId: id, latitude: lat, longitude: lng }) =>
        lat === null || lng === null ? [] : { id, lat, lng, color: id === terpilihId ? WARNA.baik : WARNA.netral },
      ),
    [tiang, terpilihId],
  );
  const garis = useMemo(() => [{ id: line.id, coords: line.coords, color: WARNA.aksen }], [line]);
  const pusat = lokasi ? { lat: lokasi.latitude, lng: lokasi.longitude } : titik[0];
  const [awal, setAwal] = useState(pusat);
  if (!awal && pusat) setAwal(pusat);
  const peta = useIkutiTitik(awal, lokasi);
  if (!awal) return null;
  return (
    <View style={gaya.bingkai}>
      <OSMMap
        ref={peta}
        markers={TANPA_MARKER}
        lines={garis}
        titik={titik}
        ukuranTitik={RADIUS_TIANG}
        centerLat={awal.lat}
        centerLng={awal.lng}
        zoom={ZOOM}
        userLat={lokasi?.latitude}
        userLng={lokasi?.longitude}
        onTitikPress={onPilih}
      />
    </View>
  );
});

/**
 * Brings the map to a point that has left its view. Otherwise it stays where the officer has moved it, while the point
 * follows the phone.
 */
function useIkutiTitik(awal: { lat: number; lng: number } | undefined, lokasi: Koordinat | null) {
  const peta = useRef<OSMMapHandle>(null);
  const pusat = useRef<Koordinat>(null);
  useEffect(() => {
    if (!awal || !lokasi) return;
    const lama = pusat.current ?? { latitude: awal.lat, longitude: awal.lng };
    if (haversineDistanceMeters(lama, lokasi) <= TERLIHAT_METER) return;
    pusat.current = lokasi;
    peta.current?.flyTo(lokasi.latitude, lokasi.longitude, ZOOM);
  }, [awal, lokasi]);
  return peta;
}

const gayaPeta = buatGaya((palet) =>
  StyleSheet.create({
    bingkai: {
      height: TINGGI,
      overflow: 'hidden',
      borderWidth: 1,
      borderRadius: radius.lg,
      borderColor: palet.garis,
    },
  }),
);
