import Camera from 'lucide-react-native/icons/camera';
import Check from 'lucide-react-native/icons/check';
import Trash2 from 'lucide-react-native/icons/trash-2';
import { useState } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';

import { CachedImage } from '@/components/foto/CachedImage';
import { PhotoLightbox } from '@/components/foto/lightbox/PhotoLightbox';
import type { FormPhoto } from '@/shared/form/photos';
import { fotoKecil } from '@/shared/foto/foto-kecil';
import { buatGaya } from '@/shared/ui/gaya';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius } from '@/shared/ui/token';
import { PUTIH, TIRAI_DIALOG } from '@/shared/ui/warna';

const LEBAR_FOTO = 160;

interface FotoSlotBoxProps {
  /** Names the photo, such as "J2 · FASA R". */
  badge: string;
  foto: FormPhoto | undefined;
  onCamera: () => void;
  onRemove: () => void;
}

/** The photo of the meter beside a reading. It is retaken or removed only in its viewer, so a stray tap can't lose it. */
export function FotoSlotBox({ badge, foto, onCamera, onRemove }: FotoSlotBoxProps) {
  const palet = useWarna();
  const gaya = gayaSlot(palet);
  const [dilihat, setDilihat] = useState(false);

  if (!foto) {
    return (
      <Sentuh aria-label={`Ambil foto ${badge}`} onPress={onCamera} style={[gaya.kotak, gaya.kosong]}>
        <Camera size={18} color={palet.redup} />
        <Text variant="keterangan">Foto</Text>
      </Sentuh>
    );
  }
  return (
    <>
      <Sentuh aria-label={`Lihat foto ${badge}`} onPress={() => setDilihat(true)} style={[gaya.kotak, gaya.terisi]}>
        <CachedImage uri={fotoKecil(foto.uri, LEBAR_FOTO)} style={StyleSheet.absoluteFill} />
        {foto.stage === 'waiting' ? (
          <ActivityIndicator aria-label="Menstempel foto…" color={PUTIH} style={gaya.tirai} />
        ) : (
          <View style={gaya.centang}>
            <Check size={11} strokeWidth={3.5} color={PUTIH} />
          </View>
        )}
      </Sentuh>
      <PhotoLightbox
        visible={dilihat}
        images={[{ url: foto.uri, label: `Foto ${badge}` }]}
        initialIndex={0}
        onClose={() => setDilihat(false)}
        aksi={[
          { label: 'Ambil ulang', Icon: Camera, onPress: onCamera },
          { label: 'Hapus', Icon: Trash2, bahaya: true, onPress: onRemove },
        ]}
      />
    </>
  );
}

const gayaSlot = buatGaya((palet) =>
  StyleSheet.create({
    kotak: {
      width: 72,
      height: 56,
      alignItems: 'center',
      justifyContent: 'center',
      overflow: 'hidden',
      borderWidth: 1,
      borderRadius: radius.md,
    },
    kosong: { borderStyle: 'dashed', borderColor: palet.slate[300], backgroundColor: palet.slate[50] },
    terisi: { borderColor: palet.hijau[200], backgroundColor: palet.permukaan },
    tirai: { ...StyleSheet.absoluteFill, backgroundColor: TIRAI_DIALOG },
    centang: {
      position: 'absolute',
      right: 3,
      bottom: 3,
      padding: 2,
      borderWidth: 1.5,
      borderRadius: radius.full,
      borderColor: palet.permukaan,
      backgroundColor: palet.hijau[600],
    },
  }),
);
