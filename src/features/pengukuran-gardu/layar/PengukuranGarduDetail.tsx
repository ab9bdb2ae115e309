import { BelumTerkirim } from '@/components/detail/BelumTerkirim';
import { DetailLaporan } from '@/components/laporan/detail/DetailLaporan';
import { KartuInfoLaporan } from '@/components/laporan/detail/KartuInfoLaporan';
import { RAGAM_BEBAN } from '@/components/laporan/detail/ragam';
import { useDetailLaporan } from '@/components/laporan/detail/use-detail-laporan';
import { pengukuranGarduApi } from '@/features/gardu/data/pengukuran';
import { KabarLaporanLain } from '@/features/work-order/bagian/KabarLaporanLain';

import { IsiPengukuran } from '../bagian/IsiPengukuran';
import { AlasanTolakBeban } from '../bagian/KabarUkur';
import { metaFotoUkur, pembuatLaporan } from '../rincian';

/** One load measurement, and all that can be done with it. */
export function PengukuranGarduDetail({ id }: { id: string }) {
  const detail = useDetailLaporan(pengukuranGarduApi, id);
  return (
    <DetailLaporan detail={detail} ragam={RAGAM_BEBAN} foto={metaFotoUkur}>
      {({ laporan }) => (
        <>
          <BelumTerkirim bacaan={detail} id={laporan.id} />
          <AlasanTolakBeban laporan={laporan} />
          <KabarLaporanLain laporan={laporan} />
          <IsiPengukuran laporan={laporan} />
          <KartuInfoLaporan detail={detail} laporan={laporan} pembuat={pembuatLaporan} />
        </>
      )}
    </DetailLaporan>
  );
}
