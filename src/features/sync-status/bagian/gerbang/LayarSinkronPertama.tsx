import CircleAlert from 'lucide-react-native/icons/circle-alert';
import CircleCheck from 'lucide-react-native/icons/circle-check';
import CloudDownload from 'lucide-react-native/icons/cloud-download';
import Database from 'lucide-react-native/icons/database';
import RefreshCw from 'lucide-react-native/icons/refresh-cw';
import WifiOff from 'lucide-react-native/icons/wifi-off';
import { ScrollView, StyleSheet, View } from 'react-native';
import Animated from 'react-native-reanimated';
import { SafeAreaView } from 'react-native-safe-area-context';

import { StatusBar } from '@/platform/status-bar';
import { sumRowCounts, usePSTableStats } from '@/shared/replica/statistik';
import { AppLoadingScreen } from '@/shared/ui/AppLoadingScreen';
import type { Ikon } from '@/shared/ui/ikon';
import { KolomAplikasi } from '@/shared/ui/KolomAplikasi';
import { LatarMasuk } from '@/shared/ui/LatarMasuk';
import { Logo } from '@/shared/ui/Logo';
import { Sentuh } from '@/shared/ui/Sentuh';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';
import { Tombol } from '@/shared/ui/Tombol';
import { PUTIH, WARNA_MASUK } from '@/shared/ui/warna';
import { fmtBulat } from '@/shared/util/angka';

import { kabarGerbang, kemajuanGerbang, type KeadaanGerbang, type TahapGerbang } from '../../aturan/gerbang';
import { WARNA_GERBANG } from '../../warna';

const { jalan, siap: hijau, tertahan, gagal } = WARNA_GERBANG;

const RUPA: Record<Exclude<TahapGerbang, 'membuka'>, { Icon: Ikon; warna: string }> = {
  'db-gagal': { Icon: WifiOff, warna: tertahan },
  selesai: { Icon: CircleCheck, warna: hijau },
  offline: { Icon: WifiOff, warna: tertahan },
  terganggu: { Icon: CircleAlert, warna: gagal },
  menyambung: { Icon: CloudDownload, warna: jalan },
  mengunduh: { Icon: CloudDownload, warna: jalan },
};

interface Props extends KeadaanGerbang {
  bolehLewat: boolean;
  reconnecting: boolean;
  onCobaLagi: () => void;
  onLewati: () => void;
}

/** Stands in the app's place until the replica holds its data. It looks the same in every theme. */
export function LayarSinkronPertama({ bolehLewat, reconnecting, onCobaLagi, onLewati, ...keadaan }: Props) {
  const { siap, selesai, online, ps } = keadaan;
  const { tahap, judul, uraian } = kabarGerbang(keadaan);
  // Most starts end here: the data has long been there, and nothing is known of it yet.
  if (tahap === 'membuka') {
    return (
      <>
        <StatusBar icons="light" background={WARNA_MASUK.latar} />
        <AppLoadingScreen pesan={`${judul} · ${uraian}`} />
      </>
    );
  }
  const { Icon, warna } = RUPA[tahap];
  return (
    <View style={gaya.penuh} aria-busy={selesai}>
      <StatusBar icons="light" background={WARNA_MASUK.latar} />
      <LatarMasuk />
      <SafeAreaView edges={['top', 'bottom']} style={gaya.penuh}>
        <KolomAplikasi>
          <ScrollView contentContainerStyle={gaya.isi}>
            <View style={gaya.logo}>
              <View style={gaya.cahaya}>
                <Logo.Mark width={72} height={72} />
              </View>
              <Logo.Wordmark width={170} height={30} />
            </View>
            <Animated.View style={[gaya.kartu, muncul]}>
              <View style={gaya.kabar} aria-live="polite">
                <View style={gaya.baris}>
                  <Icon size={22} color={warna} />
                  <Text variant="judul" role="heading" style={gaya.judul}>
                    {judul}
                  </Text>
                </View>
                {/* The advice on a database that doesn't open is longer than the others, and must be read whole. */}
                <Text variant="isi" numberOfLines={tahap === 'db-gagal' ? undefined : 4} style={gaya.teks}>
                  {uraian}
                </Text>
              </View>
              {siap && (
                <>
                  <Kemajuan {...keadaan} />
                  <DaftarStatus {...keadaan} />
                </>
              )}
              {!selesai && (ps.downloadError !== null || !online) && (
                <Tombol
                  label="Coba lagi"
                  Icon={RefreshCw}
                  warna={WARNA_MASUK.latar}
                  style={gaya.cobaLagi}
                  sibuk={reconnecting}
                  onPress={onCobaLagi}
                />
              )}
              {!selesai && bolehLewat && <TautanLewati onPress={onLewati} />}
            </Animated.View>
            {siap && (
              <Text variant="keterangan" style={[gaya.teks, gaya.tengah, gaya.kaki]}>
                Jangan tutup aplikasi selama unduhan awal berlangsung.
              </Text>
            )}
          </ScrollView>
        </KolomAplikasi>
      </SafeAreaView>
    </View>
  );
}

function Kemajuan(keadaan: KeadaanGerbang) {
  const { bagian, teks } = kemajuanGerbang(keadaan);
  const persen = Math.round(bagian * 100);
  const backgroundColor = keadaan.selesai ? hijau : jalan;
  return (
    <View style={gaya.kabar}>
      <View role="progressbar" aria-valuemin={0} aria-valuemax={100} aria-valuenow={persen} style={gaya.lintasan}>
        <Animated.View style={[gaya.terisi, melebar, { width: `${bagian * 100}%`, backgroundColor }]} />
      </View>
      <View style={gaya.baris}>
        <Text variant="label" style={[gaya.nilai, gaya.penuh]}>
          {persen}%
        </Text>
        <Text variant="keterangan" style={[gaya.teks, gaya.angka]}>
          {teks}
        </Text>
      </View>
    </View>
  );
}

function DaftarStatus({ online, ps }: KeadaanGerbang) {
  const { stats } = usePSTableStats(5000);
  const belum = ps.connecting ? 'Menyambung…' : 'Belum tersambung';
  return (
    <View style={gaya.daftar}>
      <BarisStatus label="Jaringan" nilai={online ? 'Online' : 'Offline'} warna={online ? hijau : tertahan} />
      <BarisStatus label="Server" nilai={ps.connected ? 'Tersambung' : belum} warna={ps.connected ? hijau : tertahan} />
      <BarisStatus label="Data di perangkat" nilai={`${fmtBulat(sumRowCounts(stats))} baris`} Icon={Database} />
    </View>
  );
}

function BarisStatus({
  label,
  nilai,
  warna = PUTIH,
  Icon,
}: {
  label: string;
  nilai: string;
  warna?: string;
  Icon?: Ikon;
}) {
  return (
    <View style={gaya.baris}>
      {Icon && <Icon size={13} color={WARNA_GERBANG.ikon} />}
      <Text variant="label" style={gaya.label}>
        {label}
      </Text>
      <Text variant="label" style={[gaya.nilai, { color: warna }]}>
        {nilai}
      </Text>
    </View>
  );
}

function TautanLewati({ onPress }: { onPress: () => void }) {
  return (
    <Sentuh aria-label="Lanjutkan tanpa data" onPress={onPress} style={gaya.lewati}>
      <Text variant="subjudul" style={gaya.tautan}>
        Lanjutkan tanpa data
      </Text>
      <Text variant="keterangan" style={[gaya.teks, gaya.tengah]}>
        Unduhan tetap berjalan di latar. Beberapa menu kosong sampai selesai.
      </Text>
    </Sentuh>
  );
}

const muncul = {
  animationName: { from: { opacity: 0 } },
  animationDuration: 380,
  animationTimingFunction: 'ease-out',
} as const;
const melebar = { transitionProperty: 'width', transitionDuration: 350, transitionTimingFunction: 'ease-out' } as const;

const gaya = StyleSheet.create({
  penuh: { flex: 1 },
  isi: { flexGrow: 1, padding: spacing['2xl'], gap: spacing['3xl'] },
  logo: { alignItems: 'center', gap: spacing.xl, marginTop: 56, marginBottom: spacing.md },
  cahaya: { borderRadius: 36, boxShadow: WARNA_MASUK.cahayaLogo },
  kartu: {
    padding: spacing['2xl'],
    gap: spacing.xl,
    borderRadius: 20,
    borderWidth: 1,
    borderColor: WARNA_GERBANG.garis,
    backgroundColor: WARNA_GERBANG.kartu,
  },
  kabar: { gap: spacing.md },
  baris: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  judul: { flex: 1, color: PUTIH },
  teks: { color: WARNA_GERBANG.teks },
  tengah: { textAlign: 'center' },
  angka: { fontVariant: ['tabular-nums'] },
  lintasan: { height: 8, borderRadius: radius.pill, overflow: 'hidden', backgroundColor: WARNA_GERBANG.garis },
  terisi: { height: '100%', borderRadius: radius.pill },
  daftar: { gap: spacing.md, paddingTop: spacing.xl, borderTopWidth: 1, borderTopColor: WARNA_GERBANG.garis },
  label: { flex: 1, fontWeight: '400', color: WARNA_GERBANG.teks },
  nilai: { fontWeight: '700', fontVariant: ['tabular-nums'], color: PUTIH },
  cobaLagi: { backgroundColor: PUTIH },
  lewati: { alignItems: 'center', justifyContent: 'center', gap: spacing.xs },
  tautan: { color: PUTIH, textDecorationLine: 'underline' },
  kaki: { marginTop: 'auto' },
});
