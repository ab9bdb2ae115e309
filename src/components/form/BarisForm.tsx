import { Children, Fragment, isValidElement, type ReactNode } from 'react';
import { StyleSheet, View, type TextInputProps } from 'react-native';

import { buatGaya } from '@/shared/ui/gaya';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { TextInput } from '@/shared/ui/TextInput';
import { spacing, TARGET_SENTUH } from '@/shared/ui/token';

import { TandaWajib } from './FormSection';
import { useBagianBernama } from './tuju-isian';

/** Stacks one-line rows in one box, with a divider between each two. */
export function WilayahPickerGroup({ children }: { children: ReactNode }) {
  const gaya = gayaBaris(useWarna());
  const semua = Children.toArray(children).filter(isValidElement);
  return (
    <View style={gaya.kelompok}>
      {semua.map((baris, urutan) => (
        <Fragment key={baris.key}>
          {urutan > 0 && <View role="separator" style={gaya.pemisah} />}
          {baris}
        </Fragment>
      ))}
    </View>
  );
}

interface LabelBarisProps {
  label: string;
  required?: boolean;
  /** Takes the room that the row's control leaves. */
  melebar?: boolean;
}

export function LabelBaris({ label, required, melebar }: LabelBarisProps) {
  const gaya = gayaBaris(useWarna());
  return (
    <View ref={useBagianBernama(label)} style={melebar ? gaya.labelLebar : gaya.label}>
      <Text variant="label" warna="sekunder">
        {label}
        {required && <TandaWajib />}
      </Text>
    </View>
  );
}

interface WilayahInputRowProps extends Pick<TextInputProps, 'placeholder' | 'autoCapitalize' | 'keyboardType'> {
  label: string;
  required?: boolean;
  value: string;
  onChangeText: (teks: string) => void;
  /** The input lost the focus. */
  onSelesai?: () => void;
  disabled?: boolean;
}

/** A row whose value is typed. */
export function WilayahInputRow({ label, required, onSelesai, disabled, ...masukan }: WilayahInputRowProps) {
  const palet = useWarna();
  const gaya = gayaBaris(palet);
  return (
    // A form locks its fields and then closes, see `BadanForm`.
    <View collapsable={false} style={[gaya.baris, disabled && gaya.mati]}>
      <LabelBaris label={label} required={required} />
      <TextInput
        {...masukan}
        aria-label={label}
        editable={!disabled}
        onBlur={() => onSelesai?.()}
        placeholderTextColor={palet.slate[400]}
        style={[gaya.nilai, gaya.masukan, !masukan.value && gaya.kosong]}
      />
    </View>
  );
}

/** The look that all rows of a box share, so that they line up. */
export const gayaBaris = buatGaya((palet) =>
  StyleSheet.create({
    kelompok: {
      overflow: 'hidden',
      borderWidth: 1,
      borderRadius: 10,
      borderColor: palet.garisKartu,
      backgroundColor: palet.permukaan,
    },
    pemisah: { height: 1, marginLeft: spacing.lg, backgroundColor: palet.garisHalus },
    baris: {
      minHeight: TARGET_SENTUH,
      flexDirection: 'row',
      alignItems: 'center',
      gap: spacing.md,
      paddingHorizontal: spacing.lg,
    },
    mati: { opacity: 0.55 },
    label: { minWidth: 76 },
    labelLebar: { flex: 1 },
    nilai: { flex: 1, textAlign: 'right', fontSize: 13.5, fontWeight: '600', color: palet.slate[900] },
    kosong: { fontWeight: '400', color: palet.slate[400] },
    masukan: { alignSelf: 'stretch', minWidth: 0, padding: 0, outlineStyle: 'solid', outlineWidth: 0 },
  }),
);
