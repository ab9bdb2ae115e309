import ArrowDown from 'lucide-react-native/icons/arrow-down';
import ArrowUp from 'lucide-react-native/icons/arrow-up';
import CircleAlert from 'lucide-react-native/icons/circle-alert';
import CircleCheck from 'lucide-react-native/icons/circle-check';
import Clock from 'lucide-react-native/icons/clock';
import RefreshCw from 'lucide-react-native/icons/refresh-cw';
import RotateCcw from 'lucide-react-native/icons/rotate-ccw';
import Wifi from 'lucide-react-native/icons/wifi';
import WifiOff from 'lucide-react-native/icons/wifi-off';
import { StyleSheet, View } from 'react-native';

import { useAuth } from '@/shared/auth/store';
import { useTerhubung } from '@/shared/network/net';
import { usePSTableStats } from '@/shared/replica/statistik';
import { usePowerSyncStatus, type PowerSyncStatusSnapshot } from '@/shared/replica/status';
import { Kartu } from '@/shared/ui/Kartu';
import { KotakPesan } from '@/shared/ui/KotakPesan';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';
import { Tombol } from '@/shared/ui/Tombol';
import { gabungTeks } from '@/shared/util/teks';
import { useSatuPerSatu } from '@/shared/util/use-satu-per-satu';
import { useSekarang } from '@/shared/util/use-sekarang';
import { relativeTime } from '@/shared/util/wita';

import { kabarReplika } from '../../aturan/replika';
import { resetUlang, sambungUlang } from '../../perbaikan/replika';
import { tanyaDulu } from '../../perbaikan/tanya';
import { DownloadProgress } from '../DownloadProgress';
import { SectionCard, StatRow } from '../SectionCard';
import { KartuTabel } from './KartuTabel';

/** The state of the replica, with the ways to repair it. */
export function DataLokal() {
  const online = useTerhubung();
  const ps = usePowerSyncStatus();
  const tabel = usePSTableStats(5000);
  const sekarang = useSekarang();
  return (
    <>
      <KartuStatus ps={ps} online={online} />
      <KartuKoneksi ps={ps} online={online} sekarang={sekarang} />
      <KartuTabel {...tabel} sekarang={sekarang} />
      <Perbaikan online={online} />
    </>
  );
}

interface Props {
  ps: PowerSyncStatusSnapshot;
  online: boolean;
}

function KartuStatus({ ps, online }: Props) {
  const { redup, bahaya, ok, kuning } = useWarna();
  const { keadaan, label, hint } = kabarReplika(ps, { online });
  const { Icon, color } = {
    offline: { Icon: WifiOff, color: redup },
    galat: { Icon: CircleAlert, color: bahaya },
    berjalan: { Icon: RefreshCw, color: kuning[600] },
    tersinkron: { Icon: CircleCheck, color: ok },
    menunggu: { Icon: Clock, color: kuning[600] },
  }[keadaan];
  return (
    <Kartu style={gaya.kartu}>
      <View style={gaya.baris}>
        <Icon size={32} color={color} />
        <View style={gaya.lebar}>
          <Text variant="judul" style={{ color }}>
            {label}
          </Text>
          <Text variant="keterangan">{hint}</Text>
        </View>
      </View>
      {ps.downloading && <DownloadProgress {...ps} />}
    </Kartu>
  );
}

function KartuKoneksi({ ps, online, sekarang }: Props & { sekarang: number }) {
  const { ok, redup, kuning } = useWarna();
  const terputus = ps.connecting ? 'Menyambung...' : 'Terputus';
  const galat = gabungTeks('\n', [
    ps.downloadError && `Download: ${ps.downloadError}`,
    ps.uploadError && `Upload: ${ps.uploadError}`,
  ]);
  return (
    <SectionCard Icon={Wifi} title="Koneksi & Sync">
      <StatRow label="Jaringan" value={online ? 'Online' : 'Offline'} valueColor={online ? ok : redup} />
      <StatRow label="Server" value={ps.connected ? 'Tersambung' : terputus} valueColor={ps.connected ? ok : redup} />
      <StatRow
        label="Sinkron pertama"
        value={ps.hasSynced ? 'Selesai' : 'Belum'}
        valueColor={ps.hasSynced ? ok : kuning[600]}
      />
      <StatRow label="Sync terakhir" value={ps.lastSyncedAt === null ? '—' : relativeTime(ps.lastSyncedAt, sekarang)} />
      {ps.uploading && <StatRow Icon={ArrowUp} label="Upload" value="Sedang mengirim..." valueColor={kuning[600]} />}
      {ps.downloading && (
        <StatRow Icon={ArrowDown} label="Download" value="Sedang menerima..." valueColor={kuning[600]} />
      )}
      {galat ? <KotakPesan nada="bahaya" pesan={galat} /> : null}
    </SectionCard>
  );
}

function Perbaikan({ online }: { online: boolean }) {
  const sesiServer = useAuth((state) => state.sesiServer);
  const { sibuk: reconnecting, mulai: sambung } = useSatuPerSatu(sambungUlang);
  const { sibuk: resetting, mulai: reset } = useSatuPerSatu(resetUlang);
  const tanyaReset = () =>
    tanyaDulu(
      'Reset & Re-sync',
      'Semua data lokal akan dihapus lalu diambil ulang dari server. Perubahan offline yang belum terkirim BISA HILANG. Lanjutkan?',
      { label: 'Reset', onPress: () => void reset() },
    );
  return (
    <>
      <Tombol
        label={reconnecting ? 'Menyambung ulang...' : 'Sambungkan ulang'}
        Icon={RefreshCw}
        rupa="garis"
        disabled={!online}
        sibuk={reconnecting}
        onPress={sambung}
      />
      <Tombol
        label={resetting ? 'Mereset...' : 'Reset & Re-sync semua data'}
        Icon={RotateCcw}
        rupa="garis"
        nada="bahaya"
        disabled={!online || !sesiServer}
        sibuk={resetting}
        onPress={tanyaReset}
      />
      <Text variant="keterangan" style={gaya.catatan}>
        Reset akan menghapus data lokal dan download ulang dari server. Data offline yang belum terkirim BISA HILANG.
      </Text>
    </>
  );
}

const gaya = StyleSheet.create({
  kartu: { gap: spacing.lg, paddingHorizontal: 14 },
  baris: { flexDirection: 'row', alignItems: 'center', gap: spacing.lg },
  lebar: { flex: 1 },
  catatan: { paddingHorizontal: spacing.xl, textAlign: 'center' },
});
