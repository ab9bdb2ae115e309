import { lazy, Suspense } from 'react';

import { Text } from '@/shared/ui/Text';

import { titikDiBumi } from '../isian-koordinat';
import { PetaDimuat, PetaTakTermuat } from '../KeadaanPeta';
import { ModalPeta } from '../ModalPeta';
import type { LapisanAset } from './aturan';

const PemilihKoordinat = lazy(() =>
  import('./PemilihKoordinat').then(
    (modul) => ({ default: modul.PemilihKoordinat }),
    () => ({ default: PetaTakTermuat }),
  ),
);

interface CoordPickerModalProps {
  visible: boolean;
  /** Is called after `onConfirm` too. */
  onClose: () => void;
  onConfirm: (latitude: number, longitude: number) => void;
  /** Where it opens. */
  initialLat: number | null;
  initialLng: number | null;
  /** Draws the medium-voltage lines. */
  garisJtm?: boolean;
  aset?: LapisanAset;
}

/** Picks a point by moving the map under a pin. */
export function CoordPickerModal({ visible, onClose, onConfirm, ...props }: CoordPickerModalProps) {
  const { initialLat, initialLng, garisJtm = true, aset } = props;
  const pakai = (latitude: number, longitude: number) => {
    onConfirm(latitude, longitude);
    onClose();
  };
  return (
    <ModalPeta
      visible={visible}
      onClose={onClose}
      judul="Pilih Titik di Peta"
      keterangan={<Text variant="keterangan">Geser peta sampai ujung pin tepat di lokasinya</Text>}
    >
      <Suspense fallback={<PetaDimuat />}>
        <PemilihKoordinat awal={titikDiBumi(initialLat, initialLng)} garisJtm={garisJtm} aset={aset} onPakai={pakai} />
      </Suspense>
    </ModalPeta>
  );
}
