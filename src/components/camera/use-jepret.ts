import { useEffect, useState, type RefObject } from 'react';
import { useAnimatedReaction, useSharedValue } from 'react-native-reanimated';

import type { Shot } from '@/platform/camera/types';
import { files } from '@/platform/files';
import type { GravitySensor } from '@/platform/gravity/types';
import type { DeviceLocation } from '@/platform/location/types';
import { MEMORI_PENUH } from '@/shared/form/failure';
import { tandaiHasilKamera } from '@/shared/foto/album/hasil-kamera';
import { tertidurSejak, type PickedPhoto } from '@/shared/foto/picked-photo';
import { klasifikasiOrientasi, ORIENTASI_POTRET, sudutTegak, type Orientasi } from '@/shared/media/rencana-foto';
import { failureMessage, log } from '@/shared/monitoring/log';
import { showDialog, useDialogs } from '@/shared/ui/dialog/dialog';
import { galatRuang } from '@/shared/util/penuh';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

import type { GiliranKamera } from './giliran-kamera';
import { gpsLemah, pertanyaanGpsLemah } from './gps';
import { olahFoto } from './olah-foto';
import type { PeganganKamera } from './permukaan/types';
import type { SimpananSetelan } from './setelan';
import { dengarTombolVolume } from './tombol-volume';

interface OpsiJepret {
  kamera: RefObject<PeganganKamera | null>;
  giliran: GiliranKamera;
  setelan: SimpananSetelan;
  gravitasi: GravitySensor;
  posisi: DeviceLocation | null;
  onFoto: (foto: PickedPhoto) => void;
  /** The camera itself gave no shot. */
  onGagalJepret: (gagal: unknown) => void;
}

function letakFoto(posisi: DeviceLocation | null): Pick<PickedPhoto, 'latitude' | 'longitude' | 'accuracy'> {
  if (!posisi) return {};
  const { latitude, longitude, accuracy } = posisi;
  return { latitude, longitude, ...(accuracy !== null && { accuracy }) };
}

type FotoJepretan = Omit<PickedPhoto, 'source'> & { stampedAt: number };

/** A shot and its finished photo need about this much. */
const RUANG_FOTO_BYTE = 10 * 1024 * 1024;

/** Whether a shot failed because the phone is full. Many cameras say nothing of it, and leave half a file or none. */
async function hpPenuh(gagal: unknown): Promise<boolean> {
  return galatRuang(failureMessage(gagal)) || (await files.freeSpace().catch(() => Infinity)) < RUANG_FOTO_BYTE;
}

/** Takes the photo, by the shutter or a volume key. After a success it stays busy, since the camera closes. */
export function useJepret({ kamera, giliran, setelan, gravitasi, posisi, onFoto, onGagalJepret }: OpsiJepret) {
  const [busy, setBusy] = useState(false);
  const orientasi = useOrientasi(gravitasi);

  // A stable function, so that the photo gets the newest position and not the one from the time of the press. After a sleep it gets the
  // one from the press.
  const selesai = useFungsiStabil((foto: FotoJepretan, posisiJepret: DeviceLocation | null) => {
    tandaiHasilKamera(foto.uri);
    const letak = letakFoto(tertidurSejak(foto.stampedAt) ? posisiJepret : posisi);
    onFoto({ ...foto, ...letak, source: 'camera' });
  });

  const doCapture = useFungsiStabil(async () => {
    if (!kamera.current || giliran.diklaim()) return;
    const { x, y, z } = gravitasi.get();
    const dipegang = klasifikasiOrientasi(x, y, z, orientasi.get());
    const pegang = { orientasi: dipegang, sudut: sudutTegak(x, y, z), kamera: setelan.getState().facing };
    setBusy(true);
    let jepretan: Shot | undefined;
    try {
      await giliran.klaim();
      if (!kamera.current) throw new Error('kamera tidak tersedia');
      const stampedAt = Date.now();
      jepretan = await kamera.current.ambilFoto();
      selesai({ ...(await olahFoto(jepretan.uri, pegang)), exif: jepretan.exif, stampedAt }, posisi);
    } catch (error) {
      log.warn('capture gagal', { error });
      giliran.lepas();
      setBusy(false);
      // A camera that was closed in the middle of the shot is not broken.
      if (!kamera.current) return;
      if (await hpPenuh(error)) showDialog('Foto gagal disimpan', MEMORI_PENUH);
      else if (!jepretan) onGagalJepret(error);
    }
  });

  const handleCapture = useFungsiStabil(() => {
    if (!kamera.current || giliran.diklaim()) return;
    if (!gpsLemah(posisi?.accuracy) || setelan.getState().gpsDikonfirmasi) return void doCapture();
    const tetapAmbil = () => {
      setelan.setState({ gpsDikonfirmasi: true });
      void doCapture();
    };
    showDialog('Akurasi GPS Lemah', pertanyaanGpsLemah(posisi?.accuracy), [
      { label: 'Batal', kind: 'cancel' },
      { label: 'Tetap Ambil', kind: 'destructive', onPress: tetapAmbil },
    ]);
  });

  useEffect(
    () =>
      dengarTombolVolume(() => {
        // Keys still work under a dialog, and each press would put another one behind it.
        if (useDialogs.getState().waiting.length === 0) handleCapture();
      }),
    [handleCapture],
  );

  return { busy, handleCapture };
}

/** How the phone was held last, kept on the animation thread. It counts when the phone lies too flat to tell. */
function useOrientasi(gravitasi: GravitySensor) {
  const orientasi = useSharedValue<Orientasi>(ORIENTASI_POTRET);
  useAnimatedReaction(
    () => gravitasi.get(),
    ({ x, y, z }) => orientasi.set(klasifikasiOrientasi(x, y, z, orientasi.get())),
    [gravitasi],
  );
  return orientasi;
}
