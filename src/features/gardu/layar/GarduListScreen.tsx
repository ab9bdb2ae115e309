import { useDeferredValue, useMemo, useState } from 'react';

import { LayarDaftar } from '@/components/daftar/LayarDaftar';
import { PitaGalat } from '@/components/daftar/segar';
import { pitaSync, TombolSync, useSync } from '@/components/daftar/sync';
import { TAB_DASHBOARD, TAB_REKAP } from '@/components/daftar/TabBar';
import { pesanTindakan } from '@/shared/auth/tanya-password';
import { useUlpScope } from '@/shared/dashboard/use-ulp-scope';
import { useTerhubung } from '@/shared/network/net';
import { usePowerSyncSyncFlags } from '@/shared/replica/status';
import { useDebouncedValue } from '@/shared/util/use-debounced-value';

import { bebanPuncakPerGardu } from '../aturan/beban';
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

  const { laporan, bacaan: pengukuran, isFetching, refetch } = useSemuaPengukuran();
  const puncak = useMemo(() => bebanPuncakPerGardu(laporan, data), [laporan, data]);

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
  const sumber = useMemo(
    (): SumberGardu => ({ gardus, puncak, pengukuran, isLoading, segar }),
    [gardus, puncak, pengukuran, isLoading, segar],
  );
  return { sumber, tanpaPengukuran: pengukuran === 'gagal' && gardus.length > 0 };
}

const pesanGalat = (failure: unknown) => friendlySyncError(pesanTindakan(failure));

/** The register of the user's units, as a dashboard of loads and as a list. The search outlives a change of tab. */
export function GarduListScreen() {
  const { sumber, tanpaPengukuran } = useSumberGardu(useTerhubung());
  // A substation that changes on the phone would otherwise have the dashboard drawn anew before anything else is done.
  const sumberDasbor = useDeferredValue(sumber);
  const sync = useSync(useGarduSync().syncAll, pesanGalat);
  const [search, setSearch] = useState('');
  const dicari = useDebouncedValue(search.trim(), JEDA_CARI_MS);

  return (
    <LayarDaftar
      header={{ judul: 'Daftar Gardu', aksi: <TombolSync sync={sync} /> }}
      pita={
        pitaSync(sync) ??
        (tanpaPengukuran && (
          <PitaGalat pesan="Pengukuran beban belum bisa dimuat, jadi beban gardu belum tampak." segar={sumber.segar} />
        ))
      }
      tab={[
        { ...TAB_DASHBOARD, isi: <DashboardTab {...sumberDasbor} segar={sumber.segar} /> },
        { ...TAB_REKAP, isi: <RekapTab {...sumber} search={search} onChangeSearch={setSearch} dicari={dicari} /> },
      ]}
    />
  );
}
