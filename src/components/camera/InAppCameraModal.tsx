import { useEffect, useState } from 'react';

import { cameraAccess } from '@/platform/camera';
import { log } from '@/shared/monitoring/log';
import { KeadaanGagal } from '@/shared/ui/Keadaan';
import { Tombol } from '@/shared/ui/Tombol';
import { useSetelahSelama } from '@/shared/util/use-setelah-selama';

import type * as Kamera from './IsiKamera';
import { LapisanHitam } from './LapisanHitam';
import { Menunggu } from './Menunggu';
import { buatSetelan, type SimpananSetelan } from './setelan';
import type { KameraProps } from './types';

/** A camera that is opened again within this time keeps its zoom, flash and lens. */
const TAHAN_SETELAN_MS = 800;

/** The app's camera, over the whole screen. It doesn't stamp: that is up to the form that gets the photo. */
export function InAppCameraModal({ visible, ...props }: KameraProps & { visible: boolean }) {
  const [setelan] = useState(buatSetelan);
  useEffect(() => cameraAccess.prepare(), []);
  useSetelahSelama(!visible, TAHAN_SETELAN_MS, () => setelan.setState(setelan.getInitialState()));

  return (
    <LapisanHitam visible={visible} onClose={props.onClose}>
      <PemuatKamera setelan={setelan} {...props} />
    </LapisanHitam>
  );
}

/** Loads the camera's code. React's `lazy` would show it 300 ms later, and could not try again after a failure. */
function PemuatKamera(props: KameraProps & { setelan: SimpananSetelan }) {
  const [modul, setModul] = useState<typeof Kamera | 'memuat' | 'gagal'>('memuat');
  useEffect(() => {
    if (modul !== 'memuat') return;
    import('./IsiKamera').then(setModul, (error: unknown) => {
      log.warn('[kamera] layar kamera gagal dimuat', { error });
      setModul('gagal');
    });
  }, [modul]);

  if (modul === 'memuat') return <Menunggu />;
  if (modul !== 'gagal') return <modul.IsiKamera {...props} />;
  return (
    <KeadaanGagal
      judul="Kamera gagal dimuat"
      pesan="Periksa koneksi internet, lalu coba lagi."
      onCobaLagi={() => setModul('memuat')}
    >
      <Tombol label="Batal" rupa="polos" nada="netral" onPress={props.onClose} />
    </KeadaanGagal>
  );
}
