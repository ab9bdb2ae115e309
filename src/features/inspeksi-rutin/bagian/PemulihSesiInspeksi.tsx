import { useSiapkanAmbang } from '../data/ambang';
import { usePulihkanSesiInspeksi } from '../data/pulihkan';

/** Draws nothing. Keeps the running patrols right, and the thresholds of measurements at hand, whatever screen is open. */
export function PemulihSesiInspeksi(): null {
  usePulihkanSesiInspeksi();
  useSiapkanAmbang();
  return null;
}
