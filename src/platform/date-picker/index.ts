import { DateTimePickerAndroid } from '@react-native-community/datetimepicker';

import type { DateTimePicker } from './types';

// The dialog works in the phone's time zone, so days go in and come out in that zone.
const atNoon = (day: string) => new Date(`${day}T12:00:00`);
const twoDigits = (value: number) => String(value).padStart(2, '0');

export const dateTimePicker: DateTimePicker = {
  pickDay({ initial, min, max }, onPick) {
    DateTimePickerAndroid.open({
      mode: 'date',
      value: atNoon(initial),
      minimumDate: min ? atNoon(min) : undefined,
      maximumDate: max ? atNoon(max) : undefined,
      onValueChange: (_, date) =>
        onPick(`${date.getFullYear()}-${twoDigits(date.getMonth() + 1)}-${twoDigits(date.getDate())}`),
    });
  },
  pickTime(initial, onPick) {
    DateTimePickerAndroid.open({
      mode: 'time',
      is24Hour: true,
      value: new Date(`2000-01-01T${initial}:00`),
      onValueChange: (_, date) => onPick(`${twoDigits(date.getHours())}:${twoDigits(date.getMinutes())}`),
    });
  },
};
