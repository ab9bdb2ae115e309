import Check from 'lucide-react-native/icons/check';
import Layers from 'lucide-react-native/icons/layers';
import Map from 'lucide-react-native/icons/map';
import Satellite from 'lucide-react-native/icons/satellite';
import { StyleSheet, View } from 'react-native';

import { MAP_TYPE_OPTIONS, normalizeMapType, type MapType, type PilihanPeta } from '@/shared/map/jenis-peta';
import { BarisItem } from '@/shared/ui/BarisItem';
import { Kartu } from '@/shared/ui/Kartu';
import { Modal } from '@/shared/ui/Modal';
import { SentuhDiLuar } from '@/shared/ui/SentuhDiLuar';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';
import { TIRAI_DIALOG } from '@/shared/ui/warna';

const IKON = { standard: Map, hybrid: Satellite, kanvas: Layers };

interface LembarJenisPetaProps {
  visible: boolean;
  onClose: () => void;
  value: MapType;
  onChange: (key: PilihanPeta) => void;
}

export function LembarJenisPeta({ visible, onClose, value, onChange }: LembarJenisPetaProps) {
  const terpilih = normalizeMapType(value);
  return (
    <Modal transparent animationType="fade" visible={visible} onRequestClose={onClose}>
      <View style={gaya.tirai}>
        <SentuhDiLuar onSentuh={onClose} />
        <Kartu style={gaya.lembar}>
          <Text variant="judul" style={gaya.judul} role="heading">
            Jenis Peta
          </Text>
          {MAP_TYPE_OPTIONS.map((pilihan) => (
            <Baris
              key={pilihan.key}
              pilihan={pilihan}
              terpilih={pilihan.key === terpilih}
              onPress={() => {
                onChange(pilihan.key);
                onClose();
              }}
            />
          ))}
        </Kartu>
      </View>
    </Modal>
  );
}

interface BarisProps {
  pilihan: (typeof MAP_TYPE_OPTIONS)[number];
  terpilih: boolean;
  onPress: () => void;
}

function Baris({ pilihan: { key, label, description }, terpilih, onPress }: BarisProps) {
  const { aksen } = useWarna();
  return (
    <BarisItem
      role="radio"
      aria-checked={terpilih}
      Icon={IKON[key]}
      nada={terpilih ? 'aksen' : 'netral'}
      judul={label}
      keterangan={description}
      ujung={terpilih ? <Check size={18} color={aksen} /> : null}
      onPress={onPress}
    />
  );
}

const gaya = StyleSheet.create({
  tirai: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    padding: spacing['3xl'],
    backgroundColor: TIRAI_DIALOG,
  },
  lembar: { width: '100%', maxWidth: 340, paddingHorizontal: 0, paddingVertical: spacing.lg },
  judul: { paddingHorizontal: spacing.xl, paddingVertical: spacing.md },
});
