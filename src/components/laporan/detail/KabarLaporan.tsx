import WifiOff from 'lucide-react-native/icons/wifi-off';
import { useState } from 'react';

import { RejectReasonBanner, type TulisWaktu } from '@/components/detail/RejectReasonBanner';
import { JUDUL_TERKUNCI, mengapaTerkunci } from '@/components/laporan/terkunci';
import { useAuth } from '@/shared/auth/store';
import { ADA_FOTO_BARU } from '@/shared/laporan/aksi';
import { sedangDiperiksa } from '@/shared/laporan/alur';
import type { HasilBaca } from '@/shared/laporan/baca-rekaman';
import {
  catatanPengaju,
  penolakanTerakhir,
  riwayatLaporan,
  statusLaporan,
  type Laporan,
} from '@/shared/laporan/rekaman';
import { useOnline } from '@/shared/network/net';
import { KotakPesan } from '@/shared/ui/KotakPesan';

import { useTungguFoto } from './use-tunggu-foto';

/** Why a report was sent back, for as long as it is rejected. */
export function AlasanTolak({ laporan, waktu }: { laporan: Laporan; waktu?: TulisWaktu }) {
  const entri = statusLaporan(laporan) === 'REJECT' && penolakanTerakhir(riwayatLaporan(laporan));
  return entri ? <RejectReasonBanner note={entri.note} byName={entri.byName} at={entri.at} waktu={waktu} /> : null;
}

/** What the author of a report or a request tells whoever decides on it, for as long as it waits for that. */
export function CatatanPengaju({ laporan }: { laporan: Pick<Laporan, 'status' | 'workflowHistory'> }) {
  const catatan = sedangDiperiksa(laporan.status) && catatanPengaju(riwayatLaporan(laporan));
  // Until a new photo arrives, the one that it replaces is shown: no place is empty.
  useTungguFoto(catatan === ADA_FOTO_BARU);
  return catatan ? <KotakPesan pesan={catatan} /> : null;
}

/** Says that the report, which was opened to be corrected, isn't the user's to correct. */
export function TidakBisaDiedit({ laporan }: { laporan: Laporan }) {
  const userId = useAuth(({ user }) => user?.id);
  return <KotakPesan nada="pending" judul={JUDUL_TERKUNCI} pesan={mengapaTerkunci(laporan, userId)} />;
}

/** Says that a record is the phone's copy and can't be read again for now. Somebody may have sent it back or approved it since. */
export function KabarSalinan({ bacaan }: { bacaan: HasilBaca<unknown> }) {
  const { source, httpError, belumDiServer, sudahTiada } = bacaan;
  const online = useOnline();
  // This is state, because each new read clears the error for a moment, and a weak signal comes and goes. The page would jump again and
  // again.
  const [salinan, setSalinan] = useState(false);
  const dariServer = source === 'http';
  if (salinan ? dariServer : !dariServer && (!online || !!httpError)) setSalinan(!salinan);
  if (!salinan || belumDiServer || sudahTiada) return null;
  return (
    <KotakPesan nada="pending" Icon={WifiOff} pesan="Salinan tersimpan di HP — bisa belum memuat perubahan terbaru." />
  );
}
