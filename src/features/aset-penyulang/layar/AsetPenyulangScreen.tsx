import { useMemo, useState } from 'react';

import { LayarDaftar } from '@/components/daftar/LayarDaftar';
import { pitaSync, TombolSync, useSync } from '@/components/daftar/sync';
import { TAB_DASHBOARD, TAB_REKAP } from '@/components/daftar/TabBar';
import { useBacaLinesLebihAwal } from '@/features/aset-jtm/data/lines';

import { DasborPenyulang } from '../bagian/daftar/DasborPenyulang';
import { RekapPenyulang } from '../bagian/daftar/RekapPenyulang';
import { keBaris } from '../daftar';
import { useAsetPenyulang } from '../data';

/** The register of the feeders in the user's area, and how far their segments are drawn. */
export function AsetPenyulangScreen() {
  useBacaLinesLebihAwal();
  const { semua, isLoading, gagal, jtm } = useAsetPenyulang();
  const sync = useSync(() => jtm.refetch({ throwOnError: true }));
  const rows = useMemo(() => semua.map(keBaris), [semua]);
  const [hanyaBelum, setHanyaBelum] = useState(false);
  const daftar = { rows, memuat: isLoading, gagal, segar: sync, jtm };
  return (
    <LayarDaftar
      header={{ judul: 'Aset Penyulang', aksi: <TombolSync sync={sync} sibuk={jtm.isFetching} /> }}
      pita={pitaSync(sync)}
      tab={[
        {
          ...TAB_DASHBOARD,
          isi: <DasborPenyulang {...daftar} onLihatBelum={() => setHanyaBelum(true)} />,
        },
        {
          ...TAB_REKAP,
          isi: <RekapPenyulang {...daftar} hanyaBelum={hanyaBelum} onToggleBelum={() => setHanyaBelum(!hanyaBelum)} />,
        },
      ]}
    />
  );
}
