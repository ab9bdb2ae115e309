import { lazy, Suspense } from 'react';
import { Modal, StyleSheet, View } from 'react-native';

import { buatGaya } from '@/shared/ui/gaya';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';

import { BilahPeta } from '../BilahPeta';
import { titikDiBumi } from '../isian-koordinat';
import { PetaDimuat, PetaTakTermuat } from '../KeadaanPeta';
import type { LapisanAset } from './aturan';

const PemilihKoordinat = lazy(() =>
  import('./PemilihKoordinat').then(
    (modul) => ({ default: modul.PemilihKoordinat }),
    () => ({ default: PetaTakTermuat }),
  ),
);

interface CoordPickerModalProps {
  visible: boolean;
  /** Also after a point was taken. */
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
  const gaya = gayaPemilih(useWarna());
  const pakai = (latitude: number, longitude: number) => {
    onConfirm(latitude, longitude);
    onClose();
  };
  return (
    <Modal
      animationType="slide"
      visible={visible}
      onRequestClose={onClose}
      statusBarTranslucent
      navigationBarTranslucent
    >
      <View style={gaya.layar}>
        <Suspense fallback={<PetaDimuat />}>
          <PemilihKoordinat
            awal={titikDiBumi(initialLat, initialLng)}
            garisJtm={garisJtm}
            aset={aset}
            onPakai={pakai}
          />
        </Suspense>
        <BilahPeta
          judul="Pilih Titik di Peta"
          keterangan={<Text style={gaya.petunjuk}>Geser peta sampai ujung pin tepat di lokasinya</Text>}
          onClose={onClose}
        />
      </View>
    </Modal>
  );
}

const gayaPemilih = buatGaya((palet) =>
  StyleSheet.create({
    layar: { flex: 1, backgroundColor: palet.kanvas },
    petunjuk: { fontSize: 12, color: palet.redup },
  }),
);
