import WifiOff from 'lucide-react-native/icons/wifi-off';

import { KotakPesan } from '@/shared/ui/KotakPesan';

import { useYangDitunggu } from './KosongPeriode';

/** How far a list's rows are those of the server. */
export interface KeadaanDaftar {
  rows: readonly unknown[];
  /** Why the server's list couldn't be read. */
  galat: Error | null;
  /** The server can be asked: there is a signal that carries data, and a session. */
  bisaTanya: boolean;
  /** Copies on the phone stand in for the server's rows. */
  dariCache: boolean;
  /** The server has answered. Until then nobody knows whether a list without rows is really empty. */
  terjawab: boolean;
}

interface Props {
  daftar: KeadaanDaftar;
  /** What is said while the server's rows can't be had. */
  offline: string;
}

/** What stands under the title of a list without rows. */
export function useKeteranganKosong({ bisaTanya, terjawab }: KeadaanDaftar, periode: string): string {
  const menunggu = useYangDitunggu();
  return bisaTanya || terjawab ? `pada periode ${periode}` : menunggu;
}

/** The server was asked for a list and hasn't given it. Without rows, that list must not be called empty. */
export const takTerbaca = ({ bisaTanya, terjawab, galat }: KeadaanDaftar): boolean =>
  bisaTanya && !terjawab && galat !== null;

/** Says at the top of a list why it may not be complete. */
export function KabarSalinan({ daftar: { bisaTanya, dariCache, galat, rows }, offline }: Props) {
  if (!bisaTanya || dariCache) return <KotakPesan nada="pending" Icon={WifiOff} pesan={offline} />;
  if (!galat || rows.length > 0) return null;
  return <KotakPesan nada="bahaya" pesan="Gagal memuat daftar — tarik ke bawah untuk mencoba lagi." />;
}
