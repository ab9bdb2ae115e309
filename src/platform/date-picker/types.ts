/** Days are "YYYY-MM-DD" and belong to no time zone, so the day that was tapped is the day that comes back. */
export interface DayRequest {
  initial: string;
  /** Both are allowed themselves. */
  min?: string;
  max?: string;
}

/** The system's own dialogs. `onPick` is not called when the user cancels. A browser opens them only after a tap. */
export interface DateTimePicker {
  pickDay(request: DayRequest, onPick: (day: string) => void): void;
  /** Times are "HH:mm". */
  pickTime(initial: string, onPick: (time: string) => void): void;
}
