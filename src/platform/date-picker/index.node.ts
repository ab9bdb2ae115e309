import type { DateTimePicker, DayRequest } from './types';

/** The dialogs that were opened, oldest first. A test answers one by calling its `pick`. */
export const openedPickers: (DayRequest & { pick: (value: string) => void })[] = [];

export const dateTimePicker: DateTimePicker = {
  pickDay: (request, pick) => void openedPickers.push({ ...request, pick }),
  pickTime: (initial, pick) => void openedPickers.push({ initial, pick }),
};
