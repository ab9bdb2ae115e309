import { useCallback, useMemo } from 'react';

import type { MapTitik } from '@/components/map/jenis';
import { useAsetJtmLines } from '@/features/aset-jtm/data/lines';
import type { JtmLine } from '@/features/aset-jtm/rekaman';
import { petaWarnaPenyulang } from '@/features/aset-jtm/warna';
import { useTitikTiang } from '@/features/aset-tiang/data';
import type { TitikTiang } from '@/features/aset-tiang/rekaman';
import { warnaTiang } from '@/features/aset-tiang/warna';
import { useSemuaPengukuran } from '@/features/gardu/data/pengukuran';
import { useAllGarduEvidenPS, useGarduListPS } from '@/features/gardu/data/replika';
import type { LocalGardu } from '@/features/gardu/rekaman';
import { useAuth } from '@/shared/auth/store';
import { useUlpScope } from '@/shared/dashboard/use-ulp-scope';
import { useAdaJaringan } from '@/shared/network/net';
import { useSaatTerjaga } from '@/shared/ui/istirahat';
import { ingatPerObjek } from '@/shared/util/ingat';
import { useBertahap } from '@/shared/util/use-bertahap';

import { saringRegister, type DimensiLayer, type LayerFilters } from '../../saring/model';
import { susunGarisJtm } from './garis-jtm';
import type { HasilLapisanAset } from './hasil';
import { bolehKerjaDiGardu, type GarduPeta } from './marker-gardu';
import { susunGarduByKode, susunLayerGardu } from './susun-gardu';

export interface MasukanAset {
  /** The keys of the layers that are on. */
  aktif: ReadonlySet<string>;
  /** Other layers need the register, also while that of the substations is off. */
  butuhGarduLain: boolean;
  /** The server may be asked. Otherwise the layers keep what they have. */
  bertanya: boolean;
  role: string | null;
  /** What narrows each layer, and by what this user may do so. */
  filters: LayerFilters;
  dims: DimensiLayer;
}

const TANPA_GARDU: readonly LocalGardu[] = [];
const TANPA_SEGMEN: readonly JtmLine[] = [];

/** By these classes of its peak load a substation can be filtered only when the measurements are there. */
const KELAS_BEBAN: ReadonlySet<string> = new Set<keyof GarduPeta>([
  'kategoriBeban',
  'kategoriTegangan',
  'kategoriUnbalance',
]);

/** The measurements, and whether they can't come: the phone has no network or no session, or the server failed. */
function usePengukuran(enabled: boolean) {
  const { laporan, gagal } = useSemuaPengukuran({ enabled });
  const adaJaringan = useAdaJaringan();
  const sesiServer = useAuth((auth) => auth.sesiServer);
  return { laporan, takTerukur: laporan.length === 0 && (gagal || !adaJaringan || !sesiServer) };
}

/** The register with its photos, and with a marker for each substation of the user's units. */
function useGardu({ aktif, butuhGarduLain, bertanya, role, filters, dims }: MasukanAset) {
  const tampil = aktif.has('gardu');
  const perlu = tampil || butuhGarduLain;
  const { gardus, eviden, laporan, takTerukur } = useSaatTerjaga({
    gardus: useGarduListPS('', { enabled: perlu }).data,
    eviden: useAllGarduEvidenPS(perlu),
    ...usePengukuran(tampil && bertanya),
  });
  const scope = useUlpScope();

  const susunByKode = useCallback((semua: readonly LocalGardu[]) => susunGarduByKode(semua, eviden), [eviden]);
  const garduByKode = useBertahap(gardus, susunByKode);

  const dimensi = useMemo(
    () => (takTerukur ? dims.gardu?.filter(({ key }) => !KELAS_BEBAN.has(key)) : dims.gardu),
    [takTerukur, dims.gardu],
  );
  const filter = filters.gardu;
  const bolehKerja = bolehKerjaDiGardu(role);
  const susunLayer = useCallback(
    (semua: readonly LocalGardu[]) => susunLayerGardu(semua, { eviden, laporan, scope, filter, dimensi, bolehKerja }),
    [eviden, laporan, scope, filter, dimensi, bolehKerja],
  );
  const { dalamUnit, garduMarkers } = useBertahap(tampil ? gardus : TANPA_GARDU, susunLayer);

  return { gardus: perlu ? gardus : TANPA_GARDU, garduByKode, dalamUnit, garduMarkers };
}

function useJtm({ aktif, bertanya, filters, dims }: MasukanAset) {
  const tampil = aktif.has('jtm');
  const { lines, isLoading } = useAsetJtmLines({ enabled: tampil, bertanya });
  const semua = tampil ? lines : TANPA_SEGMEN;
  const warna = useMemo(() => petaWarnaPenyulang(semua.map(({ penyulang }) => penyulang)), [semua]);
  const jtmLines = useMemo(
    () => susunGarisJtm(saringRegister(semua, filters.jtm, dims.jtm), warna),
    [semua, filters.jtm, dims.jtm, warna],
  );
  return { semua, jtmLines, jtmMemuat: tampil && isLoading };
}

interface TiangPeta {
  id: string;
  lat: number;
  lng: number;
  nomorTiang: string;
  kategori: string;
  ulp: string;
  /** Whether a line uses it, if the server says so. */
  dipakai: boolean | undefined;
  titik: MapTitik;
}

const tiangPeta = ingatPerObjek(([id, lat, lng, nomorTiang, kategori, ulp, dipakai]: TitikTiang): TiangPeta => ({
  id,
  lat,
  lng,
  nomorTiang,
  kategori,
  ulp,
  dipakai: dipakai === undefined ? undefined : dipakai === 1,
  titik: { id, lat, lng, color: warnaTiang(kategori) },
}));

const SEMUA_TIANG = {};

function useTiang({ aktif, bertanya, filters, dims }: MasukanAset) {
  const tampil = aktif.has('tiang');
  const { data } = useTitikTiang(SEMUA_TIANG, tampil && bertanya);
  const semua = useMemo(() => (tampil ? (data?.titik ?? []).map(tiangPeta) : []), [tampil, data]);
  const tiangTitik = useMemo(
    () => saringRegister(semua, filters.tiang, dims.tiang).map(({ titik }) => titik),
    [semua, filters.tiang, dims.tiang],
  );
  return { semua, tiangTitik };
}

/**
 * Puts the company's network on a home's map: substations in the colour of their load, lines in that of their feeder,
 * and poles. A source that has no answer counts as empty.
 */
export function useLapisanAset(masukan: MasukanAset): HasilLapisanAset {
  const { gardus, garduByKode, dalamUnit, garduMarkers } = useGardu(masukan);
  const { semua: jtm, jtmLines, jtmMemuat } = useJtm(masukan);
  const { semua: tiang, tiangTitik } = useTiang(masukan);
  return useMemo(
    () => ({
      gardus,
      garduByKode,
      garduMarkers,
      jtmLines,
      tiangTitik,
      jtmMemuat,
      asetFilterData: { gardu: dalamUnit, jtm, tiang },
    }),
    [gardus, garduByKode, garduMarkers, jtmLines, tiangTitik, jtmMemuat, dalamUnit, jtm, tiang],
  );
}
