import { Component, useEffect, useImperativeHandle, useMemo, useRef, useState, type ReactNode } from 'react';

import type { FastCamera, FastDevice, FastHandle } from '@/platform/fast-camera/types';
import { alamatSementara } from '@/shared/media/berkas-sementara';
import { log } from '@/shared/monitoring/log';
import { modeRinganAktif } from '@/shared/ui/mode-ringan';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

import { faktorZoom } from '../zoom';
import type { KemampuanKamera, PermukaanKamera } from './types';
import { resolusiFoto } from './ukuran';

const BATAS_MULAI_MS = 6000;

interface PermukaanVisionProps extends PermukaanKamera {
  kameraCepat: FastCamera;
  /** In EV. */
  eksposur: number;
  onKemampuan: (kemampuan: KemampuanKamera) => void;
}

/** The fast camera. Whatever keeps it from starting reaches `onGagal`, so that the platform's own can take its place. */
export function PermukaanKameraVision(props: PermukaanVisionProps) {
  return (
    <BatasGalatKamera onGagal={props.onGagal}>
      <PermukaanVision {...props} />
    </BatasGalatKamera>
  );
}

class BatasGalatKamera extends Component<Pick<PermukaanKamera, 'onGagal'> & { children: ReactNode }> {
  override state = { galat: false };

  static getDerivedStateFromError() {
    return { galat: true };
  }

  override componentDidCatch(gagal: unknown) {
    this.props.onGagal(gagal);
  }

  override render() {
    return this.state.galat ? null : this.props.children;
  }
}

function kemampuanDari(device: FastDevice): KemampuanKamera {
  const { maxZoom, supportsExposureBias, minExposureBias: min, maxExposureBias: max } = device;
  return { zoomMaks: maxZoom || 1, eksposur: supportsExposureBias && max > min ? { min, max } : null };
}

function PermukaanVision({ ref, kameraCepat, facing, flash, modeOcr, zoom, eksposur, ...lapor }: PermukaanVisionProps) {
  const { useDevice, View } = kameraCepat;
  const device = useDevice(facing);
  const tampilan = useRef<FastHandle>(null);
  const [ringan] = useState(modeRinganAktif);
  const mode = modeOcr ? 'ocr' : ringan ? 'ringan' : 'biasa';
  const resolution = useMemo(() => resolusiFoto(device, mode), [device, mode]);
  const { onStarted, onError } = usePantauMulai(facing, lapor.onGagal);

  const onKemampuan = useFungsiStabil(lapor.onKemampuan);
  useEffect(() => {
    if (device) onKemampuan(kemampuanDari(device));
  }, [device, onKemampuan]);

  const kilat = !modeOcr && device?.hasFlash ? flash : 'off';
  useImperativeHandle(ref, () => {
    async function jepretKeCache(denganKilat: 'on' | 'off'): Promise<string> {
      if (!tampilan.current) throw new Error('kamera tidak tersedia');
      const uri = alamatSementara('vc-', 'jpg');
      await tampilan.current.capture(uri, denganKilat);
      return uri;
    }
    return {
      ambilFoto: async () => ({ uri: await jepretKeCache(kilat), exif: null }),
      ambilBingkaiOcr: () => jepretKeCache('off'),
      fokusKe(x, y) {
        const titik = x === undefined || y === undefined ? null : { x, y };
        tampilan.current?.focus(titik).catch((err: unknown) => log.debug('[kamera] fokus gagal', { err }));
      },
    };
  }, [kilat]);

  if (!device) return null;
  const bias = Math.min(device.maxExposureBias, Math.max(device.minExposureBias, eksposur));
  return (
    <View
      ref={tampilan}
      device={device}
      resolution={resolution}
      onStarted={onStarted}
      onError={onError}
      quality={modeOcr ? 0.8 : 1}
      priority={mode === 'biasa' ? 'quality' : 'balanced'}
      zoom={faktorZoom(zoom, device.minZoom || 1, device.maxZoom || 1)}
      exposure={device.supportsExposureBias ? bias : undefined}
      torch={device.hasTorch ? flash : undefined}
    />
  );
}

/** Only a camera that never ran has failed: once it runs, it recovers from its errors by itself. */
function usePantauMulai(facing: PermukaanKamera['facing'], onGagal: PermukaanKamera['onGagal']) {
  const sudahMulai = useRef(false);
  const gagal = useFungsiStabil(onGagal);

  useEffect(() => {
    const jeda = setTimeout(() => {
      if (!sudahMulai.current) gagal(new Error(`kamera tidak mulai dalam ${BATAS_MULAI_MS} ms`));
    }, BATAS_MULAI_MS);
    return () => clearTimeout(jeda);
  }, [gagal]);

  const onStarted = useFungsiStabil(() => {
    if (!sudahMulai.current) log.info('[kamera] kamera cepat berjalan', { facing });
    sudahMulai.current = true;
  });
  const onError = useFungsiStabil((err: Error) => {
    log.warn('[kamera] galat kamera cepat', { err, sudahMulai: sudahMulai.current });
    if (!sudahMulai.current) gagal(err);
  });
  return { onStarted, onError };
}
