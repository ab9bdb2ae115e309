import Clock from 'lucide-react-native/icons/clock';
import { Keyboard, StyleSheet } from 'react-native';

import { dateTimePicker } from '@/platform/date-picker';
import { BingkaiKolom } from '@/shared/ui/BingkaiKolom';
import { Text } from '@/shared/ui/Text';
import { jamWita } from '@/shared/util/wita';

interface JamPickerProps {
  /** "07:45" in WITA, or empty. */
  value: string;
  onChange: (jam: string) => void;
  disabled?: boolean;
}

/** A time of day. What is picked counts as WITA, whatever the phone is set to. */
export function JamPicker({ value, onChange, disabled }: JamPickerProps) {
  function buka(): void {
    Keyboard.dismiss();
    dateTimePicker.pickTime(value || jamWita(Date.now()), onChange);
  }
  return (
    <BingkaiKolom aria-label={`Jam kejadian ${value || 'belum diisi'}`} Icon={Clock} disabled={disabled} onPress={buka}>
      <Text variant="isi" warna={value ? 'teks' : 'pudar'} numberOfLines={1} style={gaya.teks}>
        {value ? `${value} WITA` : 'Pilih jam'}
      </Text>
    </BingkaiKolom>
  );
}

const gaya = StyleSheet.create({ teks: { flex: 1, fontVariant: ['tabular-nums'] } });
