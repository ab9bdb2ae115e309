import { useIsFocused, useFocusEffect } from 'expo-router';
import FileQuestion from 'lucide-react-native/icons/file-question';
import Trash2 from 'lucide-react-native/icons/trash-2';
import { useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { GalatAksiPolos } from '@/components/detail/GalatAksi';
import { Memuat } from '@/components/detail/keadaan';
import { LayarDetail } from '@/components/detail/LayarDetail';
import { MoreMenu, TombolMenu } from '@/components/detail/MoreMenu';
import { NoteModal } from '@/components/detail/NoteModal';
import { useBacaSaatKembali } from '@/components/detail/use-baca-saat-kembali';
import { alamatDaftar } from '@/components/laporan/alamat';
import { TombolBagikanWa } from '@/components/laporan/bagikan/TombolBagikanWa';
import { BuatWorkOrderSheet } from '@/features/work-order/bagian/BuatWorkOrderSheet';
import { saranCatatanDariTemuan } from '@/features/work-order/buat/catatan';
import { useLaporanMenunggu, useRuteLaporanMenunggu } from '@/features/work-order/data/laporan-menunggu';
import { normalizeError } from '@/shared/api/client';
import { isServersVerdict } from '@/shared/api/http';
import { useAuth } from '@/shared/auth/store';
import { useIsFormBelow } from '@/shared/form/use-work';
import { useFotoUploadedListener } from '@/shared/foto-queue/hooks';
import { TidakTersediaError } from '@/shared/laporan/baca-rekaman';
import { jenisTemuan } from '@/shared/laporan/bagikan/bahan';
import { metaFotoGrup } from '@/shared/laporan/foto-grup';
import type { Laporan } from '@/shared/laporan/rekaman';
import { useOfflineFirst, type OfflineFirst } from '@/shared/laporan/use-offline-first';
import { showDialog } from '@/shared/ui/dialog/dialog';
import { goBack } from '@/shared/ui/header/go-back';
import { JudulDetail } from '@/shared/ui/header/JudulDetail';
import { KeadaanGagal, KeadaanKosong } from '@/shared/ui/Keadaan';
import { spacing } from '@/shared/ui/token';
import { Tombol } from '@/shared/ui/Tombol';
import { useBukaSekali } from '@/shared/ui/use-buka-sekali';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

import { temuanApi } from '../api';
import { IsiTemuan } from '../bagian/detail/IsiTemuan';
import { useTemuanLaporanChain } from '../data';
import { alamatFotoTemuan, grupFotoTemuan } from '../foto';
import { hakTemuan, TANPA_HAK } from '../hak';
import type { TemuanRecord } from '../rekaman';
import { masihMenjawab } from '../status';
import { temuanUntukWo } from '../untuk-work-order';
import { useAksiTemuan } from './use-aksi-temuan';
import { useMulaiOtomatis } from './use-mulai-otomatis';

interface TemuanDetailProps {
  id: string;
  /** The link asks to open the report's form at once. */
  mulai?: boolean;
}

/** One finding, and what its reader may do about it. Without a signal it shows what the phone has. */
export function TemuanDetail({ id, mulai = false }: TemuanDetailProps) {
  const bacaan = useOfflineFirst({
    kind: 'temuan',
    resourceId: id,
    httpFetch: () => temuanApi.get(id),
    barisUtuh: true,
  });
  useBacaSaatKembali(bacaan.refresh);
  // A finding of a patrol or an inspection has its photos from there.
  const { inspeksiHasilId, inspeksiAsal } = bacaan.data ?? {};
  useFotoUploadedListener(inspeksiHasilId ?? inspeksiAsal?.id, () => void bacaan.refresh());
  const [terhapus, setTerhapus] = useState(false);
  if (terhapus) {
    return (
      <LayarDetail>
        <KeadaanKosong Icon={Trash2} pesan="Temuan ini sudah dihapus." />
      </LayarDetail>
    );
  }
  if (!bacaan.data) {
    return (
      <LayarDetail>
        <BelumAda bacaan={bacaan} />
      </LayarDetail>
    );
  }
  return <Halaman key={id} bacaan={bacaan} temuan={bacaan.data} mulai={mulai} onTerhapus={() => setTerhapus(true)} />;
}

function BelumAda({ bacaan: { isLoading, error, refresh } }: { bacaan: OfflineFirst<TemuanRecord> }) {
  if (isLoading) return <Memuat pesan="Memuat detail temuan..." />;
  // Only the server can say that there is no such finding.
  if (error && !isServersVerdict(error, 404)) {
    const pesan =
      error instanceof TidakTersediaError
        ? 'Temuan ini belum tersimpan di HP. Sambungkan internet untuk membukanya.'
        : normalizeError(error).message;
    return <KeadaanGagal judul="Gagal memuat detail" pesan={pesan} onCobaLagi={() => void refresh()} />;
  }
  return (
    <KeadaanKosong Icon={FileQuestion} nada="bahaya" judul="Data temuan tidak ditemukan">
      <Tombol rupa="polos" label="Kembali" onPress={() => goBack(alamatDaftar('temuan'))} />
    </KeadaanKosong>
  );
}

interface HalamanProps {
  bacaan: OfflineFirst<TemuanRecord>;
  temuan: TemuanRecord;
  mulai: boolean;
  onTerhapus: () => void;
}

function Halaman({ bacaan, temuan, mulai, onTerhapus }: HalamanProps) {
  const { source, belumDiServer, sudahTiada, refresh } = bacaan;
  const user = useAuth((state) => state.user);
  const rantai = useRantai(belumDiServer ? null : temuan.id);
  const menunggu = useLaporanMenunggu()({ temuanId: temuan.id }) !== 'tidak-ada';
  const sedangDiisi = useIsFormBelow({ temuanId: temuan.id });
  const diHp = menunggu || sedangDiisi;
  const adaLaporan = diHp || rantai.laporan.length > 0;
  const dilaporkan = diHp || rantai.laporan.some((satu) => masihMenjawab(temuan, satu));
  const semuaHak = sudahTiada ? TANPA_HAK : hakTemuan({ temuan, user, adaLaporan, dilaporkan, belumDiServer });
  // The row of a list doesn't tell the work orders, on which all but the edit rests.
  const dariBaris = source !== 'http' && !belumDiServer && temuan.workOrders === undefined;
  const hak = dariBaris ? { ...TANPA_HAK, edit: semuaHak.edit } : semuaHak;
  const buka = useBukaSekali();
  const ruteMenunggu = useRuteLaporanMenunggu({ temuanId: temuan.id });
  const aksi = useAksiTemuan({ temuan, hak, bacaan, ruteMenunggu, buka, onTerhapus });
  useMulaiOtomatis({ diminta: mulai, siap: hak.mulai && rantai.terjawab, temuan, fokus: useIsFocused(), buka });

  const foto = useMemo(() => metaFotoGrup(temuan.id, grupFotoTemuan(temuan), alamatFotoTemuan), [temuan]);
  const untukWo = useMemo(() => temuanUntukWo(temuan), [temuan]);
  const saranCatatan = useMemo(() => saranCatatanDariTemuan(temuan), [temuan]);
  const kanan = (
    <View style={gaya.kanan}>
      <TombolBagikanWa jenis={jenisTemuan(temuan.objek)} id={temuan.id} siap={!belumDiServer && !sudahTiada} />
      <TombolMenu onPress={aksi.bukaMenu} />
    </View>
  );
  return (
    <>
      <LayarDetail
        judul={<JudulDetail id={temuan.idLaporan ?? ''} tanggal={temuan.tanggalTemuan} status={temuan.status ?? ''} />}
        kanan={kanan}
        bilah={aksi.bilah}
        sibuk={aksi.sibuk}
        galat={aksi.galat && <GalatAksiPolos pesan={aksi.galat} onTutup={aksi.tutupGalat} />}
        foto={foto}
        segar={{ berjalan: bacaan.isLoading, mulai: refresh }}
      >
        <IsiTemuan temuan={temuan} bacaan={bacaan} />
      </LayarDetail>
      <MoreMenu {...aksi.menu} />
      <NoteModal {...aksi.lembarAlasan} />
      <BuatWorkOrderSheet
        visible={aksi.membuatWo}
        temuan={untukWo}
        saranCatatan={saranCatatan}
        onClose={() => {
          aksi.tutupWo();
          // The server may have refused a work order because a colleague has just made one.
          void refresh();
        }}
        onSelesai={(kode, { sudahDiberiTahu }) => {
          aksi.tutupWo();
          void refresh();
          if (!sudahDiberiTahu) showDialog('Work Order dibuat', `${kode} sudah dikirim ke tim penerima.`);
        }}
      />
    </>
  );
}

/** The reports that were started from a finding. They are asked for again whenever the screen comes back to the front. */
function useRantai(id: string | null): { laporan: readonly Laporan[]; terjawab: boolean } {
  const { data, isFetching, isPending, isPaused, isError, refetch } = useTemuanLaporanChain(id);
  const bacaLagi = useFungsiStabil(() => {
    if (id) void refetch({ cancelRefetch: false });
  });
  useFocusEffect(bacaLagi);
  return { laporan: Object.values(data ?? {}).flat(), terjawab: isPaused || (!isFetching && (!isPending || isError)) };
}

const gaya = StyleSheet.create({ kanan: { flexDirection: 'row', alignItems: 'center', gap: spacing.lg } });
