/** Each starts the vibration and returns; a phone without a motor does nothing. */
export interface Haptics {
  light(): void;
  medium(): void;
  success(): void;
  error(): void;
}
