import { LayarDaftar } from '@/components/daftar/LayarDaftar';
import { pitaSync, TombolSync, useSync } from '@/components/daftar/sync';
import { TAB_DASHBOARD, TAB_REKAP } from '@/components/daftar/TabBar';

import { DasborTiang } from '../bagian/daftar/DasborTiang';
import { RekapTiang } from '../bagian/daftar/RekapTiang';
import { useKatalogTiang } from '../data';
import { useSaringanTiang } from '../saringan';

/** The register of the poles. Only the server has it, and both tabs show what matches one filter. */
export function AsetTiangScreen() {
  const saring = useSaringanTiang();
  const katalog = useKatalogTiang(saring.saringan);
  const sync = useSync(katalog.muatUlang);
  const daftar = { saring, katalog, segar: sync };
  return (
    <LayarDaftar
      header={{ judul: 'Aset Tiang', aksi: <TombolSync sync={sync} sibuk={katalog.daftarQ.isFetching} /> }}
      pita={pitaSync(sync)}
      tab={[
        { ...TAB_DASHBOARD, isi: <DasborTiang {...daftar} /> },
        { ...TAB_REKAP, isi: <RekapTiang {...daftar} /> },
      ]}
    />
  );
}
