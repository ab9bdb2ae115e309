import { useDeferredValue, useMemo, useState } from 'react';

import { LayarDaftar } from '@/components/daftar/LayarDaftar';
import { PitaGalat } from '@/components/daftar/segar';
import { pitaSync, TombolSync, useSync } from '@/components/daftar/sync';
import { TAB_DASHBOARD, TAB_REKAP } from '@/components/daftar/TabBar';
import { pesanTindakan } from '@/shared/auth/tanya-password';
import { useUlpScope } from '@/shared/dashboard/use-ulp-scope';
import { useTerhubung } from '@/shared/network/net';
import { usePowerSyncSyncFlags } from '@/shared/replica/status';
import { KotakPesan } from '@/shared/ui/KotakPesan';
import { useDebouncedValue } from '@/shared/util/use-debounced-value';

import { bebanPuncakPerGardu, puncakGardu } from '../aturan/beban';
import { friendlySyncError } from '../aturan/galat-sync';
import { DashboardTab } from '../bagian/daftar/DashboardTab';
import { RekapTab } from '../bagian/daftar/RekapTab';
import type { SumberGardu } from '../bagian/daftar/sumber';
import { useGarduList, useGarduSync } from '../data/kueri';
import { useSemuaPengukuran } from '../data/pengukuran';
import { useGarduListPS } from '../data/replika';

const JEDA_CARI_MS = 300;

function useSumberGardu(isConnected: boolean) {
  const { data, isLoading: membaca } = useGarduListPS();
  // Only for its download: with no rows anywhere, a connected phone fills the fallback table by itself.
  useGarduList(undefined, { enabled: !membaca && data.length === 0 });
  const { downloading } = usePowerSyncSyncFlags();
  const isLoading = membaca || (downloading && isConnected && data.length === 0);
  const { matchesRecord } = useUlpScope();
  const gardus = useMemo(
    () => data.filter(({ ulp, up3, subUlp }) => matchesRecord(ulp, up3, subUlp)),
    [data, matchesRecord],
  );

  const { laporan, bacaan, isFetching, refetch } = useSemuaPengukuran();
  const puncak = useMemo(() => bebanPuncakPerGardu(laporan, data), [laporan, data]);
  // Where each substation has a load, nobody misses the older measurements.
  const lengkap = useMemo(() => gardus.every((gardu) => puncakGardu(puncak, gardu)), [gardus, puncak]);
  const pengukuran = bacaan === 'terbaru' && lengkap ? 'terbaca' : bacaan;

  // The register follows the replica by itself, so a pull has only the measurements to ask for.
  const [berjalan, setBerjalan] = useState(false);
  const segar = useMemo(() => {
    async function mulai() {
      if (!isConnected) return;
      setBerjalan(true);
      await refetch();
      setBerjalan(false);
    }
    return { berjalan: berjalan && isFetching, mulai };
  }, [berjalan, isFetching, isConnected, refetch]);
  return useMemo(
    (): SumberGardu => ({ gardus, puncak, pengukuran, isLoading, segar }),
    [gardus, puncak, pengukuran, isLoading, segar],
  );
}

function pitaPengukuran({ gardus, pengukuran, segar }: SumberGardu) {
  if (pengukuran === 'terbaru') {
    const pesan = 'Beban hanya dari pengukuran terbaru. Gardu yang lama tidak diukur tampak belum diukur.';
    return <KotakPesan nada="pending" pesan={pesan} />;
  }
  const tanpaBeban = pengukuran === 'gagal' && gardus.length > 0;
  return (
    tanpaBeban && <PitaGalat pesan="Pengukuran beban belum bisa dimuat, jadi beban gardu belum tampak." segar={segar} />
  );
}

const pesanGalat = (failure: unknown) => friendlySyncError(pesanTindakan(failure));

/** The register of the user's units, as a dashboard of loads and as a list. The search outlives a change of tab. */
export function GarduListScreen() {
  const sumber = useSumberGardu(useTerhubung());
  // A substation that changes on the phone would otherwise have the dashboard drawn anew before anything else is done.
  const sumberDasbor = useDeferredValue(sumber);
  const sync = useSync(useGarduSync().syncAll, pesanGalat);
  const [search, setSearch] = useState('');
  const dicari = useDebouncedValue(search.trim(), JEDA_CARI_MS);

  return (
    <LayarDaftar
      header={{ judul: 'Daftar Gardu', aksi: <TombolSync sync={sync} /> }}
      pita={pitaSync(sync) ?? pitaPengukuran(sumber)}
      tab={[
        { ...TAB_DASHBOARD, isi: <DashboardTab {...sumberDasbor} segar={sumber.segar} /> },
        { ...TAB_REKAP, isi: <RekapTab {...sumber} search={search} onChangeSearch={setSearch} dicari={dicari} /> },
      ]}
    />
  );
}
