import { KartuBaris } from '@/components/dasbor/KartuBaris';

import type { BarisGangguan } from '../../rekaman';
import { KartuGangguan } from '../KartuGangguan';

interface KartuDaftarProps {
  rows: readonly BarisGangguan[];
  waktu?: (baris: BarisGangguan) => string;
}

/** A few outages as one card of a dashboard. */
export function KartuDaftar({ rows, waktu }: KartuDaftarProps) {
  return (
    <KartuBaris rows={rows} kunci={({ id }) => id}>
      {(r) => <KartuGangguan r={r} waktu={waktu?.(r)} />}
    </KartuBaris>
  );
}
