import Check from 'lucide-react-native/icons/check';
import Layers from 'lucide-react-native/icons/layers';
import Map from 'lucide-react-native/icons/map';
import Satellite from 'lucide-react-native/icons/satellite';
import { Modal, Pressable, StyleSheet, View } from 'react-native';

import { MAP_TYPE_OPTIONS, normalizeMapType, type MapType, type PilihanPeta } from '@/shared/map/jenis-peta';
import { buatGaya } from '@/shared/ui/gaya';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';

const IKON = { standard: Map, hybrid: Satellite, kanvas: Layers };

interface LembarJenisPetaProps {
  visible: boolean;
  onClose: () => void;
  value: MapType;
  onChange: (key: PilihanPeta) => void;
}

export function LembarJenisPeta({ visible, onClose, value, onChange }: LembarJenisPetaProps) {
  const gaya = gayaLembar(useWarna());
  const terpilih = normalizeMapType(value);
  return (
    <Modal
      transparent
      animationType="fade"
      visible={visible}
      onRequestClose={onClose}
      statusBarTranslucent
      navigationBarTranslucent
    >
      <Pressable style={gaya.tirai} onPress={onClose} accessible={false}>
        <Pressable style={gaya.lembar} accessible={false}>
          <Text style={gaya.judul} role="heading">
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
        </Pressable>
      </Pressable>
    </Modal>
  );
}

interface BarisProps {
  pilihan: (typeof MAP_TYPE_OPTIONS)[number];
  terpilih: boolean;
  onPress: () => void;
}

function Baris({ pilihan: { key, label, description }, terpilih, onPress }: BarisProps) {
  const palet = useWarna();
  const gaya = gayaLembar(palet);
  const Ikon = IKON[key];
  return (
    <Pressable
      role="radio"
      aria-checked={terpilih}
      onPress={onPress}
      style={({ pressed }) => [gaya.baris, pressed && gaya.ditekan]}
    >
      <Ikon size={20} color={terpilih ? palet.aksen : palet.sekunder} />
      <View style={gaya.teks}>
        <Text style={[gaya.label, terpilih && gaya.labelTerpilih]}>{label}</Text>
        <Text style={gaya.keterangan}>{description}</Text>
      </View>
      {terpilih && <Check size={18} color={palet.aksen} />}
    </Pressable>
  );
}

const gayaLembar = buatGaya((palet) =>
  StyleSheet.create({
    tirai: {
      flex: 1,
      alignItems: 'center',
      justifyContent: 'center',
      padding: spacing['3xl'],
      backgroundColor: 'rgba(0, 0, 0, 0.4)',
    },
    lembar: {
      width: '100%',
      maxWidth: 340,
      paddingVertical: spacing.lg,
      borderRadius: radius.xl,
      backgroundColor: palet.permukaan,
      cursor: 'auto',
    },
    judul: {
      paddingHorizontal: spacing.xl,
      paddingVertical: spacing.md,
      fontSize: 16,
      fontWeight: '700',
      color: palet.teks,
    },
    baris: {
      minHeight: 56,
      flexDirection: 'row',
      alignItems: 'center',
      gap: spacing.lg,
      paddingHorizontal: spacing.xl,
      paddingVertical: spacing.md,
    },
    ditekan: { backgroundColor: palet.permukaanMuda },
    teks: { flex: 1, gap: 2 },
    label: { fontSize: 14, color: palet.teks },
    labelTerpilih: { fontWeight: '600', color: palet.aksen },
    keterangan: { fontSize: 12, color: palet.redup },
  }),
);
