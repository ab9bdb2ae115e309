import { useEffect, useState, useSyncExternalStore } from 'react';
import { useStore } from 'zustand';

import { appState } from '@/platform/app-state';
import { useLayarFokusAman } from '@/shared/network/polling';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

import { useKameraAktif } from './kamera-aktif';
import { buatPengamat, type KeadaanLokasi, type OpsiPengamat } from './pengamat';

interface OpsiLokasi extends OpsiPengamat {
  /** False: only `refetch` looks for the position. */
  autoFetch?: boolean;
  /** Goes on while a camera of the app is open. */
  tetapSaatKamera?: boolean;
}

interface LokasiPengguna extends KeadaanLokasi {
  /** Looks anew, as accurately as the phone can, and shows what it finds however small the move. */
  refetch: () => Promise<void>;
  /** Asks the user, and tells whether the position may be known. */
  requestPermission: () => Promise<boolean>;
}

/** Where the phone is, followed only while the screen is in use: the receiver empties the battery. */
export function useUserLocation(opsi: OpsiLokasi = {}): LokasiPengguna {
  const { autoFetch = true, pauseWhenBlurred = true, tetapSaatKamera = false } = opsi;
  const layarFokus = useLayarFokusAman(pauseWhenBlurred);
  const aplikasiDiDepan = useAplikasiDiDepan(pauseWhenBlurred);
  const kameraTertutup = useKameraAktif(({ jumlah }) => jumlah === 0);
  const terlihat = layarFokus && aplikasiDiDepan && (tetapSaatKamera || kameraTertutup);

  const opsiTerbaru = useFungsiStabil(() => opsi);
  const [pengamat] = useState(() => buatPengamat(opsiTerbaru));
  useEffect(() => pengamat.pasang(), [pengamat]);
  useEffect(() => pengamat.ikuti({ terlihat, otomatis: autoFetch }), [pengamat, terlihat, autoFetch]);

  const { refetch, requestPermission } = pengamat;
  return { ...useStore(pengamat.keadaan), refetch, requestPermission };
}

const diDepan = () => appState.current() === 'active';
const dengarAplikasi = (onChange: () => void) => appState.subscribe(onChange);
const tanpaMendengar = () => () => {};

function useAplikasiDiDepan(enabled: boolean): boolean {
  const depan = useSyncExternalStore(enabled ? dengarAplikasi : tanpaMendengar, diDepan, diDepan);
  return !enabled || depan;
}
