import X from 'lucide-react-native/icons/x';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { buatGaya } from '@/shared/ui/gaya';
import { KolomAplikasi } from '@/shared/ui/KolomAplikasi';
import { Modal } from '@/shared/ui/Modal';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { TombolIkon } from '@/shared/ui/Tombol';

import { latarMengambang } from './warna';

interface BilahPetaProps {
  judul: string;
  /** Under the title. */
  keterangan: ReactNode;
  onClose: () => void;
  /** At the right end. */
  aksi?: ReactNode;
}

interface ModalPetaProps extends BilahPetaProps {
  visible: boolean;
  /** The map, and what floats over it. */
  children: ReactNode;
}

/** A map that fills the screen, below a bar with its title. */
export function ModalPeta({ visible, children, ...bilah }: ModalPetaProps) {
  const { kanvas } = useWarna();
  return (
    <Modal animationType="slide" visible={visible} onRequestClose={bilah.onClose}>
      <View style={{ flex: 1, backgroundColor: kanvas }}>
        <KolomAplikasi>
          {children}
          <BilahPeta {...bilah} />
        </KolomAplikasi>
      </View>
    </Modal>
  );
}

function BilahPeta({ judul, keterangan, onClose, aksi }: BilahPetaProps) {
  const gaya = gayaBilah(useWarna());
  const { top } = useSafeAreaInsets();
  return (
    <View style={[gaya.bilah, { paddingTop: top + 8 }]}>
      <TombolIkon Icon={X} label="Tutup peta" rupa="lembut" sisi={40} onPress={onClose} />
      <View style={gaya.teks}>
        <Text role="heading" numberOfLines={1} variant="subjudul">
          {judul}
        </Text>
        {keterangan}
      </View>
      {aksi}
    </View>
  );
}

const gayaBilah = buatGaya((palet) =>
  StyleSheet.create({
    bilah: {
      position: 'absolute',
      top: 0,
      left: 0,
      right: 0,
      flexDirection: 'row',
      alignItems: 'center',
      gap: 12,
      paddingHorizontal: 12,
      paddingBottom: 8,
      backgroundColor: latarMengambang(palet),
    },
    teks: { flex: 1 },
  }),
);
