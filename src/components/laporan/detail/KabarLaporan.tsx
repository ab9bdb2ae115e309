import CloudOff from 'lucide-react-native/icons/cloud-off';

import { RejectReasonBanner, type TulisWaktu } from '@/components/detail/RejectReasonBanner';
import { PendingWorkflowBadge } from '@/components/sync/PendingWorkflowBadge';
import { penolakanTerakhir, riwayatLaporan, statusLaporan, type Laporan } from '@/shared/laporan/rekaman';
import { KotakPesan } from '@/shared/ui/KotakPesan';

import type { Detail } from './use-detail-laporan';

/** Why a report was sent back, for as long as it is rejected. */
export function AlasanTolak({ laporan, waktu }: { laporan: Laporan; waktu?: TulisWaktu }) {
  const entri = statusLaporan(laporan) === 'REJECT' && penolakanTerakhir(riwayatLaporan(laporan));
  return entri ? <RejectReasonBanner note={entri.note} byName={entri.byName} at={entri.at} waktu={waktu} /> : null;
}

/** A screen shows the changes that wait as if they were made, so it has to say that the server doesn't have them yet. */
export function BelumTerkirim({ detail, laporan }: { detail: Detail; laporan: Laporan }) {
  const { belumDiServer, adaYangMenunggu, adaYangDitolak } = detail;
  if (adaYangDitolak) {
    const pesan = 'Yang tampil di sini belum sesuai dengan server. Buka lagi saat ada sinyal.';
    return <KotakPesan nada="bahaya" judul="Perubahan ditolak server" pesan={pesan} />;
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
