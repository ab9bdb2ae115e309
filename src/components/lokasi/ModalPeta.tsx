import X from 'lucide-react-native/icons/x';
import type { ReactNode } from 'react';
import { Modal, Pressable, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { buatGaya } from '@/shared/ui/gaya';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius } from '@/shared/ui/token';

import { latarMengambang } from './latar';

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
    <Modal
      animationType="slide"
      visible={visible}
      onRequestClose={bilah.onClose}
      statusBarTranslucent
      navigationBarTranslucent
    >
      <View style={{ flex: 1, backgroundColor: kanvas }}>
        {children}
        <BilahPeta {...bilah} />
      </View>
    </Modal>
  );
}

function BilahPeta({ judul, keterangan, onClose, aksi }: BilahPetaProps) {
  const palet = useWarna();
  const gaya = gayaBilah(palet);
  const { top } = useSafeAreaInsets();
  return (
    <View style={[gaya.bilah, { paddingTop: top + 8 }]}>
      <Pressable
        role="button"
        aria-label="Tutup peta"
        onPress={onClose}
        style={({ pressed }) => [gaya.sentuh, pressed && gaya.ditekan]}
      >
        <View style={gaya.tutup}>
          <X size={20} strokeWidth={2.4} color={palet.teks} />
        </View>
      </Pressable>
      <View style={gaya.teks}>
        <Text role="heading" numberOfLines={1} style={gaya.judul}>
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
      gap: 8,
      paddingHorizontal: 8,
      paddingBottom: 8,
      backgroundColor: latarMengambang(palet),
    },
    // For gloves, a little more than the circle.
    sentuh: { width: 48, height: 48, alignItems: 'center', justifyContent: 'center' },
    ditekan: { opacity: 0.6 },
    tutup: {
      width: 40,
      height: 40,
      alignItems: 'center',
      justifyContent: 'center',
      borderRadius: radius.full,
      backgroundColor: palet.abu[200],
    },
    teks: { flex: 1 },
    judul: { fontSize: 15, fontWeight: '700', color: palet.teks },
  }),
);
