// What an officer can see, by the screens' own hooks. A new list joins with a line.
import { useMemo } from 'react';

import { usePeriode } from '@/components/daftar/use-periode';
import { useDaftarLaporan } from '@/components/laporan/daftar/use-daftar-laporan';
import { useDetailLaporan } from '@/components/laporan/detail/use-detail-laporan';
import { useAsetGarduRequestDetail, useListAsetGarduRequests } from '@/features/aset-gardu-request/data';
import { PEKERJAAN_OPTIONS, bolehLayerPekerjaan } from '@/features/beranda/lapisan/pekerjaan/opsi';
import { useLapisanPekerjaan } from '@/features/beranda/lapisan/pekerjaan/use-lapisan-pekerjaan';
import { useIsiBuku } from '@/features/buku-penyulang/data';
import { eksekusiRowApi } from '@/features/eksekusi/data';
import { useRekapHariIni } from '@/features/fokus/data/rekap';
import { useTemuanOpenFokus } from '@/features/fokus/data/temuan-open';
import { useAntreanEksekutor } from '@/features/fokus/eksekutor/use-antrean';
import { useAntreanInspeksi } from '@/features/fokus/inspeksi/use-antrean';
import { useHalamanGaleri } from '@/features/galeri-foto/data';
import { useDaftarGangguan } from '@/features/gangguan/data/daftar';
import { useDetailGangguan } from '@/features/gangguan/data/detail';
import { useAsetGarduHistory, useHealthIndexGardu } from '@/features/gardu/data/kueri';
import { pengukuranGarduApi } from '@/features/gardu/data/pengukuran';
import { useDaftarLaporanGardu } from '@/features/inspeksi-gardu/data/daftar';
import { useDetailLaporanGardu } from '@/features/inspeksi-gardu/data/detail';
import { statusHasil } from '@/features/inspeksi-rutin/aturan/status-kirim';
import { useDetailSesi } from '@/features/inspeksi-rutin/data/detail';
import { useRiwayatSesi } from '@/features/inspeksi-rutin/data/riwayat';
import { useSesiAktif } from '@/features/inspeksi-rutin/data/sesi-aktif';
import { useStatusKirimInspeksi } from '@/features/inspeksi-rutin/data/status-kirim';
import { tawaranKms } from '@/features/kms-row/aturan';
import { kmsRowApi } from '@/features/kms-row/data';
import { useTindakanNotif } from '@/features/notifikasi/data';
import { useDaftarNotifikasi, useJumlahNotifikasi } from '@/features/notifikasi/data';
import { JENIS_FOTO, pemeliharaanGarduApi } from '@/features/pemeliharaan-gardu/data';
import { JENIS_FOTO as FOTO_JTMR, pemeliharaanJtmrApi } from '@/features/pemeliharaan-jtmr/data';
import { penebanganEkstraApi } from '@/features/penebangan-ekstra/data';
import { FOTO_UKUR } from '@/features/pengukuran-gardu/form/isian';
import { denganFotoAntrean } from '@/features/pengukuran-gardu/foto-antrean';
import { susunFotoUkur } from '@/features/pengukuran-gardu/rincian';
import { denganEvidenAntrean } from '@/features/penyeimbangan-gardu/aturan/eviden';
import { penyeimbanganGarduApi } from '@/features/penyeimbangan-gardu/data';
import { FIELD_FOTO_FASA } from '@/features/penyeimbangan-gardu/form/isian';
import { fotoSeimbang } from '@/features/penyeimbangan-gardu/foto';
import { usePapanPoin } from '@/features/peringkat/data';
import { useRingkasan } from '@/features/ringkasan/data/pimpinan';
import { useTugasSaya, useTemuanSaya } from '@/features/ringkasan/data/pribadi';
import { hitungAntre, hitungModeBanner } from '@/features/sync-status/aturan/banner';
import { useStatusAntrean } from '@/features/sync-status/data/use-status-antrean';
import { temuanApi } from '@/features/temuan/api';
import { useTemuanLaporanChain } from '@/features/temuan/data';
import { useDaftarTemuan } from '@/features/temuan/use-daftar';
import { useWorkOrderDetail } from '@/features/work-order/data/detail';
import { useKotakTugasSaya } from '@/features/work-order/data/kotak-tugas';
import { useAuth } from '@/shared/auth/store';
import { useFotoAntrean } from '@/shared/foto-queue/hooks';
import type { LaporanType } from '@/shared/foto-queue/jenis';
import type { HasilBaca } from '@/shared/laporan/baca-rekaman';
import { useOfflineFirst } from '@/shared/laporan/use-offline-first';
import { GIVEN_UP } from '@/shared/mutation-queue/row';
import { useOnline } from '@/shared/network/net';
import { useSyncPendingCount } from '@/shared/sync/pending-count';
import { useHariIniWita } from '@/shared/util/use-hari-ini-wita';

export interface Screen {
  useContent: () => unknown;
  /** Opens the record of each row. */
  useRecord?: (id: string) => unknown;
  /** Its photos in the queue, which a record's screen shows among the others. */
  foto?: LaporanType;
}

const useRentang = () => usePeriode('2_TAHUN').rentang;

/** The banner. A refused change waits for its officer, and isn't compared. */
function useBanner() {
  const antre = hitungAntre(useSyncPendingCount());
  return hitungModeBanner({ antre, gagal: 0, online: useOnline(), prevAntre: 0 });
}

/** What is on its way. Refused changes wait for their officer, and hold their photos. */
function useAntrean() {
  const { antrean } = useStatusAntrean().status;
  return (
    antrean && {
      foto: antrean.foto.filter(({ id, status }) => !antrean.fotoTertahan.has(id) && status !== 'failed'),
      mutasi: antrean.mutasi.filter(({ status }) => !GIVEN_UP.includes(status)),
    }
  );
}

/** A record with what its screen says of the way to the server. */
const rekaman = ({ data, belumDiServer, sudahTiada, adaYangMenunggu, adaYangDitolak }: HasilBaca<unknown>) => ({
  data,
  belumDiServer,
  sudahTiada,
  adaYangMenunggu,
  adaYangDitolak,
});

/** Its screen also has a card for each report that answers it. */
function useTemuan(id: string) {
  const { data: rantai } = useTemuanLaporanChain(id);
  const laporan =
    rantai &&
    Object.values(rantai).flatMap((satu) => satu.map(({ id, idLaporan, status }) => ({ id, idLaporan, status })));
  const bacaan = useOfflineFirst({ kind: 'temuan', resourceId: id, httpFetch: () => temuanApi.get(id) });
  return { ...rekaman(bacaan), laporan };
}

/** Its screen has a place for the photo of each reading. */
function usePengukuran(id: string) {
  const detail = useDetailLaporan(pengukuranGarduApi, id);
  const antrean = useFotoAntrean('laporan_pengukuran_gardu', id);
  const laporan = detail.data && denganFotoAntrean(detail.data.laporan, FOTO_UKUR, antrean);
  return { ...rekaman(detail), foto: laporan && susunFotoUkur(laporan).galeri };
}

/** So has this one, and its evidence besides. */
function usePenyeimbangan(id: string) {
  const detail = useDetailLaporan(penyeimbanganGarduApi, id);
  const antrean = useFotoAntrean('laporan_penyeimbangan_gardu', id);
  const laporan = detail.data && denganEvidenAntrean(detail.data.laporan, antrean);
  const foto = laporan && fotoSeimbang(denganFotoAntrean(laporan, FIELD_FOTO_FASA, antrean));
  return { ...rekaman(detail), foto: foto && [...foto.galeriUkur, ...foto.galeriEviden].map((satu) => satu.tersimpan) };
}

function useInspeksi(id: string) {
  const { baris, detail } = useDetailLaporanGardu(id);
  return { baris, detail };
}

/** Of a patrol that runs here, the phone also keeps what no screen shows. */
function usePatroliBerjalan() {
  const { aktif } = useSesiAktif();
  const kirim = useStatusKirimInspeksi();
  const hasil = aktif?.hasil.map(({ id, kondisi, catatan, temuan, fotoUrl, fotoUri }) => ({
    id,
    kondisi,
    catatan,
    temuan,
    foto: fotoUrl ?? fotoUri,
    kirim: statusHasil(kirim, id) ?? null,
  }));
  return aktif && { id: aktif.id, idLaporan: aktif.idLaporan, catatan: aktif.catatan, hasil };
}

/** Only this phone has the files of the results, but it shows the same photos. */
function usePatroli(id: string) {
  const { sesi } = useDetailSesi(id, { salinanOffline: true });
  const hasil = sesi?.hasil.map(({ fotoUri, fotoUrl, evidenUris: _, fotoUkurUris: __, ...satu }) => ({
    ...satu,
    foto: fotoUrl ?? fotoUri,
  }));
  return sesi && { ...sesi, hasil };
}

/** A summary of all years, for those who lead. */
const useRingkasanPimpinan = () => useRingkasan({}).data;
const useRentangPenuh = () => {
  const { from = '', to = '' } = useRentang();
  return { from, to };
};

/** The home's map with all of its layers. */
const LAYERS: ReadonlySet<string> = new Set(PEKERJAAN_OPTIONS.map(({ key }) => key));
const NO_FILTERS = {};
const NO_REGISTER = { gardus: [], garduByKode: new Map() };
function usePeta() {
  const role = useAuth(({ user }) => user?.role);
  const aktif = useMemo(() => new Set([...LAYERS].filter((key) => bolehLayerPekerjaan(role, key))), [role]);
  const { layer } = useLapisanPekerjaan({
    aktif,
    bertanya: true,
    rentang: useRentang(),
    preset: 'semua',
    filters: NO_FILTERS,
    dims: NO_FILTERS,
    aset: NO_REGISTER,
  });
  return Object.values(layer).flatMap(({ markers }) => markers);
}

const useLeads = () => useAuth(({ user }) => user?.role === 'TL_ULP');
const SEMUA_MODUL = { modul: [], collage: 'ikut' } as const;
const PENYULANG = { penyulang: 'ANGGREK', up3: 'LAWARO', zona: '' };

const useWorkOrder = () => useKotakTugasSaya({ pemantau: true }).items.filter(({ sumber }) => sumber === 'WO');

export const SCREENS: Readonly<Record<string, Screen>> = {
  'Temuan JTM/R': { useContent: () => useDaftarTemuan(false, useRentang()).rows, useRecord: useTemuan, foto: 'temuan' },
  'Temuan Gardu': { useContent: () => useDaftarTemuan(true, useRentang()).rows, useRecord: useTemuan, foto: 'temuan' },
  'Pemeliharaan Gardu': {
    useContent: () => useDaftarLaporan('pemeliharaan_gardu', pemeliharaanGarduApi, usePeriode('2_TAHUN')).rows,
    useRecord: (id) => rekaman(useDetailLaporan(pemeliharaanGarduApi, id)),
    foto: JENIS_FOTO,
  },
  'Pengukuran Gardu': {
    useContent: () => useDaftarLaporan('pengukuran_gardu', pengukuranGarduApi, usePeriode('2_TAHUN')).rows,
    useRecord: usePengukuran,
  },
  'Penyeimbangan Gardu': {
    useContent: () => useDaftarLaporan('penyeimbangan_gardu', penyeimbanganGarduApi, usePeriode('2_TAHUN')).rows,
    useRecord: usePenyeimbangan,
  },
  'Penebangan Ekstra': {
    useContent: () => useDaftarLaporan('penebangan_ekstra', penebanganEkstraApi, usePeriode('2_TAHUN')).rows,
    useRecord: (id) => rekaman(useDetailLaporan(penebanganEkstraApi, id)),
    foto: 'laporan_penebangan_ekstra',
  },
  'Eksekusi ROW': {
    useContent: () => useDaftarLaporan('eksekusi_row', eksekusiRowApi, usePeriode('2_TAHUN')).rows,
    useRecord: (id) => rekaman(useDetailLaporan(eksekusiRowApi, id)),
    foto: 'laporan_eksekusi_row',
  },
  'Pemeliharaan JTMR': {
    useContent: () => useDaftarLaporan('pemeliharaan_jtmr', pemeliharaanJtmrApi, usePeriode('2_TAHUN')).rows,
    useRecord: (id) => rekaman(useDetailLaporan(pemeliharaanJtmrApi, id)),
    foto: FOTO_JTMR,
  },
  'KMS ROW': {
    useContent: () => useDaftarLaporan('kms_row', kmsRowApi, usePeriode('2_TAHUN'), { denganTerhapus: true }).rows,
    useRecord: (id) => rekaman(useDetailLaporan(kmsRowApi, id, tawaranKms)),
  },
  'Pengajuan Gardu': {
    useContent: () => useListAsetGarduRequests('update').data?.request,
    useRecord: (id) => rekaman(useAsetGarduRequestDetail('update', id)),
  },
  Gangguan: {
    useContent: () => useDaftarGangguan(useRentang()).rows,
    useRecord: (id) => useDetailGangguan(id).baris,
    foto: 'gangguan_penyulang',
  },
  'Inspeksi Gardu': {
    useContent: () => useDaftarLaporanGardu(1, useRentang()).rows,
    useRecord: useInspeksi,
    foto: 'inspeksi_gardu',
  },
  'Patroli berjalan': { useContent: usePatroliBerjalan },
  Patroli: { useContent: () => useRiwayatSesi().rows, useRecord: usePatroli },
  'Kotak tugas': { useContent: () => useKotakTugasSaya({ pemantau: true }).items },
  'Work Order': { useContent: useWorkOrder, useRecord: (id) => useWorkOrderDetail(id).data },
  'Antrean eksekutor': { useContent: () => useAntreanEksekutor(null, useHariIniWita()).baris },
  'Antrean inspeksi': { useContent: () => useAntreanInspeksi(useHariIniWita()).items },
  'Rekap hari ini': { useContent: () => useRekapHariIni(useHariIniWita()).data },
  Peta: { useContent: usePeta },
  'Temuan terbuka': { useContent: () => useTemuanOpenFokus().data },
  Tindakan: { useContent: useTindakanNotif },
  'Ringkasan kerja': { useContent: () => useTugasSaya().data },
  'Temuan saya': {
    useContent: () =>
      useTemuanSaya(
        useAuth(({ user }) => user!.id),
        useRentangPenuh(),
      ).data,
  },
  Galeri: {
    useContent: () =>
      useHalamanGaleri({ ...useRentang(), ...SEMUA_MODUL, enabled: true }).data?.pages.flatMap(({ foto }) => foto),
  },
  'Riwayat gardu': { useContent: () => useAsetGarduHistory('g1').data },
  'Kesehatan gardu': { useContent: () => useHealthIndexGardu('g1').data },
  'Poin ROW': { useContent: () => usePapanPoin({ modul: 'eksekusi_row' }).data },
  'Poin JTMR': { useContent: () => usePapanPoin({ modul: 'pemeliharaan_jtmr' }).data },
  'Buku penyulang': { useContent: () => useIsiBuku(useLeads() ? PENYULANG : null, 'semua').data },
  Ringkasan: { useContent: () => useRingkasanPimpinan() },
  Lonceng: { useContent: useJumlahNotifikasi },
  'Kotak masuk': { useContent: () => useDaftarNotifikasi().rows },
  'Status sinkron': { useContent: useAntrean },
  'Kabar sinkron': { useContent: useBanner },
};
