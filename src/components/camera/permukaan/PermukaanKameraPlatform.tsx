import { useImperativeHandle, useRef } from 'react';
import { create } from 'zustand';

import { CameraView } from '@/platform/camera';
import type { CameraHandle, Facing, Shot } from '@/platform/camera/types';
import { UKURAN_TANGKAPAN_CADANGAN } from '@/shared/media/rencana-foto';
import { modeRinganAktif } from '@/shared/ui/mode-ringan';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

import { faktorZoomPlatform } from '../zoom';
import type { PermukaanKamera } from './types';
import { ukuranTerbaik } from './ukuran';

/** Each lens is asked for its sizes once while the app runs. */
const useUkuran = create<Partial<Record<Facing, string>>>(() => ({}));

/** The camera that every phone and browser has. It focuses by itself, and can't change the exposure. */
export function PermukaanKameraPlatform({ ref, facing, flash, modeOcr, zoom, onGagal }: PermukaanKamera) {
  const kamera = useRef<CameraHandle>(null);
  const ukuran = useUkuran((terpilih) => terpilih[facing]);

  useImperativeHandle(ref, () => {
    async function jepret(jenis: 'photo' | 'quick'): Promise<Shot> {
      if (!kamera.current) throw new Error('kamera tidak tersedia');
      const jepretan = await kamera.current.takePicture(jenis);
      if (!jepretan) throw new Error('jepretan kosong');
      return jepretan;
    }
    return {
      ambilFoto: () => jepret('photo'),
      ambilBingkaiOcr: async () => (await jepret('quick')).uri,
      fokusKe: () => {},
    };
  }, []);

  const lensaKini = useFungsiStabil(() => facing);
  async function pilihUkuran(): Promise<void> {
    if (modeOcr || ukuran || !kamera.current) return;
    const daftar = await kamera.current.pictureSizes().catch(() => []);
    // If the lens changed meanwhile, the sizes may belong to either of the two.
    if (lensaKini() !== facing) return;
    const terbaik = ukuranTerbaik(daftar, modeRinganAktif() ? 'ringan' : 'biasa');
    useUkuran.setState({ [facing]: terbaik ?? UKURAN_TANGKAPAN_CADANGAN });
  }

  return (
    <CameraView
      ref={kamera}
      facing={facing}
      zoom={zoom}
      zoomFactor={faktorZoomPlatform(zoom)}
      flash={modeOcr ? 'off' : flash}
      torch={flash === 'on' && facing === 'back'}
      pictureSize={modeOcr || !ukuran ? UKURAN_TANGKAPAN_CADANGAN : ukuran}
      onReady={() => void pilihUkuran()}
      onFailure={onGagal}
    />
  );
}
