import ChevronDown from 'lucide-react-native/icons/chevron-down';
import ChevronUp from 'lucide-react-native/icons/chevron-up';
import { StyleSheet, View } from 'react-native';
import Animated from 'react-native-reanimated';

import { useGerakDikurangi } from '@/shared/ui/gerak';
import { RADIUS_MENGAMBANG } from '@/shared/ui/kaca';
import { useWarna } from '@/shared/ui/tema';

import { useSampaiHilang } from '../use-sampai-hilang';
import { BAYANGAN_BILAH } from '../warna';
import {
  JARAK_BARIS_KAPSUL,
  KapsulPeta,
  letakSisi,
  PetunjukKapsul,
  SISI_KAPSUL,
  TEPI_PETUNJUK,
  type ItemKapsul,
  type SisiKapsul,
} from './KapsulPeta';

const LIPAT_MS = 280;

interface KapsulLipatProps {
  items: readonly ItemKapsul[];
  sisi: SisiKapsul;
  /** From the lower edge of the screen. Without it, the capsule takes its place in its parent's layout. */
  bottom?: number;
  terbuka: boolean;
  onAlih: () => void;
}

/** A map capsule that folds down to the one button at its foot, which unfolds it again. */
export function KapsulLipat({ items, sisi, bottom, terbuka, onAlih }: KapsulLipatProps) {
  const { permukaan } = useWarna();
  const diam = useGerakDikurangi();
  // Folded buttons can't be seen, but a keyboard or a screen reader would find them.
  const isiTerpasang = useSampaiHilang(terbuka, diam ? 0 : LIPAT_MS);
  if (items.length === 0) return null;

  const alih: ItemKapsul = terbuka
    ? { key: 'alih', Icon: ChevronDown, label: 'Sembunyikan tombol peta', onPress: onAlih }
    : { key: 'alih', Icon: ChevronUp, label: 'Tampilkan tombol peta', onPress: onAlih };
  const tinggi = terbuka ? items.length * JARAK_BARIS_KAPSUL + SISI_KAPSUL : SISI_KAPSUL;
  const isi = items.map((item) => ({ ...item, petunjuk: undefined }));
  const dipetunjuk = sisi === 'kanan' ? items.findIndex(({ petunjuk }) => petunjuk) : -1;
  return (
    <View pointerEvents="box-none" style={bottom !== undefined && [gaya.lepas, { bottom }, letakSisi(sisi)]}>
      <Animated.View
        pointerEvents="box-none"
        style={[gaya.bingkai, { height: tinggi, backgroundColor: permukaan }, !diam && MELIPAT]}
      >
        <KapsulPeta items={isiTerpasang ? [...isi, alih] : [alih]} sisi={sisi} />
      </Animated.View>
      {dipetunjuk >= 0 && (
        // Outside the frame, which cuts off what lies beyond it. Folded, the hint points at the button that unfolds.
        <PetunjukKapsul
          bottom={TEPI_PETUNJUK + (terbuka ? (items.length - dipetunjuk) * JARAK_BARIS_KAPSUL : 0)}
          text={items[dipetunjuk]!.petunjuk!}
          onPress={terbuka ? items[dipetunjuk]!.onPress : onAlih}
        />
      )}
    </View>
  );
}

const MELIPAT = {
  transitionProperty: 'height',
  transitionDuration: LIPAT_MS,
  transitionTimingFunction: 'ease-in-out',
} as const;

const gaya = StyleSheet.create({
  bingkai: {
    width: SISI_KAPSUL,
    justifyContent: 'flex-end',
    borderRadius: RADIUS_MENGAMBANG,
    overflow: 'hidden',
    boxShadow: BAYANGAN_BILAH,
  },
  lepas: { position: 'absolute' },
});
