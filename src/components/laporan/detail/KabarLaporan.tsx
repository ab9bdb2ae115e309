import { RejectReasonBanner, type TulisWaktu } from '@/components/detail/RejectReasonBanner';
import { penolakanTerakhir, riwayatLaporan, statusLaporan, type Laporan } from '@/shared/laporan/rekaman';

/** Why a report was sent back, for as long as it is rejected. */
export function AlasanTolak({ laporan, waktu }: { laporan: Laporan; waktu?: TulisWaktu }) {
  const entri = statusLaporan(laporan) === 'REJECT' && penolakanTerakhir(riwayatLaporan(laporan));
  return entri ? <RejectReasonBanner note={entri.note} byName={entri.byName} at={entri.at} waktu={waktu} /> : null;
}
