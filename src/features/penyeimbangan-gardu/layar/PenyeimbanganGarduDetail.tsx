import { BelumTerkirim } from '@/components/detail/BelumTerkirim';
import { DetailLaporan } from '@/components/laporan/detail/DetailLaporan';
import { KartuInfoLaporan } from '@/components/laporan/detail/KartuInfoLaporan';
import { KartuLokasi } from '@/components/laporan/detail/KartuLokasi';
import { RAGAM_BEBAN } from '@/components/laporan/detail/ragam';
import { RingkasanGardu } from '@/components/laporan/detail/RingkasanGardu';
import { useDetailLaporan } from '@/components/laporan/detail/use-detail-laporan';
import { jurusanBelumTermuat, jurusanLaporan } from '@/features/pengukuran-gardu/aturan/jurusan';
import { garduLaporan, trafoGardu } from '@/features/pengukuran-gardu/aturan/snapshot';
import { AlasanTolakBeban, KabarJurusanBelumTermuat } from '@/features/pengukuran-gardu/bagian/KabarUkur';
import { pembuatLaporan } from '@/features/pengukuran-gardu/rincian';
import { KabarLaporanLain } from '@/features/work-order/bagian/KabarLaporanLain';
import type { PenyeimbanganGardu } from '@/shared/schemas/penyeimbangan-gardu';

import { totalDariLaporan } from '../aturan/total';
import { KartuFotoSeimbang } from '../bagian/KartuFotoSeimbang';
import { KartuMaterialSeimbang } from '../bagian/KartuMaterialSeimbang';
import { JurusanSeimbangSection, PengukuranSection } from '../bagian/Perbandingan';
import { RingkasanSeimbang } from '../bagian/RingkasanSeimbang';
import { penyeimbanganGarduApi } from '../data';
import { fotoSeimbang } from '../foto';

/** One balancing with its readings before and after, and all that can be done with it. */
export function PenyeimbanganGarduDetail({ id }: { id: string }) {
  const detail = useDetailLaporan(penyeimbanganGarduApi, id);
  return (
    <DetailLaporan detail={detail} ragam={RAGAM_BEBAN} foto={({ laporan }) => fotoSeimbang(laporan).meta}>
      {({ laporan, materials }) => (
        <>
          <BelumTerkirim bacaan={detail} id={laporan.id} />
          <AlasanTolakBeban laporan={laporan} />
          <KabarLaporanLain laporan={laporan} />
          <GarduDanFoto laporan={laporan} />
          <Bacaan laporan={laporan} />
          <KartuMaterialSeimbang materials={materials} />
          <KartuInfoLaporan detail={detail} laporan={laporan} pembuat={pembuatLaporan} />
        </>
      )}
    </DetailLaporan>
  );
}

interface Props {
  laporan: PenyeimbanganGardu;
}

function GarduDanFoto({ laporan }: Props) {
  const { titik, ...gardu } = garduLaporan(laporan);
  return (
    <>
      <RingkasanGardu {...gardu} />
      <KartuFotoSeimbang laporan={laporan} />
      <KartuLokasi {...titik} tanpaAlamat />
    </>
  );
}

function Bacaan({ laporan }: Props) {
  const jurusan = jurusanLaporan(laporan);
  const belumTermuat = jurusanBelumTermuat(laporan);
  const { fasa, kapasitasKva } = trafoGardu(laporan.garduSnapshot);
  return (
    <>
      {jurusan.length > 0 && (
        <RingkasanSeimbang
          jurusan={jurusan}
          fasa={fasa}
          kapasitasKva={kapasitasKva}
          total={totalDariLaporan(laporan)}
        />
      )}
      {belumTermuat && <KabarJurusanBelumTermuat />}
      <PengukuranSection laporan={laporan} perJurusan={jurusan.length > 0 || belumTermuat} />
      {jurusan.length > 0 && <JurusanSeimbangSection jurusan={jurusan} fasa={fasa} />}
    </>
  );
}
