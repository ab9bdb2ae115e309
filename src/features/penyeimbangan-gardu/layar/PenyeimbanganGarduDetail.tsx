import { KartuDetail } from '@/components/detail/KartuDetail';
import { LokasiDetail } from '@/components/detail/LokasiDetail';
import { RejectReasonBanner } from '@/components/detail/RejectReasonBanner';
import { DetailLaporan } from '@/components/laporan/detail/DetailLaporan';
import { BelumTerkirim } from '@/components/laporan/detail/KabarLaporan';
import { KartuInfoLaporan } from '@/components/laporan/detail/KartuInfoLaporan';
import { RAGAM_BEBAN } from '@/components/laporan/detail/ragam';
import { RingkasanGardu } from '@/components/laporan/detail/RingkasanGardu';
import { useDetailLaporan } from '@/components/laporan/detail/use-detail-laporan';
import { numOrNull } from '@/features/pengukuran-gardu/aturan/fase';
import { fasaGardu, kapasitasGardu } from '@/features/pengukuran-gardu/aturan/snapshot';
import { penolakanTerakhir, riwayatLaporan, statusLaporan } from '@/shared/laporan/rekaman';
import { openInGoogleMaps } from '@/shared/map/google-maps';
import type { PenyeimbanganGardu } from '@/shared/schemas/penyeimbangan-gardu';
import { KotakPesan } from '@/shared/ui/KotakPesan';
import { teksTerisi } from '@/shared/util/teks';

import { jurusanBelumTermuat } from '../aturan/sisi';
import { totalDariLaporan } from '../aturan/total';
import { KartuFotoSeimbang } from '../bagian/KartuFotoSeimbang';
import { KartuMaterialSeimbang } from '../bagian/KartuMaterialSeimbang';
import { JurusanSeimbangSection, PengukuranSection } from '../bagian/Perbandingan';
import { RingkasanSeimbang } from '../bagian/RingkasanSeimbang';
import { penyeimbanganGarduApi } from '../data';
import { fotoSeimbang, jurusanLaporan } from '../foto';

/** One balancing with its readings before and after, and all that can be done with it. */
export function PenyeimbanganGarduDetail({ id }: { id: string }) {
  const detail = useDetailLaporan(penyeimbanganGarduApi, id);
  return (
    <DetailLaporan detail={detail} ragam={RAGAM_BEBAN} foto={({ laporan }) => fotoSeimbang(laporan).meta}>
      {({ laporan, materials }) => (
        <>
          <BelumTerkirim detail={detail} laporan={laporan} />
          <Alasan laporan={laporan} />
          <Gardu laporan={laporan} />
          <KartuFotoSeimbang laporan={laporan} />
          <Lokasi laporan={laporan} />
          <Bacaan laporan={laporan} />
          <KartuMaterialSeimbang materials={materials} />
          <KartuInfoLaporan detail={detail} laporan={laporan} />
        </>
      )}
    </DetailLaporan>
  );
}

interface Props {
  laporan: PenyeimbanganGardu;
}

function Alasan({ laporan }: Props) {
  if (!['REJECT', 'REVISION'].includes(statusLaporan(laporan))) return null;
  const entri = penolakanTerakhir(riwayatLaporan(laporan));
  return <RejectReasonBanner note={entri?.note} byName={entri?.byName ?? entri?.by} at={entri?.at} />;
}

function Gardu({ laporan }: Props) {
  const snapshot = laporan.garduSnapshot ?? {};
  return (
    <RingkasanGardu
      kodeGardu={laporan.kodeGardu}
      namaGardu={teksTerisi(snapshot.namaGardu) ?? teksTerisi(snapshot.nama_gardu) ?? teksTerisi(laporan.namaGardu)}
      info={{ ...snapshot, up3: laporan.up3 ?? snapshot.up3, ulp: laporan.ulp ?? snapshot.ulp }}
      keterangan={laporan.keterangan?.trim()}
    />
  );
}

function Lokasi({ laporan }: Props) {
  const lat = numOrNull(laporan.latitude ?? laporan.garduSnapshot?.latitude);
  const lng = numOrNull(laporan.longitude ?? laporan.garduSnapshot?.longitude);
  if (!lat || !lng) return null;
  return (
    <KartuDetail judul="Lokasi">
      <LokasiDetail lat={lat} lng={lng} onBuka={() => openInGoogleMaps(lat, lng)} />
    </KartuDetail>
  );
}

function Bacaan({ laporan }: Props) {
  const jurusan = jurusanLaporan(laporan);
  const belumTermuat = jurusanBelumTermuat(laporan);
  const fasa = fasaGardu(laporan.garduSnapshot);
  const kapasitasKva = kapasitasGardu(laporan.garduSnapshot);
  return (
    <>
      {jurusan.length > 0 && (
        <RingkasanSeimbang {...{ jurusan, fasa, kapasitasKva }} total={totalDariLaporan(laporan)} />
      )}
      {belumTermuat && (
        <KotakPesan
          nada="pending"
          pesan="Laporan ini diukur per jurusan, tapi rinciannya belum termuat di HP (salinan lama). Muat ulang saat online untuk melihat angka & foto per jurusan."
        />
      )}
      <PengukuranSection laporan={laporan} perJurusan={jurusan.length > 0 || belumTermuat} />
      {jurusan.length > 0 && <JurusanSeimbangSection jurusan={jurusan} fasa={fasa} />}
    </>
  );
}
