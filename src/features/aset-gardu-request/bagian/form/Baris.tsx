/*
 * Holds the rows that the sections of the request form are built from. KolomBaris wraps an input
 * and puts the column's error or hint below it, while the input inside knows nothing of errors.
 * PickerOrFreeText chooses the kind of input from the options, the loading state and the current
 * value, in that order of its checks. BarisTerkunci shows a value that can't be edited.
 */
import Lock from 'lucide-react-native/icons/lock';
import type { PropsWithChildren } from 'react';
import { StyleSheet, View, type KeyboardTypeOptions } from 'react-native';

import { gayaBaris, LabelBaris, WilayahInputRow } from '@/components/form/BarisForm';
import { PickerModal } from '@/components/form/PickerModal';
import { BarisPilihan } from '@/components/form/PilihanSegmen';
import { useValue } from '@/shared/form/use-form';
import { samakan } from '@/shared/master/saring';
import { buatGaya } from '@/shared/ui/gaya';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';

import type { KolomAset } from '../../aturan/model';
import type { FormPengajuan } from '../../form/isian';

type KolomProps = PropsWithChildren<{ form: FormPengajuan; nama: KolomAset; hint?: string | null }>;

/** One row of the form, with what the last save has found wrong in it, or a hint, at its foot. */
export function KolomBaris({ form, nama, hint, children }: KolomProps) {
  const gaya = gayaKolom(useWarna());
  // Only this column's error is selected, so the row follows its own entry in galat.
  const galat = useValue(form, (isian) => isian.galat[nama]);
  // An error takes the place of the hint; the two are never shown together. Colour, background and
  // the alert role depend on galat alone, so a hint isn't announced as an alert.
  const teks = galat ?? hint;
  return (
    <View style={galat ? gaya.salah : null}>
      {children}
      {teks ? (
        <Text
          variant="keterangan"
          role={galat ? 'alert' : undefined}
          warna={galat ? 'bahaya' : 'pendingTeks'}
          style={gaya.pesan}
        >
          {teks}
        </Text>
      ) : null}
    </View>
  );
}

/** A unit that follows from the user's role. */
export function BarisTerkunci({ label, value }: { label: string; value: string }) {
  const palet = useWarna();
  const gaya = gayaBaris(palet);
  // The row is one element for a screen reader, and its label says that the value is locked, which
  // sighted users learn from the icon.
  return (
    <View accessible aria-label={`${label} ${value || '—'}, terkunci`} style={gaya.baris}>
      <LabelBaris label={label} />
      <Text numberOfLines={1} style={[gaya.nilai, !value && gaya.kosong]}>
        {value || '—'}
      </Text>
      <Lock size={14} color={palet.redup} />
    </View>
  );
}

interface PickerOrFreeTextProps {
  label: string;
  value: string;
  options: readonly string[];
  onChange: (nilai: string) => void;
  disabled?: boolean;
  placeholder?: string;
  loading?: boolean;
  keyboardType?: KeyboardTypeOptions;
}

const LEBAR_SEGMEN = 200;
const HURUF_SEGMEN = 20;

/** A choice of the master data: side by side when there are few, in a sheet when there are many. Without any it is typed. */
export function PickerOrFreeText(props: PickerOrFreeTextProps) {
  const { label, value, options, onChange, disabled, placeholder = 'Pilih', loading = false, keyboardType } = props;
  // An empty list means free text only after loading has ended. Without that check a text input
  // would appear first and turn into a picker under the user's hands.
  if (!loading && options.length === 0) {
    const petunjuk = disabled ? placeholder : 'Ketik manual';
    const baris = { label, value, disabled, keyboardType, placeholder: petunjuk };
    return <WilayahInputRow {...baris} required onChangeText={onChange} />;
  }
  // Both sides go through samakan, so a stored value may differ in spelling from its option as far
  // as that levels out. The result is the option's own spelling, which the segments need to mark
  // it.
  const terpilih = options.find((opsi) => samakan(opsi) === samakan(value)) ?? null;
  // The limit is on all labels together. "Beroperasi" and "Cadangan" have 10 + 8 = 18 letters and
  // fit side by side; a third label of three letters makes 21 and moves the choice to the sheet.
  const ringkas = options.length >= 2 && options.length <= 3 && options.join('').length <= HURUF_SEGMEN;
  const bersama = { label, options, onChange, disabled, required: true };
  // A value that is filled in but matches no option goes to the sheet, which is given the value
  // itself. The segments would get null and look as if nothing had been chosen.
  if (!loading && ringkas && (terpilih !== null || !value.trim())) {
    return <BarisPilihan {...bersama} value={terpilih} lebar={LEBAR_SEGMEN} aria-label={label} />;
  }
  return <PickerModal {...bersama} variant="row" value={value} placeholder={loading ? 'Memuat...' : placeholder} />;
}

const gayaKolom = buatGaya((palet) =>
  StyleSheet.create({
    salah: { backgroundColor: palet.bahayaTintMuda },
    pesan: { paddingHorizontal: spacing.lg, paddingBottom: spacing.sm, textAlign: 'right' },
  }),
);
