import { usePulihkanSesiInspeksi } from '../data/pulihkan';

/** Draws nothing. Keeps the running patrols right, whatever screen is open. */
export function PemulihSesiInspeksi(): null {
  usePulihkanSesiInspeksi();
  return null;
}
