import X from 'lucide-react-native/icons/x';
import { useMemo, useState } from 'react';

import { LayarDaftar } from '@/components/daftar/LayarDaftar';
import { PitaGalat } from '@/components/daftar/segar';
import { TAB_DASHBOARD, TAB_REKAP } from '@/components/daftar/TabBar';
import { SyncButton } from '@/components/daftar/TombolHeader';
import { normalizeError } from '@/shared/api/client';
import { useTerhubung } from '@/shared/network/net';
import { KotakPesan } from '@/shared/ui/KotakPesan';
import { TombolIkon } from '@/shared/ui/Tombol';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

import { DasborJtm } from '../bagian/daftar/DasborJtm';
import { RekapJtm } from '../bagian/daftar/RekapJtm';
import { keSegmen } from '../daftar';
import { useAsetJtmLines, useBacaLinesLebihAwal } from '../data/lines';

/** The register of the medium-voltage segments in the user's area. */
export function AsetJtmScreen() {
  useBacaLinesLebihAwal();
  const { lines, isLoading, isFetching, error, disimpan, refetch } = useAsetJtmLines();
  const terhubung = useTerhubung();
  const rows = useMemo(() => lines.map(keSegmen), [lines]);
  const [hanyaPerhatian, setHanyaPerhatian] = useState(false);
  const [berjalan, setBerjalan] = useState(false);
  const [galat, setGalat] = useState<string | null>(null);

  const sinkron = useFungsiStabil(async () => {
    if (!terhubung) return;
    setBerjalan(true);
    setGalat(null);
    const hasil = await refetch();
    if (hasil.error) setGalat(normalizeError(hasil.error).message);
    setBerjalan(false);
  });
  const segar = useMemo(() => ({ berjalan, mulai: sinkron }), [berjalan, sinkron]);
  const daftar = { rows, memuat: isLoading, segar };

  function pita() {
    // Without a copy on the phone, a failed read would look like an area that has no lines.
    if (error && terhubung && rows.length === 0)
      return <PitaGalat pesan={normalizeError(error).message} segar={segar} />;
    const tutup = (
      <TombolIkon Icon={X} label="Tutup" nada="bahaya" sisi={24} ukuranIkon={16} onPress={() => setGalat(null)} />
    );
    return galat && <KotakPesan nada="bahaya" pesan={galat} ujung={tutup} />;
  }

  return (
    <LayarDaftar
      header={{
        judul: 'Aset JTM',
        aksi: <SyncButton syncing={berjalan || isFetching} isConnected={terhubung} onPress={sinkron} />,
      }}
      pita={pita()}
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
