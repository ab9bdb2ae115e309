import { useMemo } from 'react';

import type { MapLine } from '@/components/map/jenis';
import { type Letak } from '@/shared/geo/koordinat';
import { useGarisJtm, type JtmLine } from '@/shared/lokasi/garis-jtm';

import { jalurDekat } from './aturan';

const TANPA_GARIS: readonly MapLine[] = [];

/** Rounds to a grid of about two kilometres, so that small moves don't select the lines again. */
const kisi = (derajat: number) => Math.round(derajat * 50) / 50;

const keGarisPeta = ({ id, coords, penyulang, zona, segmen }: JtmLine): MapLine => ({
  id,
  coords,
  title: segmen ?? penyulang,
  subtitle: [penyulang, zona].filter(Boolean).join(' · '),
});

/** The medium-voltage lines around a place. */
export function useGarisDekat(aktif: boolean, pusat: Letak): readonly MapLine[] {
  const { lines } = useGarisJtm();
  const [lat, lng] = [kisi(pusat.lat), kisi(pusat.lng)];
  return useMemo(
    () => (aktif ? jalurDekat(lines, { lat, lng }).map(keGarisPeta) : TANPA_GARIS),
    [aktif, lines, lat, lng],
  );
}
