import { useState, type ReactNode } from 'react';

import { InAppCameraModal } from '@/components/camera/InAppCameraModal';
import type { PickedPhoto } from '@/shared/foto/picked-photo';
import { pesanGalatGaleri, pickPhotoFromGallery } from '@/shared/foto/pilih-galeri';
import { showDialog } from '@/shared/ui/dialog/dialog';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

type Pakai = (foto: PickedPhoto) => void;

async function pilihFotoGaleri(pakai: Pakai): Promise<void> {
  try {
    const foto = await pickPhotoFromGallery();
    if (foto) pakai(foto);
  } catch (failure) {
    showDialog('Foto tidak bisa dibuka', pesanGalatGaleri(failure));
  }
}

/** Where a photo of the form comes from: the camera, or for a past patrol the gallery. The section draws `kamera`. */
export function useSumberFoto({ galeri }: { galeri: boolean }, pakai: Pakai): { ambil: () => void; kamera: ReactNode } {
  const [terbuka, setTerbuka] = useState(false);
  const ambil = useFungsiStabil(() => {
    if (galeri) void pilihFotoGaleri(pakai);
    else setTerbuka(true);
  });
  return {
    ambil,
    kamera: !galeri && <InAppCameraModal visible={terbuka} onClose={() => setTerbuka(false)} onCapture={pakai} />,
  };
}
