/*
 * Puts the viewfinder together and connects its controls to the settings store and the camera.
 * Settings flow down from the store, and changes come back through `atur`, the one place here that
 * writes them. One ref and one `giliran` are shared by the meter reader and the shutter, whichever
 * camera is mounted. useBackend picks that camera: if the fast one fails, it is taken down, the
 * lens gets time to come free, and the platform's camera is mounted. Only when that one fails on
 * the back lens too does `onTakTersedia` run.
 */
import { useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useStore } from 'zustand';

import { useGravity } from '@/platform/gravity';
import type { PickedPhoto } from '@/shared/foto/picked-photo';
import { useUserLocation } from '@/shared/lokasi/use-user-location';
import { log } from '@/shared/monitoring/log';
import type { MeterKind } from '@/shared/ocr/meter';
import { spacing } from '@/shared/ui/token';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';
import { useSetelahSelama } from '@/shared/util/use-setelah-selama';

import { buatGiliranKamera } from '../giliran-kamera';
import { nilaiMeter } from '../meter/bacaan';
import { LapisanMeter } from '../meter/LapisanMeter';
import { useBacaMeter } from '../meter/use-baca-meter';
import { tandaiVisionGagal, tentukanBackendKamera } from '../permukaan/backend';
import { PermukaanKameraPlatform } from '../permukaan/PermukaanKameraPlatform';
import { PermukaanKameraVision } from '../permukaan/PermukaanKameraVision';
import type { KemampuanKamera, PeganganKamera } from '../permukaan/types';
import type { Setelan, SimpananSetelan } from '../setelan';
import { useJepret } from '../use-jepret';
import { faktorZoom, labelFaktorZoom, labelZoomPlatform } from '../zoom';
import { BarisRana, type Galeri } from './BarisRana';
import { BilahAtas } from './BilahAtas';
import { IndikatorLevel } from './IndikatorLevel';
import { KotakBidik } from './KotakBidik';
import { PeringatanGps } from './PeringatanGps';
import { PratinjauStempel } from './PratinjauStempel';
import { PresetZoom } from './PresetZoom';

/** The recogniser's warm-up waits this long, so that it doesn't delay the picture. */
const JEDA_PEMANASAN_MS = 1000;

/** The fast camera lets go of the lens a moment after it was taken down, and with it would take the other one's picture. */
const TUNGGU_LENSA_BEBAS_MS = 500;

/**
 * Kept outside the component, so that the hook gets the same object on each render.
 */
const PENGAMATAN = { tetapSaatKamera: true, hanyaKini: true };

interface LayarBidikProps {
  setelan: SimpananSetelan;
  galeri: Galeri;
  ocrKind: MeterKind | undefined;
  /**
   * The second argument is the value taken from the meter reading, or null.
   */
  onFoto: (foto: PickedPhoto, nilaiMeter: number | null) => void;
  /** Neither of the two cameras runs. */
  onTakTersedia: () => void;
  onClose: () => void;
}

/** The viewfinder with its controls. */
export function LayarBidik({ setelan, galeri, ocrKind, onFoto, onTakTersedia, onClose }: LayarBidikProps) {
  const { bottom } = useSafeAreaInsets();
  const { facing, flash, zoom, eksposur, level } = useStore(setelan);
  const { location: posisi, refetch } = useUserLocation(PENGAMATAN);
  const gravitasi = useGravity();
  // Filled by whichever camera is mounted, and null while neither is, so calls through it need the
  // `?.`.
  const kamera = useRef<PeganganKamera>(null);
  // The function itself is passed, not its result, so React calls it once and the same object
  // lasts as long as the screen.
  const [giliran] = useState(buatGiliranKamera);
  const { pilihan, lensaBebas, kemampuan, setKemampuan, gantiBackend } = useBackend();
  const meter = useBacaMeter(ocrKind, kamera, giliran);
  const { busy, handleCapture } = useJepret({
    kamera,
    giliran,
    setelan,
    gravitasi,
    posisi,
    // Joins the photo with the meter's value here, so that useJepret needs to know nothing about
    // meters.
    onFoto: (foto) => onFoto(foto, nilaiMeter(meter.bacaan)),
    onGagalJepret: gantiBackend,
  });
  usePemanasanOcr();

  // Its identity has to stay the same, as the gestures are memoised on it. The test is for the
  // key, not the value: { zoom: 0 } calls `usik` and { eksposur: 0.5 } doesn't. `setState` merges,
  // so the other settings stay as they were.
  const atur = useFungsiStabil((ubahan: Partial<Setelan>) => {
    if ('zoom' in ubahan || 'facing' in ubahan) giliran.usik();
    setelan.setState(ubahan);
  });
  const refreshAutoFocus = useFungsiStabil((x: number, y: number) => {
    giliran.usik();
    kamera.current?.fokusKe(x, y);
  });
  // A failure on the front lens switches to the back one and gives up nothing yet. If the back one
  // then fails as well, `facing` is 'back' and the caller is told.
  const takTersedia = (err: unknown) => {
    log.warn('[kamera] kamera platform tidak berjalan', { err });
    // The other lens may be missing while the usual one works.
    if (facing === 'front') atur({ facing: 'back' });
    else onTakTersedia();
  };

  const cepat = pilihan.backend === 'vision';
  const permukaan = { facing, flash, zoom, modeOcr: ocrKind !== undefined };
  // The two cameras put the same zoom position into words differently. Until the fast one has
  // reported its abilities, no upper limit is applied to the factor.
  const labelZoom = cepat
    ? labelFaktorZoom(faktorZoom(zoom, 1, kemampuan?.zoomMaks ?? Infinity))
    : labelZoomPlatform(zoom);
  // The platform's camera gets no exposure and reports no abilities, so with it `rentangEksposur`
  // is null: dragging does nothing and the pill stays hidden. While the lens isn't free, no camera
  // is mounted at all.
  return (
    <>
      <BilahAtas labelZoom={zoom > 0 ? labelZoom : null} flash={flash} level={level} onClose={onClose} onAtur={atur} />
      <KotakBidik
        zoom={zoom}
        eksposur={eksposur}
        rentangEksposur={kemampuan?.eksposur ?? null}
        onAtur={atur}
        onFokus={refreshAutoFocus}
        permukaan={
          cepat ? (
            <PermukaanKameraVision
              ref={kamera}
              {...permukaan}
              eksposur={eksposur}
              kameraCepat={pilihan.kameraCepat}
              onKemampuan={setKemampuan}
              onGagal={gantiBackend}
            />
          ) : (
            lensaBebas && <PermukaanKameraPlatform ref={kamera} {...permukaan} onGagal={takTersedia} />
          )
        }
      >
        {ocrKind && <LapisanMeter kind={ocrKind} bacaan={meter.bacaan} onReset={meter.reset} />}
        {level && <IndikatorLevel gravitasi={gravitasi} />}
        <PratinjauStempel posisi={posisi} onPerbarui={refetch} />
      </KotakBidik>
      <View style={[gaya.bawah, { marginBottom: Math.max(bottom, spacing['2xl']) }]}>
        <PeringatanGps akurasi={posisi?.accuracy} onPerbarui={refetch} />
        <PresetZoom zoom={zoom} onPilih={(baru) => atur({ zoom: baru })} />
        <BarisRana
          galeri={galeri}
          busy={busy}
          onJepret={handleCapture}
          onBalik={() => atur({ facing: facing === 'back' ? 'front' : 'back' })}
        />
      </View>
    </>
  );
}

/** Which camera is shown. When the fast one fails, the platform's own takes its place, with no message. */
function useBackend() {
  const [pilihan, setPilihan] = useState(tentukanBackendKamera);
  const [kemampuan, setKemampuan] = useState<KemampuanKamera | null>(null);
  // False only between the fast camera's failure and the end of the wait.
  const [lensaBebas, setLensaBebas] = useState(true);
  useSetelahSelama(!lensaBebas, TUNGGU_LENSA_BEBAS_MS, () => setLensaBebas(true));
  // Called for a camera that fails to run and for a shot that fails. With the platform's camera in
  // use it does nothing, so there is no switching back and forth.
  const gantiBackend = (gagal: unknown) => {
    if (pilihan.backend !== 'vision') return;
    // Recorded before the choice is made again below, so that the new choice can take the failure
    // into account.
    tandaiVisionGagal(gagal);
    setLensaBebas(false);
    setPilihan(tentukanBackendKamera());
    // The abilities belonged to the camera that is gone; its exposure range must not outlive it.
    setKemampuan(null);
  };
  return { pilihan, lensaBebas, kemampuan, setKemampuan, gantiBackend };
}

/** Starts the text recogniser early, so that the first reading of a photo's stamp doesn't wait for it. */
function usePemanasanOcr(): void {
  useEffect(() => {
    // Imported on demand, so this call doesn't load the module before the pause is over.
    const panaskan = () => import('@/shared/ocr/preheat').then(({ preheatMLKit }) => preheatMLKit());
    // A failed import or warm-up is swallowed, since it only costs the head start.
    const jeda = setTimeout(() => void panaskan().catch(() => {}), JEDA_PEMANASAN_MS);
    // Closing the screen within the first second cancels the warm-up; one that has started runs
    // on.
    return () => clearTimeout(jeda);
  }, []);
}

const gaya = StyleSheet.create({
  bawah: { gap: spacing.md, paddingTop: spacing.md, paddingHorizontal: spacing.lg },
});
