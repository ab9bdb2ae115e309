import { useMemo } from 'react';

import { useAuth } from '@/shared/auth/store';
import { useSetelan } from '@/shared/secure/use-setelan';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';
import { useSelamaSama } from '@/shared/util/use-selama-sama';

import { LAYER_FILTER_STORE, layerDimensionsForUser, parseLayerFilters } from '../../saring/dimensi';
import { gantiFilter, type LayerFilter, type LayerFilters } from '../../saring/model';
import { DEFAULT_ASET, LAYER_ASET_KEY, opsiAsetPeran, parseLayerSet } from './opsi';

const TANPA_FILTER: LayerFilters = {};
const uraiLayerAset = (tersimpan: string | null) => parseLayerSet(tersimpan, DEFAULT_ASET);

/** Which asset layers are on, and what narrows each layer of the map. Both homes keep one choice. */
export function useLayerAset() {
  const user = useAuth((auth) => auth.user);
  const layer = useSetelan(LAYER_ASET_KEY, uraiLayerAset);
  const filter = useSetelan(LAYER_FILTER_STORE, parseLayerFilters);
  const { nilai: filters = TANPA_FILTER } = filter;
  const opsiAset = opsiAsetPeran(user?.role);
  return useSelamaSama({
    /** The choices have been read from the phone. */
    siap: layer.nilai !== undefined && filter.nilai !== undefined,
    /** The layers that the user's role is offered. */
    opsiAset,
    /** The keys of those that are on. */
    layerBoleh: useMemo(
      () => new Set(opsiAset.flatMap(({ key }) => (layer.nilai?.has(key) ? key : []))),
      [layer.nilai, opsiAset],
    ),
    ubahLayerAset: useFungsiStabil((baru: ReadonlySet<string>) => layer.simpan(JSON.stringify([...baru]))),
    /** By what this user may narrow each layer. */
    dims: useMemo(() => layerDimensionsForUser(user), [user]),
    filters,
    ubahFilter: useFungsiStabil((key: string, baru: LayerFilter) =>
      filter.simpan(JSON.stringify(gantiFilter(filters, key, baru))),
    ),
  });
}

export type LayerAset = ReturnType<typeof useLayerAset>;
