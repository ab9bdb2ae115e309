/*
 * Turns feeders with a known place into map markers and centres the map on their average position.
 * Each marker takes its colour from the median age of the feeder, and a tap on any of them opens
 * the same findings screen.
 */
import { router } from 'expo-router';
import { useMemo } from 'react';

import { OSMMap } from '@/components/map/OSMMap';

import { titel } from '../../aturan/angka';
import type { TemuanPerPenyulang } from '../../rekaman';
import { warnaUmur } from '../../warna';

export type PenyulangBerlokasi = TemuanPerPenyulang & { lat: number; lng: number };

const ZOOM = 9;

/**
 * An empty list gives 0 / 0, which is NaN, so the map needs at least one feeder. `PetaTemuan`
 * renders it only then.
 */
const rataRata = (nilai: readonly number[]) => nilai.reduce((jumlah, satu) => jumlah + satu, 0) / nilai.length;

/** The feeders with open findings, coloured by the age of these. */
export function PetaPenyulang({ penyulang }: { penyulang: readonly PenyulangBerlokasi[] }) {
  const markers = useMemo(
    () =>
      penyulang.map((satu) => ({
        id: `${satu.ulpKey}|${satu.penyulang}`,
        latitude: satu.lat,
        longitude: satu.lng,
        color: warnaUmur(satu.umurTengah),
        title: titel(satu.penyulang),
        subtitle: `ULP ${titel(satu.ulp)}`,
      })),
    [penyulang],
  );
  return (
    <OSMMap
      markers={markers}
      centerLat={rataRata(markers.map(({ latitude }) => latitude))}
      centerLng={rataRata(markers.map(({ longitude }) => longitude))}
      zoom={ZOOM}
      onMarkerPress={() => router.navigate('/temuan')}
    />
  );
}
