import { Fragment, memo, useMemo } from 'react';
import { StyleSheet } from 'react-native';

import { Kartu } from '@/shared/ui/Kartu';

import { kelompokkanPerSegmen } from '../../aturan/kelompok';
import { statusHasil, type BacaanKirim } from '../../aturan/status-kirim';
import type { HasilInspeksi } from '../../rekaman';
import { KartuHasil, KosongHasil } from './KartuHasil';
import { KepalaSegmen } from './KepalaSegmen';

interface DaftarPerSegmenProps {
  hasil: readonly HasilInspeksi[];
  /** Lets each card tell how far its result has got: what `useStatusKirimInspeksi` gives. */
  kirim?: BacaanKirim;
  onBuka?: (hasil: HasilInspeksi) => void;
}

/** The results of a session by segment, for a screen that scrolls by itself. It draws all of them at once. */
export const DaftarPerSegmen = memo(function DaftarPerSegmen({ hasil, kirim, onBuka }: DaftarPerSegmenProps) {
  const kelompok = useMemo(() => kelompokkanPerSegmen(hasil, { terbaruDulu: true }), [hasil]);
  if (kelompok.length === 0) return <KosongHasil />;
  return (
    <Kartu style={gaya.kartu}>
      {kelompok.map((k, nomor) => (
        <Fragment key={k.kunci}>
          <KepalaSegmen k={k} pertama={nomor === 0} />
          {k.hasil.map((h, ke) => (
            <KartuHasil
              key={h.id}
              h={h}
              pertama={ke === 0}
              status={kirim && statusHasil(kirim, h.id)}
              onBuka={onBuka}
            />
          ))}
        </Fragment>
      ))}
    </Kartu>
  );
});

const gaya = StyleSheet.create({
  kartu: { padding: 0, overflow: 'hidden', borderRadius: 10 },
});
