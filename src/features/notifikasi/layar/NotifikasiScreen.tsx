import { FlashList } from '@shopify/flash-list';
import Bell from 'lucide-react-native/icons/bell';
import WifiOff from 'lucide-react-native/icons/wifi-off';
import { useEffect, useMemo, useState } from 'react';
import { ActivityIndicator, StyleSheet } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { BARIS_BERUBAH } from '@/components/daftar/baris-berubah';
import { LanjutanGagal } from '@/components/daftar/DaftarKatalog';
import { EmptyState } from '@/components/daftar/EmptyState';
import { LayarKaca, useAtasKaca } from '@/components/daftar/LayarKaca';
import { useKontrolSegar } from '@/components/daftar/segar';
import { tanyakanPassword, useKurangPassword } from '@/shared/auth/tanya-password';
import { useTerhubung } from '@/shared/network/net';
import { StatusBarTema } from '@/shared/ui/StatusBarTema';
import { useWarna } from '@/shared/ui/tema';
import { spacing } from '@/shared/ui/token';
import { useHariIniWita } from '@/shared/util/use-hari-ini-wita';
import { useSekarang } from '@/shared/util/use-sekarang';

import { BarisTampil } from '../bagian/BarisTampil';
import { KartuTindakan } from '../bagian/KartuTindakan';
import { KepalaNotifikasi } from '../bagian/KepalaNotifikasi';
import { JudulSeksi } from '../bagian/Kerangka';
import { useDaftarNotifikasi, useTindakanNotif, type DaftarNotifikasi } from '../data';
import { keadaanKosong, susunDaftar, type Saringan } from '../susunan';
import { useAksiNotifikasi } from '../use-aksi-notifikasi';

/** Fewer items than these may not fill the screen, and then no scrolling asks for the next page. */
const SELAYAR = 12;

interface IsiProps {
  daftar: DaftarNotifikasi;
  saringan: Saringan;
  onSaringan: (saringan: Saringan) => void;
}

/** The notices that the server keeps for the user, newest first, under the work that waits for them. */
export function NotifikasiScreen() {
  const daftar = useDaftarNotifikasi();
  const [saringan, onSaringan] = useState<Saringan>('semua');
  const props = { daftar, saringan, onSaringan };
  return (
    <LayarKaca header={<KepalaNotifikasi {...props} />}>
      <StatusBarTema />
      <Daftar {...props} />
    </LayarKaca>
  );
}

function Daftar(props: IsiProps) {
  const { daftar, saringan } = props;
  const { aktif, rows, menyegarkan, segarkan, bisaMuatLagi, gagalMuatLagi, muatLagi } = daftar;
  const kaca = useAtasKaca();
  const { bottom } = useSafeAreaInsets();
  const kontrolSegar = useKontrolSegar(aktif ? { berjalan: menyegarkan, mulai: segarkan } : undefined);
  const tindakan = useTindakanNotif();
  const { grupTerbuka, aksi, bukaTindakan, idDiperiksa, statusUpdate } = useAksiNotifikasi();
  const sekarang = useSekarang();
  const hariIni = useHariIniWita();
  const items = useMemo(
    () => susunDaftar(rows, { saringan, grupTerbuka, hariIni }),
    [rows, saringan, grupTerbuka, hariIni],
  );

  const kurang = items.length < SELAYAR && bisaMuatLagi && !gagalMuatLagi;
  useEffect(() => {
    if (kurang) muatLagi();
  }, [kurang, rows, muatLagi]);

  return (
    <FlashList
      // Another filter gives another list, which starts at its top.
      key={saringan}
      {...kaca.gulir}
      data={items}
      keyExtractor={({ key }) => key}
      getItemType={({ type }) => type}
      renderItem={({ item: satu }) =>
        satu.type === 'header' ? (
          <JudulSeksi judul={satu.judul} />
        ) : (
          <BarisTampil
            {...aksi}
            item={satu.item}
            pertama={satu.pertama}
            terakhir={satu.terakhir}
            sekarang={sekarang}
            status={satu.key === idDiperiksa ? statusUpdate : undefined}
          />
        )
      }
      ListHeaderComponent={
        saringan === 'semua' && tindakan.length > 0 ? <KartuTindakan rows={tindakan} onBuka={bukaTindakan} /> : null
      }
      ListEmptyComponent={<Kosong {...props} />}
      ListFooterComponent={items.length > 0 ? <Lanjutan {...daftar} /> : null}
      onEndReached={muatLagi}
      onEndReachedThreshold={0.4}
      {...BARIS_BERUBAH}
      refreshControl={kontrolSegar}
      contentContainerStyle={{ ...kaca.isi, paddingBottom: bottom + spacing['3xl'] }}
    />
  );
}

function Lanjutan({ memuatLagi, adaLagi, gagalMuatLagi, menungguJaringan, muatLagi }: DaftarNotifikasi) {
  if (memuatLagi) return <Putaran />;
  // The network's return reads on by itself.
  if (adaLagi && menungguJaringan) return <LanjutanGagal objek="notifikasi" />;
  return gagalMuatLagi ? <LanjutanGagal objek="notifikasi" onCobaLagi={muatLagi} /> : null;
}

function Putaran() {
  return <ActivityIndicator size="small" color={useWarna().aksen} style={gaya.putaran} />;
}

function Kosong({ daftar, saringan, onSaringan }: IsiProps) {
  const tersambung = useTerhubung() && !daftar.menungguJaringan;
  const kurangPassword = useKurangPassword();
  const keadaan = keadaanKosong({ ...daftar, adaBaris: daftar.rows.length > 0, tersambung });
  switch (keadaan) {
    case 'tanpa-sesi':
      return (
        <EmptyState
          Icon={WifiOff}
          title="Sesi sedang offline"
          subtitle="Notifikasi tersimpan di server. Begitu aplikasi tersambung kembali, isinya muncul di sini."
          actionLabel={kurangPassword ? 'Masukkan password' : undefined}
          onAction={tanyakanPassword}
        />
      );
    case 'memuat':
      return <Putaran />;
    case 'gagal':
      return (
        <EmptyState
          variant="error"
          Icon={Bell}
          title="Notifikasi gagal dimuat"
          subtitle="Server tidak bisa dihubungi. Tarik ke bawah atau ketuk tombol di bawah untuk mencoba lagi."
          actionLabel="Coba lagi"
          onAction={() => void daftar.segarkan()}
        />
      );
    case 'tersaring':
      return (
        <EmptyState
          Icon={Bell}
          title={saringan === 'belum' ? 'Semua sudah dibaca' : 'Tidak ada notifikasi di sini'}
          subtitle="Pilih saringan lain untuk melihat notifikasi lainnya."
          actionLabel="Tampilkan semua"
          onAction={() => onSaringan('semua')}
        />
      );
    case 'kosong':
      return (
        <EmptyState
          Icon={Bell}
          title="Belum ada notifikasi"
          subtitle="Pemberitahuan tentang pekerjaan Anda — penugasan, persetujuan, revisi, dan pengumuman — akan muncul di sini."
        />
      );
    case 'tanpa-koneksi':
      return (
        <EmptyState
          Icon={WifiOff}
          title="Tidak ada koneksi"
          subtitle="Sambungkan internet untuk melihat notifikasi terbaru."
        />
      );
    default:
      return keadaan satisfies never;
  }
}

const gaya = StyleSheet.create({ putaran: { marginVertical: spacing['3xl'] } });
