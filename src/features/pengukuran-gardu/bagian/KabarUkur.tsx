import CloudOff from 'lucide-react-native/icons/cloud-off';
import { ActivityIndicator, StyleSheet, View } from 'react-native';

import { RejectReasonBanner } from '@/components/detail/RejectReasonBanner';
import { useBisaTanya } from '@/shared/auth/use-bisa-tanya';
import { useFotoQueueStats, useFotoRekan } from '@/shared/foto-queue/hooks';
import { retryAllFailed } from '@/shared/foto-queue/queue/ulang';
import { kickWorker } from '@/shared/foto-queue/worker/worker';
import { penolakanTerakhir, riwayatLaporan, statusLaporan, type Laporan } from '@/shared/laporan/rekaman';
import { cobaLagi } from '@/shared/ui/coba-lagi';
import { kabarkanGagal } from '@/shared/ui/jalankan-aksi';
import { KotakPesan } from '@/shared/ui/KotakPesan';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';
import { Tombol } from '@/shared/ui/Tombol';

/** Why a load report was sent back. It stays during the revision, so that the reviewer sees what was asked for. */
export function AlasanTolakBeban({ laporan }: { laporan: Laporan }) {
  if (!['REJECT', 'REVISION'].includes(statusLaporan(laporan))) return null;
  const { note, byName, by, at } = penolakanTerakhir(riwayatLaporan(laporan)) ?? {};
  return <RejectReasonBanner note={note} byName={byName ?? by} at={at} />;
}

/** Stands where a report by direction would show its directions, which an old copy of it lacks. */
export function KabarJurusanBelumTermuat() {
  return (
    <KotakPesan
      nada="pending"
      pesan="Laporan ini diukur per jurusan, tapi rinciannya belum termuat di HP (salinan lama). Muat ulang saat online untuk melihat angka & foto per jurusan."
    />
  );
}

/** How far a report's photos have come, and those that have failed. */
export function KabarUnggah({ laporanId }: { laporanId: string }) {
  const { aksen, aksenTint } = useWarna();
  const bisaDikirim = useBisaTanya();
  const { pending, inProgress, success, failed } = useFotoQueueStats(laporanId);
  const milikRekan = useFotoRekan(laporanId);
  const ulangi = () =>
    cobaLagi(() =>
      retryAllFailed(laporanId).then(
        () => kickWorker(),
        (failure: unknown) => kabarkanGagal('Gagal retry', failure),
      ),
    );
  return (
    <>
      {pending + inProgress > 0 && (
        <View style={[gaya.kotak, { backgroundColor: aksenTint }]}>
          {/* Without a signal or a session nothing moves, so nothing spins. */}
          {bisaDikirim ? <ActivityIndicator size="small" color={aksen} /> : <CloudOff size={20} color={aksen} />}
          <Text variant="label" warna="aksen" style={gaya.teks}>
            {'Mengunggah foto… '}
            <Text style={gaya.tebal}>{`${inProgress + success}/${pending + inProgress + success}`}</Text>
          </Text>
          <Tombol label="Sync" rupa="garis" ukuran="kecil" onPress={ulangi} />
        </View>
      )}
      {failed > 0 && (
        <KotakPesan
          nada="bahaya"
          pesan={`${failed} foto gagal diunggah — cek koneksi.`}
          ujung={<Tombol label="Coba Ulang" nada="bahaya" ukuran="kecil" onPress={ulangi} />}
        />
      )}
      {milikRekan > 0 && <KotakPesan nada="pending" pesan={`${milikRekan} foto rekan di HP ini belum terkirim.`} />}
    </>
  );
}

const gaya = StyleSheet.create({
  kotak: { flexDirection: 'row', alignItems: 'center', gap: spacing.md, padding: spacing.lg, borderRadius: radius.lg },
  teks: { flex: 1, fontWeight: '500' },
  tebal: { fontWeight: '700' },
});
