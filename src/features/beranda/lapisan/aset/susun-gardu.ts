import type { MapMarker } from '@/components/map/jenis';
import { bebanPuncakPerGardu, puncakGardu, type BarisUkur } from '@/features/gardu/aturan/beban';
import type { GarduEviden, LocalGardu } from '@/features/gardu/rekaman';
import { koordinatTerpakai } from '@/shared/geo/koordinat';
import { petakanBertahap, type Bertahap } from '@/shared/util/bertahap';
import type { UlpScope } from '@/shared/wilayah/scope';

import { saringRegister, type LayerDimension, type LayerFilter } from '../../saring/model';
import { denganEviden, denganKategori, markerGardu, type GarduPeta } from './marker-gardu';

export type EvidenPerGardu = ReadonlyMap<string, readonly GarduEviden[]>;

/** The register by code, with its photos. */
export function* susunGarduByKode(
  gardus: readonly LocalGardu[],
  eviden: EvidenPerGardu,
): Bertahap<ReadonlyMap<string, LocalGardu>> {
  const berkode = gardus.filter(({ kodeGardu }) => kodeGardu);
  return new Map(
    yield* petakanBertahap(berkode, (gardu) => [gardu.kodeGardu, denganEviden(gardu, eviden.get(gardu.id))] as const),
  );
}

interface BahanLayerGardu {
  eviden: EvidenPerGardu;
  laporan: readonly BarisUkur[];
  scope: UlpScope;
  filter: LayerFilter | undefined;
  dimensi: readonly LayerDimension[] | undefined;
  bolehKerja: boolean;
}

interface LayerGardu {
  /** The substations of the user's units. */
  dalamUnit: readonly GarduPeta[];
  /** Those of them that pass the filter. */
  garduMarkers: readonly MapMarker[];
}

/** The layer of substations, each in the colour of its peak load. */
export function* susunLayerGardu(gardus: readonly LocalGardu[], bahan: BahanLayerGardu): Bertahap<LayerGardu> {
  const { eviden, laporan, scope, filter, dimensi, bolehKerja } = bahan;
  const puncak = bebanPuncakPerGardu(laporan, gardus);
  yield;
  const dalamUnit = yield* petakanBertahap(
    gardus.filter(({ ulp, up3, subUlp }) => scope.matchesRecord(ulp, up3, subUlp)),
    (gardu) => denganKategori(denganEviden(gardu, eviden.get(gardu.id)), puncakGardu(puncak, gardu)),
  );
  const garduMarkers = yield* petakanBertahap(
    saringRegister(dalamUnit, filter, dimensi).filter(({ latitude, longitude }) =>
      koordinatTerpakai(latitude, longitude),
    ),
    (gardu) => markerGardu(gardu, puncakGardu(puncak, gardu), bolehKerja),
  );
  return { dalamUnit, garduMarkers };
}
