import { router, Stack, useFocusEffect, type Href, type NativeStackHeaderProps } from 'expo-router';
import Play from 'lucide-react-native/icons/play';
import Plus from 'lucide-react-native/icons/plus';
import RotateCcw from 'lucide-react-native/icons/rotate-ccw';
import WifiOff from 'lucide-react-native/icons/wifi-off';
import { useMemo, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { TombolSegarkan } from '@/components/daftar/segar';
import { ActionBar, type ButirBilah } from '@/components/detail/ActionBar';
import { TombolMenu } from '@/components/detail/MoreMenu';
import { TombolBagikanWa } from '@/components/laporan/bagikan/TombolBagikanWa';
import { normalizeError } from '@/shared/api/client';
import { useAuth } from '@/shared/auth/store';
import { useTerhubung } from '@/shared/network/net';
import { useSiapkanLayar } from '@/shared/ui/alamat';
import { showDialog } from '@/shared/ui/dialog/dialog';
import { goBack } from '@/shared/ui/header/go-back';
import { HeaderStack } from '@/shared/ui/header/HeaderStack';
import { TINGGI_BILAH_DUA_BARIS } from '@/shared/ui/header/tinggi';
import { jalankanAksi } from '@/shared/ui/jalankan-aksi';
import { KeadaanGagal, KeadaanMemuat } from '@/shared/ui/Keadaan';
import { useIsiTerakhir } from '@/shared/ui/sheet/use-isi-terakhir';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';
import { useBukaSekali } from '@/shared/ui/use-buka-sekali';
import { useSesudahTransisi } from '@/shared/ui/use-sesudah-transisi';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';
import { useHariIniWita } from '@/shared/util/use-hari-ini-wita';
import { usePernah } from '@/shared/util/use-pernah';
import { useSatuPerSatu } from '@/shared/util/use-satu-per-satu';
import { formatTanggalLengkap, todayWita } from '@/shared/util/wita';

import { alamatForm, ruteBeranda, ruteSesiAktif, type UntukForm } from '../alamat';
import { ringkasSesi } from '../aturan/cakupan';
import { asalSalinan, gagalMuat, keteranganSesi } from '../aturan/tampilan';
import { tawaranSesi, type TawaranSesi } from '../aturan/tawaran';
import { KartuSesi } from '../bagian/detail/KartuSesi';
import { adaMenu, KelolaSesi, type LembarSesi } from '../bagian/detail/KelolaSesi';
import { PanelSesi } from '../bagian/detail/PanelSesi';
import { LembarDetailHasil } from '../bagian/hasil/LembarDetailHasil';
import { useDetailSesi } from '../data/detail';
import { useJalurSesi } from '../data/jalur-sesi';
import { useSesiInspeksi } from '../data/sesi';
import { lanjutkanSesi } from '../kirim/kelola';
import type { HasilInspeksi, Tier } from '../rekaman';
import type { DetailSesiServer } from '../rekaman-server';

type Detail = ReturnType<typeof useDetailSesi>;
type Keadaan = Detail & { sesi: DetailSesiServer };

/** One patrol, be it the user's own or another officer's. */
export function DetailSesiScreen({ id }: { id: string }) {
  const [lembar, setLembar] = useState<LembarSesi | null>(null);
  // A deleted session isn't asked for any more while its screen goes.
  const [hilang, setHilang] = useState(false);
  const detail = useDetailSesi(hilang ? null : id, { salinanOffline: true });
  const { sesi, isLoading } = detail;
  const sudahMasuk = useSesudahTransisi();
  // A sheet keeps the session that it is just deleting.
  const terakhir = useIsiTerakhir(sesi);
  const tampil = sesi ?? (lembar ? terakhir : null);

  const kembaliKe = ruteDaftar(terakhir);
  function tinggalkan(): void {
    setHilang(true);
    goBack(kembaliKe);
  }
  return (
    <>
      <Stack.Screen options={useOpsiHeader(tampil, kembaliKe)} />
      {tampil && !hilang ? (
        <IsiDetail
          id={id}
          keadaan={{ ...detail, sesi: tampil }}
          sudahMasuk={sudahMasuk}
          lembar={lembar}
          setLembar={setLembar}
          tinggalkan={tinggalkan}
        />
      ) : isLoading || hilang ? (
        <KeadaanMemuat />
      ) : (
        <TanpaSesi id={id} detail={detail} />
      )}
    </>
  );
}

const ruteDaftar = (sesi: DetailSesiServer | null): Href => (sesi ? ruteBeranda(sesi.inspeksi.tier) : '/');

function useOpsiHeader(sesi: DetailSesiServer | null, kembaliKe: Href) {
  const { idLaporan = null, tanggalInspeksi: tanggal, tier } = sesi?.inspeksi ?? {};
  return useMemo(
    () => ({
      title: idLaporan ?? 'Detail Sesi',
      headerTitle: () => (
        <View>
          <Text variant="subjudul" role="heading" numberOfLines={1}>
            {idLaporan ?? 'Sesi Inspeksi Penyulang'}
          </Text>
          {tanggal ? (
            <Text variant="keterangan" numberOfLines={1}>
              {formatTanggalLengkap(tanggal)}
            </Text>
          ) : null}
        </View>
      ),
      header: (props: NativeStackHeaderProps) => (
        <HeaderStack {...props} kembaliKe={kembaliKe} labelKembali={tier && `Ke daftar Inspeksi Tier ${tier}`} />
      ),
    }),
    [idLaporan, tanggal, tier, kembaliKe],
  );
}

function TanpaSesi({ id, detail }: { id: string; detail: Detail }) {
  const { tanpaInternet, error, refetch } = detail;
  const kode = error ? (normalizeError(error).status ?? null) : null;
  const { pesan, tanpaSinyal, bisaUlang } = gagalMuat({ tanpaInternet, gagal: error !== null, kode });
  return (
    <KeadaanGagal
      pesan={pesan}
      {...(tanpaSinyal && { Icon: WifiOff, nada: 'netral' })}
      onCobaLagi={bisaUlang ? () => id && void refetch() : undefined}
    />
  );
}

interface IsiDetailProps {
  id: string;
  keadaan: Keadaan;
  sudahMasuk: boolean;
  lembar: LembarSesi | null;
  setLembar: (lembar: LembarSesi | null) => void;
  tinggalkan: () => void;
}

function IsiDetail({ id, keadaan, sudahMasuk, lembar, setLembar, tinggalkan }: IsiDetailProps) {
  const { sesi, dariServer, dariSalinan, salinanDisimpan, refetch } = keadaan;
  const { top, bottom } = useSafeAreaInsets();
  const hariIni = useHariIniWita();
  const terhubung = useTerhubung();
  const user = useAuth((state) => state.user);
  const aktifTier = useSesiInspeksi((state) => state.aktifTier);
  const tawaran = tawaranSesi({ ...keadaan, user, aktifTier, hariIni });
  useSiapkanLayar(sudahMasuk && (tawaran.koreksi || tawaran.tambahHasil) ? '/inspeksi-rutin/hasil' : null);

  const { inspeksi, hasil, temuan } = sesi;
  const { lines, panjang } = useJalurSesi({ ulp: inspeksi.ulp, hasil, celahMeter: sesi.celahSusurMeter, sudahMasuk });
  const ringkas = useMemo(() => ringkasSesi(hasil), [hasil]);
  const jumlahTemuan = Math.max(ringkas.temuan, inspeksi.jumlahTemuan ?? 0, temuan.length);

  const segarkan = useFungsiStabil(() => {
    if (terhubung) void refetch();
  });
  const segar = useMemo(() => ({ berjalan: false, mulai: segarkan }), [segarkan]);
  const bukaForm = useFormHasil(id, inspeksi.tier, segarkan);
  const [dipilih, setDipilih] = useState<HasilInspeksi | null>(null);
  const dikelola = usePernah(lembar !== null);
  const { butir, sibuk } = useBilah({ keadaan, tawaran, bukaForm, onPulihkan: () => setLembar('pulihkan') });

  const keterangan = keteranganSesi(sesi, { lanjutkan: tawaran.lanjutkan, hariIni });
  const koreksi = ({ id: koreksiId }: HasilInspeksi) => bukaForm({ koreksi: koreksiId, alasan: tawaran.perluAlasan });
  return (
    <View style={[gaya.layar, { paddingTop: top + TINGGI_BILAH_DUA_BARIS }]}>
      <Stack.Screen
        options={{
          headerRight: () => (
            <View style={gaya.kanan}>
              <TombolSegarkan segar={segar} />
              {dariServer && !dariSalinan && (
                <TombolBagikanWa jenis="inspeksi-rutin" id={inspeksi.id} bagian={hasil.map((satu) => satu.id)} />
              )}
              {adaMenu(tawaran) && (
                <TombolMenu label="Kelola sesi: ubah, buka lagi, batalkan" onPress={() => setLembar('menu')} />
              )}
            </View>
          ),
        }}
      />
      <KartuSesi
        sesi={sesi}
        ringkas={ringkas}
        jumlahTemuan={jumlahTemuan}
        panjang={panjang}
        asal={asalSalinan(dariServer, dariSalinan ? { disimpan: salinanDisimpan } : null)}
      />
      <PanelSesi
        sesi={sesi}
        lines={lines}
        panjang={panjang}
        ringkas={ringkas}
        sudahMasuk={sudahMasuk}
        keterangan={keterangan}
        segar={segar}
        bawah={spacing.xl + (butir.length > 0 ? 0 : bottom)}
        onBukaHasil={setDipilih}
      />
      {butir.length > 0 && <ActionBar butir={butir} sibuk={sibuk} />}
      <LembarDetailHasil
        hasil={dipilih}
        onClose={() => setDipilih(null)}
        onKoreksi={tawaran.koreksi ? koreksi : undefined}
      />
      {dikelola && (
        <KelolaSesi
          sesiId={id}
          sesi={sesi}
          milikSendiri={inspeksi.createdBy === user?.id}
          tawaran={tawaran}
          lembar={lembar}
          onLembar={setLembar}
          onHilang={tinggalkan}
          onSegarkan={segarkan}
        />
      )}
    </View>
  );
}

/** Opens the form of a result. When its user is back, the session is read again. */
function useFormHasil(sesi: string, tier: Tier, segarkan: () => void) {
  const dibuka = useRef(false);
  const saatKembali = useFungsiStabil(() => {
    if (dibuka.current) segarkan();
    dibuka.current = false;
  });
  useFocusEffect(saatKembali);
  const buka = useBukaSekali();
  return (params: Omit<UntukForm, 'tier' | 'sesi'>) => {
    dibuka.current = true;
    buka(alamatForm({ tier, sesi, ...params }));
  };
}

interface Bilah {
  keadaan: Keadaan;
  tawaran: TawaranSesi;
  bukaForm: ReturnType<typeof useFormHasil>;
  onPulihkan: () => void;
}

/** A patrol of another day is often opened just to be read, and would run again at a slip of the finger. */
function tanyaLanjutkan({ tanggalInspeksi, selesaiAt }: DetailSesiServer['inspeksi'], lanjutkan: () => void): void {
  if (tanggalInspeksi === todayWita()) return lanjutkan();
  const berganti = selesaiAt ? ', dan jam selesainya berganti' : '';
  const arti = `Ini patroli ${formatTanggalLengkap(tanggalInspeksi)}. Hasil baru tetap tercatat di tanggal itu${berganti}.`;
  showDialog('Lanjutkan sesi?', arti, [
    { label: 'Batal', kind: 'cancel' },
    { label: 'Lanjutkan', onPress: lanjutkan },
  ]);
}

/** The buttons at the foot of the screen. */
function useBilah({ keadaan: { sesi, lokal }, tawaran, bukaForm, onPulihkan }: Bilah) {
  const userId = useAuth((state) => state.user?.id);
  const { sibuk, mulai: lanjutkan } = useSatuPerSatu(async () => {
    if (!userId) return;
    const sumber = { userId, lokal: lokal?.status === 'AKTIF' ? null : lokal, server: sesi };
    if (await jalankanAksi(() => lanjutkanSesi(sumber), 'Sesi gagal dilanjutkan'))
      router.replace(ruteSesiAktif(sesi.inspeksi.tier));
  });
  const butir: (ButirBilah | false)[] = [
    tawaran.pulihkan && { label: 'Pulihkan sesi', Icon: RotateCcw, variant: 'primary', flex: 1, onPress: onPulihkan },
    tawaran.lanjutkan && {
      label: 'Lanjutkan sesi',
      Icon: Play,
      variant: 'primary',
      flex: 2,
      onPress: () => tanyaLanjutkan(sesi.inspeksi, () => void lanjutkan()),
    },
    tawaran.tambahHasil && {
      label: 'Tambah hasil',
      Icon: Plus,
      variant: 'primary',
      flex: 1,
      onPress: () => bukaForm({ tambah: true, alasan: true }),
    },
  ];
  return { sibuk, butir: butir.filter((satu) => satu !== false) };
}

const gaya = StyleSheet.create({
  layar: { flex: 1 },
  kanan: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
});
