import { useMemo } from 'react';

import { urlFotoEvidenGardu } from '@/features/gardu/foto';
import type { GarduEviden } from '@/features/gardu/rekaman';
import { useAuth } from '@/shared/auth/store';
import type { Letak } from '@/shared/geo/koordinat';
import { useSekarang } from '@/shared/util/use-sekarang';

import { titikDari, waktuUkurSekarang } from '../aturan';
import { bolehUkurFokus, useGarduPerluUkur } from '../data/gardu';
import { denganUkur } from '../data/gardu-dikerjakan';
import { usePekerjaanDiGardu } from '../data/use-pekerjaan-di-gardu';
import { markerItemInspeksi } from '../inspeksi/marker';
import { susunAntreanInspeksi } from '../inspeksi/susun';
import { saringLokasi } from '../saring/aturan';
import type { SaringFokus } from '../saring/use-saring-fokus';

interface OpsiTabUkur {
  /** The tab is open: only then the map needs its markers. */
  terbuka: boolean;
  hariIni: string;
  posisi: Letak | null;
  saring: SaringFokus;
  eviden: ReadonlyMap<string, readonly GarduEviden[]>;
}

/** The substations whose load is due to be measured again, for the roles that measure. */
export function useTabUkur({ terbuka, hariIni, posisi, saring, eviden }: OpsiTabUkur) {
  const boleh = useAuth(({ user }) => bolehUkurFokus(user?.role));
  const { data, terjawab, isFetching, muatUlang } = useGarduPerluUkur(boleh);
  const pekerjaan = usePekerjaanDiGardu();
  const waktuSekarang = waktuUkurSekarang(useSekarang());

  const semua = useMemo(() => {
    if (!data) return [];
    const gardu = denganUkur(data.gardu, pekerjaan);
    const bahan = { hariIni, posisi, waktuSekarang, ukur: gardu, ambangUkurBulan: data.ambangBulan };
    const items = susunAntreanInspeksi({ ...bahan, temuan: [], segmen: [], gardu: [], ambangBulan: 0 });
    // Those that were never measured would hide what is due.
    return items.filter(({ kelas }) => kelas === 'ukur');
  }, [data, pekerjaan, hariIni, posisi, waktuSekarang]);
  const { items, tanpaData } = useMemo(
    () => saringLokasi(semua, ({ id }) => saring.garduId(id), saring),
    [semua, saring],
  );
  const markers = useMemo(
    () =>
      (terbuka ? items : []).flatMap((item) => {
        const titik = titikDari(item.lat, item.lng);
        return titik ? markerItemInspeksi({ ...item, ...titik }, urlFotoEvidenGardu(item.id, eviden.get(item.id))) : [];
      }),
    [terbuka, items, eviden],
  );
  const disaring = items.length < semua.length;
  return { boleh, items, disaring, markers, tanpaData: tanpaData.length, terjawab, memuat: isFetching, muatUlang };
}
