import { router } from 'expo-router';
import CloudOff from 'lucide-react-native/icons/cloud-off';

import { RejectReasonBanner, type TulisWaktu } from '@/components/detail/RejectReasonBanner';
import { PendingWorkflowBadge } from '@/components/sync/PendingWorkflowBadge';
import { penolakanTerakhir, riwayatLaporan, statusLaporan, type Laporan } from '@/shared/laporan/rekaman';
import { KotakPesan } from '@/shared/ui/KotakPesan';
import { Tombol } from '@/shared/ui/Tombol';

import type { Detail } from './use-detail-laporan';

/** Why a report was sent back, for as long as it is rejected. */
export function AlasanTolak({ laporan, waktu }: { laporan: Laporan; waktu?: TulisWaktu }) {
  const entri = statusLaporan(laporan) === 'REJECT' && penolakanTerakhir(riwayatLaporan(laporan));
  return entri ? <RejectReasonBanner note={entri.note} byName={entri.byName} at={entri.at} waktu={waktu} /> : null;
}

const LAPORAN_GAGAL = {
  judul: 'Laporan tidak diterima server',
  pesan: 'Laporan ini hanya tersimpan di HP ini.',
};
const PERUBAHAN_GAGAL = {
  judul: 'Perubahan tidak diterima server',
  pesan: 'Yang tampil di sini belum sesuai dengan server.',
};

/** Says that the server doesn't have what the screen shows. Unsent changes are drawn as if they had been accepted. */
export function BelumTerkirim({ detail, laporan }: { detail: Detail; laporan: Laporan }) {
  const { belumDiServer, adaYangMenunggu, adaYangDitolak } = detail;
  if (adaYangDitolak) {
    return (
      <KotakPesan nada="bahaya" {...(belumDiServer ? LAPORAN_GAGAL : PERUBAHAN_GAGAL)}>
        <Tombol
          label="Buka Status Sinkron"
          rupa="garis"
          nada="bahaya"
          ukuran="kecil"
          onPress={() => router.push('/powersync')}
        />
      </KotakPesan>
    );
  }
  if (!belumDiServer && !adaYangMenunggu) return null;
  return (
    <KotakPesan
      nada="pending"
      Icon={CloudOff}
      judul={belumDiServer ? 'Laporan belum terkirim' : 'Perubahan belum terkirim'}
      pesan="Tersimpan di HP ini dan dikirim otomatis begitu koneksi tersedia."
      ujung={<PendingWorkflowBadge laporanId={laporan.id} />}
    />
  );
}
