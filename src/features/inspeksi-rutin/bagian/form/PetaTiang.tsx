import { memo, useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { OSMMap } from '@/components/map/OSMMap';
import type { JtmLine } from '@/features/aset-jtm/rekaman';
import type { Koordinat } from '@/shared/geo/koordinat';
import { useDirPetaOffline } from '@/shared/map/offline/bundel-hooks';
import { buatGaya } from '@/shared/ui/gaya';
import { useWarna } from '@/shared/ui/tema';
import { radius } from '@/shared/ui/token';

import type { TiangRingkas } from '../../rekaman-tiang';
import { WARNA } from '../../warna';

const TINGGI = 180;
const ZOOM = 17;
const RADIUS_TIANG = 8;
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
  const dirOffline = useDirPetaOffline();
  const titik = useMemo(
    () =>
      tiang.flatMap(({ tiangId: id, latitude: lat, longitude: lng }) =>
        lat === null || lng === null ? [] : { id, lat, lng, color: id === terpilihId ? WARNA.baik : WARNA.netral },
      ),
    [tiang, terpilihId],
  );
  const garis = useMemo(() => [{ id: line.id, coords: line.coords, color: WARNA.aksen }], [line]);
  const pusat = lokasi ? { lat: lokasi.latitude, lng: lokasi.longitude } : titik[0];
  // The map stays where the officer has moved it while the point follows the phone.
  const [awal, setAwal] = useState(pusat);
  if (!awal && pusat) setAwal(pusat);
  if (!awal) return null;
  return (
    <View style={gaya.bingkai}>
      <OSMMap
        markers={TANPA_MARKER}
        lines={garis}
        titik={titik}
        ukuranTitik={RADIUS_TIANG}
        centerLat={awal.lat}
        centerLng={awal.lng}
        zoom={ZOOM}
        offlineTileDir={dirOffline}
        userLat={lokasi?.latitude}
        userLng={lokasi?.longitude}
        onTitikPress={onPilih}
      />
    </View>
  );
});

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
