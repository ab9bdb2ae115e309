/*
 * Shows a value between a minus and a plus button that move it along an ordered form of the
 * options. urutanLangkah makes that order, berikut finds the neighbour in a direction, and
 * useTahan turns presses and holds into calls of onChange. The value stays with the parent, so
 * each step comes back as a new prop.
 */
import Minus from 'lucide-react-native/icons/minus';
import Plus from 'lucide-react-native/icons/plus';
import { useMemo } from 'react';
import { StyleSheet, View } from 'react-native';

import { gayaBaris, LabelBaris } from '@/components/form/BarisForm';
import { useTahan } from '@/components/form/StepperInput';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';
import { TombolIkon } from '@/shared/ui/Tombol';

import { berikut, urutanLangkah } from '../../aturan/langkah';

/**
 * Handed to useTahan for the repeats of a held button; 160 ms comes to about six steps a second.
 */
const JEDA_ULANG_MS = 160;

interface BarisLangkahDaftarProps {
  label: string;
  required?: boolean;
  value: string;
  options: readonly string[];
  onChange: (nilai: string) => void;
  disabled?: boolean;
  satuan?: string;
}

/** A row that steps through a fixed list with two buttons, and goes on while one of them is held. */
export function BarisLangkahDaftar(props: BarisLangkahDaftarProps) {
  const { label, required, value, options, onChange, disabled = false, satuan } = props;
  const palet = useWarna();
  const urutan = useMemo(() => urutanLangkah(options), [options]);
  const tahan = useTahan({
    value,
    onChange,
    // Null means that there is no step to take. A row that is disabled answers null as well, so
    // the hold logic has a single case to stop at.
    berikut: (nilai, arah) => (disabled ? null : berikut(urutan, nilai, arah)),
    jedaUlangMs: JEDA_ULANG_MS,
  });
  // Asks the same berikut with the same order as the hold logic, so a button greys out exactly
  // where a press would have no step.
  const mati = (arah: 1 | -1) => disabled || berikut(urutan, value, arah) === null;
  return (
    <View style={[gayaBaris(palet).baris, gaya.baris]}>
      <LabelBaris label={label} required={required} melebar />
      <TombolIkon nada="aksen" Icon={Minus} label={`Kurangi ${label}`} disabled={mati(-1)} {...tahan(-1)} />
      <View style={gaya.nilai}>
        <Text variant="label" warna={value ? 'teks' : 'petunjuk'} numberOfLines={1} style={gaya.angka}>
          {value || '—'}
        </Text>
        {satuan ? <Text variant="keterangan">{satuan}</Text> : null}
      </View>
      <TombolIkon nada="aksen" Icon={Plus} label={`Tambah ${label}`} disabled={mati(1)} {...tahan(1)} />
    </View>
  );
}

/**
 * The minimum width and the equal-width digits keep the buttons from shifting under a holding
 * thumb as the value changes. A longer value can still widen the middle.
 */
const gaya = StyleSheet.create({
  baris: { gap: 0, paddingRight: spacing.xs },
  nilai: { minWidth: 56, alignItems: 'center' },
  angka: { fontWeight: '700', fontVariant: ['tabular-nums'] },
});
