import type { ReactNode } from 'react';
import { View } from 'react-native';

import { BungkusBaris } from '@/components/daftar/Baris';
import { TEPI } from '@/components/daftar/ukuran';

interface KartuBarisProps<Baris> {
  rows: readonly Baris[];
  kunci: (baris: Baris) => string;
  children: (baris: Baris) => ReactNode;
}

/** A few rows of a list as one card of a dashboard. */
export function KartuBaris<Baris>({ rows, kunci, children }: KartuBarisProps<Baris>) {
  return (
    // The rows bring the margins of a list with them.
    <View style={{ marginHorizontal: -TEPI }}>
      {rows.map((baris, ke) => (
        <BungkusBaris key={kunci(baris)} pertama={ke === 0} terakhir={ke === rows.length - 1}>
          {children(baris)}
        </BungkusBaris>
      ))}
    </View>
  );
}
