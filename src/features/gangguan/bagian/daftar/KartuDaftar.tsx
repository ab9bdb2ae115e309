import { View } from 'react-native';

import { BungkusBaris } from '@/components/daftar/Baris';
import { TEPI } from '@/components/daftar/ukuran';

import type { BarisGangguan } from '../../rekaman';
import { KartuGangguan } from '../KartuGangguan';

interface KartuDaftarProps {
  rows: readonly BarisGangguan[];
  waktu?: (baris: BarisGangguan) => string;
}

/** A few outages as one card of a dashboard. */
export function KartuDaftar({ rows, waktu }: KartuDaftarProps) {
  return (
    // The rows bring the margins of a list with them.
    <View style={{ marginHorizontal: -TEPI }}>
      {rows.map((r, ke) => (
        <BungkusBaris key={r.id} pertama={ke === 0} terakhir={ke === rows.length - 1}>
          <KartuGangguan r={r} waktu={waktu?.(r)} />
        </BungkusBaris>
      ))}
    </View>
  );
}
