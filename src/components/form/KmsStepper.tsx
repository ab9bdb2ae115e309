import Minus from 'lucide-react-native/icons/minus';
import Plus from 'lucide-react-native/icons/plus';
import { useEffect, useRef } from 'react';
import { StyleSheet, View, type StyleProp, type TextStyle } from 'react-native';

import { buatGaya } from '@/shared/ui/gaya';
import { hapticLight } from '@/shared/ui/haptics';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { TextInput } from '@/shared/ui/TextInput';
import { spacing, TARGET_SENTUH } from '@/shared/ui/token';
import { TombolIkon } from '@/shared/ui/Tombol';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

import { gayaBaris, LabelBaris } from './BarisForm';
import { Keterangan } from './FormSection';

const JEDA_TAHAN_MS = 400;
const JEDA_ULANG_MS = 80;

interface Angka {
  /** As typed: it may be empty, or no number. */
  value: string;
  onChangeText: (teks: string) => void;
  placeholder?: string;
  step?: number;
}

interface KmsStepperProps extends Angka {
  /** Bounds for the buttons. What is typed is passed on as it is. */
  min?: number;
  max?: number;
  inputStyle?: StyleProp<TextStyle>;
  'aria-label'?: string;
}

/** A number between a minus and a plus button, which repeat while they are held. */
export function KmsStepper({ step = 0.1, min = 0, max = 99999, inputStyle, ...masukan }: KmsStepperProps) {
  const palet = useWarna();
  const gaya = gayaStepper(palet);
  const tahan = useTahan((arah) => {
    const lama = parseFloat(masukan.value.replace(',', '.')) || 0;
    const jumlah = lama + arah * step;
    const baru = Number.isFinite(jumlah) ? Math.min(max, Math.max(min, jumlah)) : min;
    if (baru !== lama) masukan.onChangeText(String(Number(baru.toFixed(2))));
  });
  return (
    <View style={gaya.stepper}>
      <View style={gaya.bingkai} />
      <TombolIkon label="Kurangi" Icon={Minus} nada="aksen" ukuranIkon={18} {...tahan(-1)} />
      <TextInput
        {...masukan}
        inputMode="decimal"
        selectTextOnFocus
        placeholderTextColor={palet.pudar}
        style={[gaya.masukan, inputStyle]}
      />
      <TombolIkon label="Tambah" Icon={Plus} nada="aksen" ukuranIkon={18} {...tahan(1)} />
    </View>
  );
}

/** The handlers of a button that steps when it is touched, and again and again while it is held. */
function useTahan(langkah: (arah: number) => void) {
  const langkahTerbaru = useFungsiStabil(langkah);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  const disentuh = useRef(false);
  const berhenti = useFungsiStabil(() => clearTimeout(timer.current));
  useEffect(() => berhenti, [berhenti]);

  function ulangi(arah: number, jedaMs: number): void {
    timer.current = setTimeout(() => {
      ulangi(arah, JEDA_ULANG_MS);
      langkahTerbaru(arah);
    }, jedaMs);
  }

  return (arah: number) => ({
    onPressIn() {
      berhenti();
      disentuh.current = true;
      hapticLight();
      langkah(arah);
      ulangi(arah, JEDA_TAHAN_MS + JEDA_ULANG_MS);
    },
    onPressOut: berhenti,
    onPress() {
      // A screen reader presses without touching first.
      if (!disentuh.current) langkah(arah);
      disentuh.current = false;
    },
  });
}

export function KmsStepperHint({ step = 0.1 }: { step?: number }) {
  return <Keterangan>{`Tekan ±${step} km · tahan untuk cepat`}</Keterangan>;
}

interface BarisJumlahProps extends Angka {
  label?: string;
  required?: boolean;
  satuan?: string;
}

/** A row of a `WilayahPickerGroup` for an amount. */
export function BarisJumlah(props: BarisJumlahProps) {
  const { label = 'Jumlah', required, satuan, placeholder = '0', step = 1, ...angka } = props;
  const palet = useWarna();
  const gaya = gayaStepper(palet);
  return (
    <View style={[gayaBaris(palet).baris, gaya.baris]}>
      <LabelBaris label={label} required={required} melebar />
      <View style={gaya.jumlah}>
        <KmsStepper {...angka} aria-label={label} placeholder={placeholder} step={step} />
      </View>
      {satuan ? (
        <Text variant="keterangan" numberOfLines={1} style={gaya.satuan}>
          {satuan}
        </Text>
      ) : null}
    </View>
  );
}

const gayaStepper = buatGaya((palet) =>
  StyleSheet.create({
    stepper: { flexDirection: 'row' },
    // The frame is drawn lower than its buttons take taps.
    bingkai: {
      ...StyleSheet.absoluteFill,
      top: 4,
      bottom: 4,
      borderRadius: 10,
      backgroundColor: palet.garisHalus,
    },
    masukan: {
      flex: 1,
      minWidth: 0,
      padding: 0,
      zIndex: 1,
      textAlign: 'center',
      fontSize: 15,
      fontWeight: '700',
      fontVariant: ['tabular-nums'],
      color: palet.teks,
    },
    baris: { paddingVertical: 2, paddingRight: spacing.sm },
    jumlah: { width: 3 * TARGET_SENTUH + spacing.md },
    satuan: { maxWidth: 56, marginRight: spacing.sm },
  }),
);
