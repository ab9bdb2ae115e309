import { useEffect, useRef, useState } from 'react';

import { titikDiBumi } from '@/components/lokasi/isian-koordinat';
import { stempelFoto } from '@/shared/foto/stempel/stempel';
import type { Koordinat } from '@/shared/geo/koordinat';
import { useLokasi, type PenampungLokasi } from '@/shared/lokasi/penampung';
import { useReverseGeocode } from '@/shared/lokasi/reverse-geocode';
import { useSetelahSelama } from '@/shared/util/use-setelah-selama';

const TUNGGU_ALAMAT_MS = 3000;
/** About 22 metres. */
const DEKAT_DERAJAT = 0.0002;

/** A camera photo that waits for its stamp. */
export interface CalonStempel extends Partial<Koordinat> {
  kunci: string;
  photoUri: string;
  accuracy?: number;
  /** Of the shot, in epoch milliseconds. */
  timestamp: number;
}

interface LapisanStempelGpsProps {
  penampung: PenampungLokasi;
  calon: readonly CalonStempel[];
  /** Stands in for the phone's position: for the address, and for a photo without a position of its own. */
  titik?: Koordinat | null;
  /** Leaves the address out of a photo that was taken somewhere else. */
  alamatHanyaBilaDekat?: boolean;
  onMulai?: (calon: CalonStempel) => void;
  /** One of the two is called once for each stamp that has begun, also when its photo or this layer is gone by then. */
  onStamped: (calon: CalonStempel, stampedUri: string) => void;
  onError: (calon: CalonStempel) => void;
}

const berdekatan = (a: Partial<Koordinat>, b: Koordinat | null) =>
  (['latitude', 'longitude'] as const).every(
    (sumbu) => Math.abs((a[sumbu] ?? NaN) - (b?.[sumbu] ?? NaN)) < DEKAT_DERAJAT,
  );

/** Stamps each candidate once, after a short wait for the address. It draws nothing. */
export function LapisanStempelGps(props: LapisanStempelGpsProps) {
  const { penampung, calon, titik, alamatHanyaBilaDekat, onMulai, onStamped, onError } = props;
  const ada = calon.length > 0;
  const ponsel = useLokasi(penampung, ada);
  const dipakai = titik === undefined ? ponsel : titik;
  const tempat = ada ? titikDiBumi(dipakai?.latitude, dipakai?.longitude) : null;
  const { address, error } = useReverseGeocode(tempat?.latitude ?? null, tempat?.longitude ?? null);
  const menunggu = useTungguAlamat(ada, tempat !== null && address === null && error === null);
  const dimulai = useRef(new Set<string>());

  useEffect(() => {
    if (menunggu) return;
    for (const satu of calon) {
      if (dimulai.current.has(satu.kunci)) continue;
      dimulai.current.add(satu.kunci);
      onMulai?.(satu);
      const { photoUri, accuracy, timestamp, latitude = tempat?.latitude, longitude = tempat?.longitude } = satu;
      const alamat = alamatHanyaBilaDekat && !berdekatan({ latitude, longitude }, tempat) ? null : address;
      void stempelFoto({ photoUri, latitude, longitude, accuracy, timestamp, address: alamat }).then(
        ({ status, uri }) => (status === 'distempel' ? onStamped(satu, uri) : onError(satu)),
      );
    }
  });
  return null;
}

/** Whether to go on waiting. Once the time has run out, nothing waits again until all candidates are done. */
function useTungguAlamat(adaCalon: boolean, belumAda: boolean): boolean {
  const [habis, setHabis] = useState(false);
  if (habis && !adaCalon) setHabis(false);
  const menunggu = belumAda && !habis;
  useSetelahSelama(menunggu, TUNGGU_ALAMAT_MS, () => setHabis(true));
  return menunggu;
}
