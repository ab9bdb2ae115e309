import { useMemo } from 'react';

import { useAsetJtmLines, useKatalogJtm } from '@/features/aset-jtm/data/lines';
import type { JtmLine } from '@/features/aset-jtm/rekaman';
import { useAuth } from '@/shared/auth/store';
import { useMasterPenyulang } from '@/shared/master/data';
import { isiDaftar } from '@/shared/master/saring';

import { segmenMasterWilayah, semestaSegmen, type SegmenSemesta } from '../../inspeksi-rutin/aturan/segmen';

/** A segment as it is drawn. */
export interface GarisSegmen {
  coords: JtmLine['coords'];
  tengah: JtmLine['coords'][number];
}

/** Every segment of the user's area: the drawn ones, then those that only the master data knows. */
export function useSemestaSegmenFokus(): readonly SegmenSemesta[] {
  const { katalog } = useKatalogJtm();
  const master = isiDaftar(useMasterPenyulang().data?.penyulang);
  const role = useAuth(({ user }) => user?.role ?? null);
  const up3 = useAuth(({ user }) => user?.up3 ?? null);
  const ulp = useAuth(({ user }) => user?.ulp ?? null);
  return useMemo(
    () => semestaSegmen(katalog, segmenMasterWilayah(master, { role, up3, ulp })),
    [katalog, master, role, up3, ulp],
  );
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
