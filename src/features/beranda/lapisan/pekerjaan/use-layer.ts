import { useCallback, useMemo } from 'react';

import type { MapMarker } from '@/components/map/jenis';
import { useAuth } from '@/shared/auth/store';
import type { PeriodRange } from '@/shared/dashboard/periode';
import { useUlpScope } from '@/shared/dashboard/use-ulp-scope';
import { koordinatTerpakai } from '@/shared/geo/koordinat';
import { useSaatTerjaga } from '@/shared/ui/istirahat';

import { saringLaporan, type DimensiLayer, type LayerFilters } from '../../saring/model';
import type { HasilLapisanAset } from '../aset/hasil';
import { isDeletedRecord, passesPreset, type PresetBeranda } from './preset';
import type { LaporanPeta } from './umum';

export interface MasukanPekerjaan {
  /** The keys of the layers that are on. Empty until the settings have been read. */
  aktif: ReadonlySet<string>;
  /** The lists may be asked for. Otherwise the layers keep what they have. */
  bertanya: boolean;
  rentang: PeriodRange;
  preset: PresetBeranda;
  /** What narrows each layer, and by what this user may do so. */
  filters: LayerFilters;
  dims: DimensiLayer;
  aset: Pick<HasilLapisanAset, 'gardus' | 'garduByKode'>;
}

/** One layer of the map. */
export interface LayerPeta<Rekaman extends object = object> {
  /** The records of the user's units and the period, from which the filter counts its choices. */
  semua: readonly Rekaman[];
  /** The records that pass the preset and the filter, and so stand on the map. */
  lolos: readonly Rekaman[];
  markers: readonly MapMarker[];
  /** The layer is on, and its list is known. */
  terjawab: boolean;
}

const KOSONG: readonly never[] = [];

const bertitik = ({ latitude, longitude }: LaporanPeta) => koordinatTerpakai(latitude, longitude);

/** What the user has chosen for a layer, as a function that narrows its records. */
export function useSaringan({ filters, dims, aset: { gardus } }: MasukanPekerjaan, key: string) {
  const scope = useUlpScope();
  const [filter, dimensi] = [filters[key], dims[key]];
  const register = useMemo(
    () => (filter ? gardus.filter(({ ulp, up3, subUlp }) => scope.matchesRecord(ulp, up3, subUlp)) : KOSONG),
    [filter, gardus, scope],
  );
  return useCallback(
    <Rekaman extends object>(semua: readonly Rekaman[]) => saringLaporan(semua, filter, dimensi, register),
    [filter, dimensi, register],
  );
}

function usePreset({ preset }: MasukanPekerjaan) {
  const user = useAuth((auth) => auth.user);
  return useCallback(
    <Rekaman extends LaporanPeta>(semua: readonly Rekaman[]) =>
      preset === 'semua' ? semua : semua.filter((rekaman) => passesPreset(rekaman, preset, user)),
    [preset, user],
  );
}

type Unit = LaporanPeta & { up3?: string | null };

/** The reports of one module. `baris` and `buat` keep their identity while nothing changes. */
export function useLayerLaporan<Rekaman extends Unit>(
  masukan: MasukanPekerjaan,
  key: string,
  baris: readonly Rekaman[] | undefined,
  buat: (laporan: Rekaman) => MapMarker,
): LayerPeta<Rekaman> {
  const scope = useUlpScope();
  const sesuaiPreset = usePreset(masukan);
  const saring = useSaringan(masukan, key);
  const { dipakai } = useSaatTerjaga({ dipakai: masukan.aktif.has(key) ? baris : undefined });
  const semua = useMemo(
    () =>
      dipakai?.filter(
        (laporan) => !isDeletedRecord(laporan) && scope.matchesRecord(laporan.ulp, laporan.up3, laporan.subUlp),
      ) ?? KOSONG,
    [dipakai, scope],
  );
  const lolos = useMemo(() => saring(sesuaiPreset(semua)), [saring, sesuaiPreset, semua]);
  const markers = useMemo(() => lolos.filter(bertitik).map(buat), [lolos, buat]);
  return useMemo(() => ({ semua, lolos, markers, terjawab: dipakai !== undefined }), [semua, lolos, markers, dipakai]);
}
