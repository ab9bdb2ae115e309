import { memo, useEffect, useImperativeHandle, useRef, useState, type Ref } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';

import type { Koordinat } from '@/shared/geo/koordinat';
import { useUserLocation } from '@/shared/lokasi/use-user-location';
import { buatGaya } from '@/shared/ui/gaya';
import { GlassEdge, RADIUS_MENGAMBANG } from '@/shared/ui/kaca';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

import { PetaBeranda, type PetaBerandaHandle, type PetaBerandaProps } from '../peta/PetaBeranda';

export interface PetaUtamaHandle extends PetaBerandaHandle {
  /** Marks a marker, without opening its popup. */
  pilihMarker: (id: string | null) => void;
  lokasiTerakhir: () => Koordinat | null;
  segarkanLokasi: () => Promise<void>;
}

type PetaUtamaProps = { ref?: Ref<PetaUtamaHandle> } & Omit<
  PetaBerandaProps,
  'ref' | 'selectedId' | 'userLat' | 'userLng' | 'onPusatMulaiGeser'
>;

/** How the position is watched: rarely and roughly, since it only moves the user's own mark. */
const PENGAMATAN = { accuracy: 'balanced', intervalMs: 15_000, distanceMeters: 25, minMoveMeters: 25 } as const;
const ZOOM_PERTAMA = 15;

/**
 * The full home's map. It watches where the user is, and jumps there once, unless the map was moved before. The position and
 * the selected marker change often, so they are kept here, where only the map is drawn again for them.
 */
export const PetaUtama = memo(function PetaUtama({ ref, ...props }: PetaUtamaProps) {
  const { location, isLoading, refetch } = useUserLocation(PENGAMATAN);
  const [selectedId, pilihMarker] = useState<string | null>(null);
  const peta = useRef<PetaBerandaHandle>(null);
  const lokasiTerakhir = useFungsiStabil(() => location);
  useImperativeHandle(ref, () => ({ ...peta.current!, pilihMarker, lokasiTerakhir, segarkanLokasi: refetch }), [
    lokasiTerakhir,
    refetch,
  ]);

  const sudahBergerak = useRef(false);
  useEffect(() => {
    if (!location || sudahBergerak.current) return;
    sudahBergerak.current = true;
    peta.current?.flyTo(location.latitude, location.longitude, ZOOM_PERTAMA, { instant: true });
  }, [location]);

  const catatGerakan = useFungsiStabil(() => {
    sudahBergerak.current = true;
  });

  const tanpaPilihan = (buka: ((id: string) => void) | undefined) => (id: string) => {
    pilihMarker(null);
    buka?.(id);
  };
  const onMarkerPress = useFungsiStabil(tanpaPilihan(props.onMarkerPress));
  const onLinePress = useFungsiStabil(tanpaPilihan(props.onLinePress));
  const onTitikPress = useFungsiStabil(tanpaPilihan(props.onTitikPress));
  const onSelectedChange = useFungsiStabil((id: string | null) => {
    pilihMarker(id);
    props.onSelectedChange?.(id);
  });

  return (
    <>
      <PetaBeranda
        {...props}
        onMarkerPress={onMarkerPress}
        onLinePress={onLinePress}
        onTitikPress={onTitikPress}
        onSelectedChange={onSelectedChange}
        onPusatMulaiGeser={catatGerakan}
        selectedId={selectedId}
        ref={peta}
        userLat={location?.latitude}
        userLng={location?.longitude}
      />
      {isLoading && !location && <MencariLokasi top={props.tertutup?.atas ?? 0} />}
    </>
  );
});

function MencariLokasi({ top }: { top: number }) {
  const palet = useWarna();
  const gaya = gayaPil(palet);
  return (
    <View style={[gaya.tempat, { top: top + spacing.lg }]}>
      <View style={gaya.pil}>
        {palet.gelap && <GlassEdge radius={RADIUS_MENGAMBANG} />}
        <ActivityIndicator size="small" color={palet.aksen} />
        <Text variant="label" warna="sekunder">
          Mencari lokasi Anda...
        </Text>
      </View>
    </View>
  );
}

const gayaPil = buatGaya(({ kaca }) =>
  StyleSheet.create({
    tempat: { position: 'absolute', left: 0, right: 0, alignItems: 'center', pointerEvents: 'none' },
    pil: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: spacing.md,
      paddingHorizontal: spacing.xl,
      paddingVertical: spacing.md,
      borderRadius: RADIUS_MENGAMBANG,
      backgroundColor: kaca,
    },
  }),
);
