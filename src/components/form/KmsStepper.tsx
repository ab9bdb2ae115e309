import { StyleSheet, View } from 'react-native';

import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing, TARGET_SENTUH } from '@/shared/ui/token';

import { gayaBaris, LabelBaris } from './BarisForm';
import { Keterangan } from './FormSection';
import { StepperInput, type StepperInputProps } from './StepperInput';

/** A number that can be stepped. Without a `step` of its own it is a length in kilometres, in steps of a hundred metres. */
export function KmsStepper({ step = 0.1, placeholder = '', ...stepper }: StepperInputProps) {
  return <StepperInput step={step} placeholder={placeholder} {...stepper} />;
}

export function KmsStepperHint({ step = 0.1 }: { step?: number }) {
  return <Keterangan>{`Tekan ±${step} km · tahan untuk cepat`}</Keterangan>;
}

interface BarisJumlahProps extends Pick<StepperInputProps, 'value' | 'onChangeText' | 'placeholder' | 'step' | 'max'> {
  label?: string;
  required?: boolean;
  satuan?: string;
}

/** A row of a `WilayahPickerGroup` for an amount. */
export function BarisJumlah(props: BarisJumlahProps) {
  const { label = 'Jumlah', required, satuan, placeholder = '0', step = 1, ...angka } = props;
  const palet = useWarna();
  return (
    <View style={[gayaBaris(palet).baris, gaya.baris]}>
      <LabelBaris label={label} required={required} melebar />
      <View style={angka.value.length > 4 ? gaya.jumlahPanjang : gaya.jumlah}>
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

const gaya = StyleSheet.create({
  baris: { paddingVertical: 2, paddingRight: spacing.sm },
  jumlah: { width: 3 * TARGET_SENTUH + spacing.md },
  // The narrow field would cut an amount such as "1234,5" off.
  jumlahPanjang: { width: 3.5 * TARGET_SENTUH + spacing.md },
  satuan: { maxWidth: 56, marginRight: spacing.sm },
});
