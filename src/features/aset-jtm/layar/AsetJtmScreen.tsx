import { useMemo, useState } from 'react';

import { LayarDaftar } from '@/components/daftar/LayarDaftar';
import { PitaGalat } from '@/components/daftar/segar';
import { pitaSync, TombolSync, useSync } from '@/components/daftar/sync';
import { TAB_DASHBOARD, TAB_REKAP } from '@/components/daftar/TabBar';
import { normalizeError } from '@/shared/api/client';
import { useTerhubung } from '@/shared/network/net';

import { DasborJtm } from '../bagian/daftar/DasborJtm';
import { RekapJtm } from '../bagian/daftar/RekapJtm';
import { keSegmen } from '../daftar';
import { useAsetJtmLines, useBacaLinesLebihAwal } from '../data/lines';

/** The register of the medium-voltage segments in the user's area. */
export function AsetJtmScreen() {
  useBacaLinesLebihAwal();
  const { lines, isLoading, isFetching, error, disimpan, refetch } = useAsetJtmLines();
  const sync = useSync(() => refetch({ throwOnError: true }));
  const terhubung = useTerhubung();
  const rows = useMemo(() => lines.map(keSegmen), [lines]);
  const [hanyaPerhatian, setHanyaPerhatian] = useState(false);

  // Without a copy on the phone, a failed read would look like an area that has no lines.
  const gagal = error !== null && terhubung && rows.length === 0;
  // Nor does anybody know of any lines while the server can't be asked.
  const daftar = { rows, takTerbaca: gagal || disimpan === null, memuat: isLoading, segar: sync };
  return (
    <LayarDaftar
      header={{
        judul: 'Aset JTM',
        aksi: <TombolSync sync={sync} sibuk={isFetching} />,
      }}
      pita={gagal ? <PitaGalat pesan={normalizeError(error).message} segar={sync} /> : pitaSync(sync)}
      tab={[
        {
          ...TAB_DASHBOARD,
          isi: <DasborJtm {...daftar} disimpan={disimpan} onLihatPerhatian={() => setHanyaPerhatian(true)} />,
        },
        { ...TAB_REKAP, isi: <RekapJtm {...daftar} hanyaPerhatian={hanyaPerhatian} onPerhatian={setHanyaPerhatian} /> },
      ]}
    />
  );
}
