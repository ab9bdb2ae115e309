import CalendarDays from 'lucide-react-native/icons/calendar-days';
import { Keyboard, StyleSheet, View } from 'react-native';

import { dateTimePicker } from '@/platform/date-picker';
import { BingkaiKolom } from '@/shared/ui/BingkaiKolom';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';
import { dateStringWita, formatTanggalLengkap, ISO_DATE_PATTERN, todayWita, toInstant } from '@/shared/util/wita';

import { Keterangan } from './FormSection';

export const KETERANGAN_TANGGAL_PELAKSANAAN = 'Sesuai tanggal pelaksanaan pekerjaan (boleh backdate).';

interface DatePickerProps {
  /** What the day is, for whoever can't see what stands above the field. */
  label?: string;
  /** A day in WITA, "YYYY-MM-DD", or empty. */
  value: string;
  onChange: (tanggal: string) => void;
  placeholder?: string;
  disabled?: boolean;
  /** Their days in WITA are the first and the last that can be picked. 'sekarang' is the moment of the tap. */
  minDate?: Batas;
  maxDate?: Batas;
  keterangan?: string;
}

type Batas = Date | 'sekarang';

const hariDari = (batas?: Batas) => batas && (batas === 'sekarang' ? todayWita() : dateStringWita(batas));
const adalahHari = (teks: string) => ISO_DATE_PATTERN.test(teks) && !Number.isNaN(toInstant(teks).getTime());

/** A day, picked in the system's own dialog. */
export function DatePicker(props: DatePickerProps) {
  const {
    label = 'Tanggal',
    value,
    onChange,
    placeholder = 'Pilih tanggal',
    disabled,
    minDate,
    maxDate,
    keterangan,
  } = props;
  const buka = () => {
    Keyboard.dismiss();
    const initial = adalahHari(value) ? value : todayWita();
    dateTimePicker.pickDay({ initial, min: hariDari(minDate), max: hariDari(maxDate) }, onChange);
  };
  const teks = value ? formatTanggalLengkap(value) : placeholder;
  return (
    <View style={gaya.kolom}>
      <BingkaiKolom aria-label={`${label}: ${teks}`} Icon={CalendarDays} disabled={disabled} onPress={buka}>
        <Text variant="isi" warna={value ? 'teks' : 'petunjuk'} numberOfLines={1} style={gaya.teks}>
          {teks}
        </Text>
      </BingkaiKolom>
      {keterangan ? <Keterangan>{keterangan}</Keterangan> : null}
    </View>
  );
}

const gaya = StyleSheet.create({ kolom: { gap: spacing.xs }, teks: { flex: 1 } });
