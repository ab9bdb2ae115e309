import { useEffect, useState } from 'react';

import { appState } from '@/platform/app-state';
import { GestureRoot } from '@/platform/gesture-root';
import { berkasFoto, type PickedPhoto } from '@/shared/foto/picked-photo';
import { pesanGalatGaleri, pickMultiplePhotosFromGallery } from '@/shared/foto/pilih-galeri';
import { useKameraAktif } from '@/shared/lokasi/kamera-aktif';
import { buangSementara } from '@/shared/media/berkas-sementara';
import { failureMessage, log } from '@/shared/monitoring/log';
import { showDialog } from '@/shared/ui/dialog/dialog';
import { jagaLayar } from '@/shared/ui/jaga-layar';
import { MINUTE_MS } from '@/shared/util/durasi';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';
import { useSatuPerSatu } from '@/shared/util/use-satu-per-satu';
import { useTerpasang } from '@/shared/util/use-terpasang';

import type { Galeri } from './bidik/BarisRana';
import { LayarBidik } from './bidik/LayarBidik';
import { Menunggu } from './Menunggu';
import type { SimpananSetelan } from './setelan';
import { IzinDibutuhkan, KameraTakTersedia } from './TanpaKamera';
import type { KameraProps } from './types';
import { useIzinKamera } from './use-izin-kamera';

/** As long as it may take to aim, or until the phone has found its position. */
const LAYAR_MENYALA_MS = 3 * MINUTE_MS;

/** One opening of the camera: the viewfinder, or the reason why there is none. Both lead to the gallery. */
export function IsiKamera({ setelan, ...props }: KameraProps & { setelan: SimpananSetelan }) {
  const { onClose, ocrKind } = props;
  const { izin, minta } = useIzinKamera();
  const [tersedia, setTersedia] = useState(true);
  const serahkan = useSerahkan(props);
  const galeri = useGaleri(props, serahkan);

  useEffect(() => {
    const { buka, tutup } = useKameraAktif.getState();
    buka();
    const lepasLayar = jagaLayar('kamera', LAYAR_MENYALA_MS);
    return () => {
      lepasLayar();
      tutup();
    };
  }, []);

  if (!izin) return <Menunggu />;
  if (!izin.granted)
    return <IzinDibutuhkan bisaDiminta={izin.canAskAgain} onMinta={minta} galeri={galeri} onClose={onClose} />;
  if (!tersedia) return <KameraTakTersedia onCobaLagi={() => setTersedia(true)} galeri={galeri} onClose={onClose} />;
  return (
    <GestureRoot style={{ flex: 1 }}>
      <LayarBidik
        setelan={setelan}
        galeri={galeri}
        ocrKind={ocrKind}
        onClose={onClose}
        onFoto={(foto, nilaiMeter) => serahkan([foto], nilaiMeter)}
        onTakTersedia={() => setTersedia(false)}
      />
    </GestureRoot>
  );
}

type Serahkan = (foto: PickedPhoto[], nilaiMeter?: number | null) => void;

/** Closes the camera, then hands the photos over. */
function useSerahkan({ onClose, onCapture, onOcrValue }: KameraProps): Serahkan {
  const terbuka = useTerpasang();

  return useFungsiStabil((foto, nilaiMeter) => {
    // The user has given up meanwhile, and the form may be waiting for another photo by now.
    if (!terbuka.current) return void buangSementara(...foto.flatMap(berkasFoto));
    if (typeof nilaiMeter === 'number') onOcrValue?.(nilaiMeter);
    onClose();
    const beri = () => foto.forEach((satu) => onCapture(satu));
    // Behind another app or a locked screen Android holds frames, and may end the app before the form has the photo.
    if (appState.current() === 'background') beri();
    else requestAnimationFrame(beri);
  });
}

function useGaleri({ allowMultipleGallery = false, multipleGalleryLimit }: KameraProps, serahkan: Serahkan): Galeri {
  const { sibuk, mulai } = useSatuPerSatu(async () => {
    const kabarkan = (pesan: string) => showDialog('Foto dari galeri gagal', pesan);
    try {
      const foto = await pickMultiplePhotosFromGallery(allowMultipleGallery ? multipleGalleryLimit : 1, kabarkan);
      if (foto.length > 0) serahkan(foto);
    } catch (gagal) {
      log.warn('pilih foto galeri gagal', { error: failureMessage(gagal) });
      kabarkan(pesanGalatGaleri(gagal));
    }
  });
  return { multi: allowMultipleGallery, memuat: sibuk, pilih: () => void mulai() };
}
