import { router } from 'expo-router';
import Ban from 'lucide-react-native/icons/ban';
import CircleAlert from 'lucide-react-native/icons/circle-alert';
import CloudUpload from 'lucide-react-native/icons/cloud-upload';
import FileX from 'lucide-react-native/icons/file-x';
import Hourglass from 'lucide-react-native/icons/hourglass';
import PenLine from 'lucide-react-native/icons/pen-line';
import Play from 'lucide-react-native/icons/play';
import Undo from 'lucide-react-native/icons/undo-2';
import WifiOff from 'lucide-react-native/icons/wifi-off';
import { useEffect, useState } from 'react';

import type { ButirBilah } from '@/components/detail/ActionBar';
import { JudulRekaman } from '@/components/detail/JudulRekaman';
import { KartuDetail } from '@/components/detail/KartuDetail';
import { LayarDetail } from '@/components/detail/LayarDetail';
import { useBacaSaatKembali } from '@/components/detail/use-baca-saat-kembali';
import { TombolBagikanWa } from '@/components/laporan/bagikan/TombolBagikanWa';
import { normalizeError } from '@/shared/api/client';
import { canAccessModule } from '@/shared/auth/roles';
import { useAuth } from '@/shared/auth/store';
import { useIsFormBelow } from '@/shared/form/use-work';
import { buildFotoWorkOrderUrl, PHOTO_WIDTH } from '@/shared/foto/alamat';
import { titikTerpakai } from '@/shared/geo/koordinat';
import { jenisTemuan } from '@/shared/laporan/bagikan/bahan';
import { followRecordChanges } from '@/shared/mutation-queue/acara';
import { resourceOfKind } from '@/shared/offline/server-record';
import { KeadaanGagal, KeadaanKosong, KeadaanMemuat } from '@/shared/ui/Keadaan';
import { KotakPesan } from '@/shared/ui/KotakPesan';
import { useSatuPerSatu } from '@/shared/util/use-satu-per-satu';

import { alasanTolakBerlaku } from '../aturan';
import { AlasanWo, type ModeAlasan } from '../bagian/detail/AlasanWo';
import { KartuUkurAcuanWo } from '../bagian/detail/KartuUkurAcuanWo';
import { KartuPekerjaanWo, KartuUtamaWo } from '../bagian/detail/KartuUtamaWo';
import { LaporanTertautWo } from '../bagian/detail/LaporanTertautWo';
import { RiwayatWo } from '../bagian/detail/RiwayatWo';
import { DitugaskanKeSaya } from '../bagian/DitugaskanKeSaya';
import { GaleriFotoWo } from '../bagian/GaleriFotoWo';
import { KartuLokasiWo } from '../bagian/KartuLokasiWo';
import { KartuTemuanWo } from '../bagian/KartuTemuanWo';
import { bilahWo, type ButirBilahWo } from '../bilah';
import { woPakaiPekerjaan } from '../buat/tetapan';
import { useWorkOrderDetail } from '../data/detail';
import { useHitungJarak, usePosisiTugas } from '../data/jarak';
import { useKotakTugasSaya } from '../data/kotak-tugas';
import {
  useIdLaporanDiHp,
  useKoreksiMenunggu,
  useLaporanMenunggu,
  useRuteLaporanMenunggu,
  type LaporanMenunggu,
} from '../data/laporan-menunggu';
import { isWoTemuan, labelJenisWo } from '../jenis';
import type { DetailWorkOrder } from '../rekaman';
import { ruteEditLaporanWo, ruteLaporanTertaut, ruteMulaiKerjakan } from '../rute';
import { keteranganSumberDetailWo, lokasiRingkasWo, type SumberDetailWo } from '../teks';
import { woPakaiUkurAcuan } from '../ukur-acuan';

/** One work order: what is to be done, the reports about it, and what this user can do next. */
export function DetailWorkOrderScreen({ id }: { id: string }) {
  const detail = useWorkOrderDetail(id || null);
  const { data, sumber, refresh } = detail;
  useBacaSaatKembali(refresh);
  if (data) return <Halaman key={data.id} wo={data} sumber={sumber} refresh={refresh} />;
  return (
    <LayarDetail judul={<JudulRekaman judul={null} sementara="Work Order" />}>
      <TanpaData {...detail} ada={id !== ''} />
    </LayarDetail>
  );
}

type Keadaan = Pick<
  ReturnType<typeof useWorkOrderDetail>,
  'isLoading' | 'error' | 'offlineTanpaSalinan' | 'tidakTersediaLagi' | 'refresh'
>;

function TanpaData({
  isLoading,
  error,
  offlineTanpaSalinan,
  tidakTersediaLagi,
  refresh,
  ada,
}: Keadaan & { ada: boolean }) {
  const cobaLagi = () => void refresh();
  if (tidakTersediaLagi || !ada) return <TidakTersediaLagi />;
  if (isLoading) return <KeadaanMemuat pesan="Memuat Work Order…" />;
  if (offlineTanpaSalinan) {
    return (
      <KeadaanGagal
        Icon={WifiOff}
        judul="Work Order belum tersimpan di HP"
        pesan="Sambungkan internet untuk membukanya. Sesudah dibuka sekali, Work Order ini bisa dilihat tanpa sinyal."
        onCobaLagi={cobaLagi}
      />
    );
  }
  return (
    <KeadaanGagal
      judul="Gagal memuat Work Order"
      pesan={error ? normalizeError(error).message : undefined}
      onCobaLagi={cobaLagi}
    />
  );
}

/** Says that the work order is gone, and shows what there still is to do. */
function TidakTersediaLagi() {
  const { aktif, items, isLoading, dariCache, terpotong } = useKotakTugasSaya();
  const hitungJarak = useHitungJarak(usePosisiTugas({ aktif }));
  return (
    <>
      <KeadaanKosong
        Icon={FileX}
        judul="Work Order tidak tersedia lagi"
        pesan="Mungkin sudah dibatalkan, dialihkan ke tim lain, atau di luar wilayah Anda."
      />
      {aktif && (
        <DitugaskanKeSaya
          items={items}
          isLoading={isLoading}
          dariCache={dariCache}
          terpotong={terpotong}
          hitungJarak={hitungJarak}
        />
      )}
    </>
  );
}

interface HalamanProps {
  wo: DetailWorkOrder;
  sumber: SumberDetailWo;
  refresh: () => Promise<void>;
}

function Halaman({ wo, sumber, refresh }: HalamanProps) {
  const role = useAuth(({ user }) => user?.role);
  const pekerjaan = { workOrderId: wo.id, temuanId: wo.temuanId };
  const laporan = useLaporanMenunggu()(pekerjaan);
  const ruteMenunggu = useRuteLaporanMenunggu(pekerjaan);
  const koreksi = useKoreksiMenunggu(wo);
  const sedangDiisi = useIsFormBelow(isWoTemuan(wo.modul) ? { temuanId: wo.temuanId } : { workOrderId: wo.id });
  const [modeAlasan, setModeAlasan] = useState<ModeAlasan | null>(null);
  const [muatUlangKe, setMuatUlangKe] = useState(0);
  const { sibuk, mulai } = useSatuPerSatu(async () => {
    setMuatUlangKe((ke) => ke + 1);
    await refresh();
  });
  const { modul } = wo;
  useEffect(
    () => followRecordChanges(({ resourceType, where }) => resourceType === modul && where === 'server', refresh),
    [modul, refresh],
  );

  const bilah = bilahWo(wo, role, { laporan, koreksi })
    // Who looks at it over the form of its report goes back there.
    .filter(({ jenis }) => !(sedangDiisi && (jenis === 'mulai' || jenis === 'tolak')))
    .map((butir) => tombolBilah(butir, wo, { bukaAlasan: setModeAlasan, ruteMenunggu }));
  return (
    <>
      <LayarDetail
        judul={<JudulRekaman judul={wo.kode} sementara="Work Order" keterangan={labelJenisWo(modul)} />}
        kanan={<Bagikan wo={wo} />}
        bilah={bilah}
        segar={{ berjalan: sibuk, mulai }}
      >
        <Kartu
          wo={wo}
          sumber={sumber}
          muatUlangKe={muatUlangKe}
          role={role}
          menunggu={laporan}
          dikoreksi={koreksi === 'menunggu'}
        />
      </LayarDetail>
      <AlasanWo wo={wo} mode={modeAlasan} onTutup={() => setModeAlasan(null)} onSelesai={refresh} />
    </>
  );
}

interface PilihanBilah {
  bukaAlasan: (mode: ModeAlasan) => void;
  ruteMenunggu: ReturnType<typeof useRuteLaporanMenunggu>;
}

function tombolBilah(butir: ButirBilahWo, wo: DetailWorkOrder, { bukaAlasan, ruteMenunggu }: PilihanBilah): ButirBilah {
  const menunggu = { variant: 'secondary', flex: 2, disabled: true, onPress() {} } as const;
  switch (butir.jenis) {
    case 'mulai':
      return tombol('Mulai Kerjakan', Play, () => router.push(ruteMulaiKerjakan(wo)));
    case 'lanjutkan':
      return tombol('Lanjutkan Laporan', PenLine, () => router.push(ruteLaporanTertaut(wo.modul, butir.laporanId)));
    case 'perbaiki':
      return tombol('Perbaiki Laporan', PenLine, () => router.push(ruteEditLaporanWo(wo.modul, butir.laporanId)));
    case 'menunggu':
      return { label: 'Menunggu persetujuan TL', Icon: Hourglass, ...menunggu };
    case 'antre':
      return {
        label: 'Laporan menunggu terkirim',
        Icon: CloudUpload,
        ...menunggu,
        ...(ruteMenunggu && { disabled: false, onPress: () => router.push(ruteMenunggu) }),
      };
    case 'gagal-kirim':
      return {
        ...tombol('Laporan gagal terkirim', CircleAlert, () => router.push('/sync-status')),
        variant: 'warning',
      };
    case 'tolak':
      return { ...tombol('Tolak', Undo, () => bukaAlasan('tolak')), variant: 'destructive' };
    case 'batal':
      return { ...tombol('Batalkan', Ban, () => bukaAlasan('batal')), variant: 'danger' };
    default:
      return butir satisfies never;
  }
}

const tombol = (label: string, Icon: ButirBilah['Icon'], onPress: () => void): ButirBilah => ({
  label,
  Icon,
  variant: 'primary',
  flex: 1,
  onPress,
});

/** Shares the newest report, or before there is one the finding. A work order itself can't be shared. */
function Bagikan({ wo }: { wo: DetailWorkOrder }) {
  const { laporan, modul, temuanId, asetGarduId } = wo;
  const diHp = useIdLaporanDiHp(wo);
  const [terbaru] = [...laporan].reverse().sort((a, b) => (b.tanggal ?? '').localeCompare(a.tanggal ?? ''));
  if (terbaru) return <TombolBagikanWa jenis={resourceOfKind(modul)} id={terbaru.id} bagian={diHp} />;
  if (!temuanId) return null;
  return <TombolBagikanWa jenis={jenisTemuan(asetGarduId ? 'GARDU' : null)} id={temuanId} bagian={diHp} />;
}

interface KartuProps {
  wo: DetailWorkOrder;
  sumber: SumberDetailWo;
  muatUlangKe: number;
  role: string | undefined;
  menunggu: LaporanMenunggu;
  /** The correction of a report that was sent back waits on this phone. */
  dikoreksi: boolean;
}

function Kartu({ wo, sumber, muatUlangKe, role, menunggu, dikoreksi }: KartuProps) {
  const { id, kode, temuanId, pekerjaan } = wo;
  const keterangan = keteranganSumberDetailWo(sumber);
  const alasanTolak = alasanTolakBerlaku(wo);
  const foto = wo.fotoRujukanUrls.map((_, ke) => ({
    kecil: buildFotoWorkOrderUrl(id, ke, { width: PHOTO_WIDTH.TILE }),
    besar: buildFotoWorkOrderUrl(id, ke),
    label: `Foto rujukan ${ke + 1}`,
  }));
  const bukaUkur = canAccessModule(role, 'pengukuran-gardu')
    ? (idLaporan: string) => router.push(`/pengukuran-gardu/${encodeURIComponent(idLaporan)}`)
    : undefined;
  const titik = titikTerpakai(wo.latitude, wo.longitude);
  const adaLaporan = wo.laporan.length > 0;
  return (
    <>
      {keterangan && <KotakPesan nada="netral" Icon={WifiOff} pesan={keterangan} />}
      {alasanTolak && <KotakPesan nada="bahaya" judul="Alasan ditolak" pesan={alasanTolak} />}
      {wo.alasanBatal && <KotakPesan nada="bahaya" judul="Alasan dibatalkan" pesan={wo.alasanBatal} />}
      <KartuUtamaWo wo={wo} dilaporkan={dikoreksi || menunggu === 'menunggu' || menunggu === 'gagal'} />
      {adaLaporan && <LaporanTertautWo wo={wo} menunggu={menunggu} />}
      {woPakaiUkurAcuan(wo) && (
        <KartuUkurAcuanWo
          asetGarduId={wo.asetGarduId}
          dibuatPada={wo.createdAt}
          onBukaLaporan={bukaUkur}
          muatUlangKe={muatUlangKe}
        />
      )}
      {foto.length > 0 && (
        <KartuDetail>
          <GaleriFotoWo judul="Foto rujukan" foto={foto} meta={kode} />
        </KartuDetail>
      )}
      {titik && <KartuLokasiWo {...titik} wilayah={lokasiRingkasWo(wo)} />}
      {woPakaiPekerjaan(wo.modul) && pekerjaan.length > 0 && (
        <KartuPekerjaanWo pekerjaan={pekerjaan} diForm={!isWoTemuan(wo.modul)} />
      )}
      {!adaLaporan && <LaporanTertautWo wo={wo} menunggu={menunggu} />}
      {temuanId && isWoTemuan(wo.modul) && (
        <KartuTemuanWo
          temuanId={temuanId}
          muatUlangKe={muatUlangKe}
          onBuka={() => router.push(`/temuan/${encodeURIComponent(temuanId)}`)}
        />
      )}
      <RiwayatWo wo={wo} />
    </>
  );
}
