import { useMemo } from 'react';

import { useAsetJtmLines } from '@/features/aset-jtm/data/lines';
import type { JtmLine } from '@/features/aset-jtm/rekaman';

/** A segment as it is drawn. */
export interface GarisSegmen {
  coords: JtmLine['coords'];
  tengah: JtmLine['coords'][number];
}

/** The drawn segments by their ids, from the phone's own file. It is large: switch it on once the first rows are drawn. */
export function useGarisSegmen(enabled = true): ReadonlyMap<string, GarisSegmen> {
  const { lines } = useAsetJtmLines({ hemat: true, enabled });
  return useMemo(
    () =>
      new Map(
        lines.flatMap(({ id, coords }) => {
          const tengah = coords?.[Math.floor(coords.length / 2)];
          return tengah && coords.length > 1 ? [[id, { coords, tengah }] as const] : [];
        }),
      ),
    [lines],
  );
}
