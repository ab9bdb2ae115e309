import { haptics } from '@/platform/haptics';

/** A tap that picks, toggles or moves something. */
export function hapticLight(): void {
  haptics.light();
}

export function hapticMedium(): void {
  haptics.medium();
}

/** Something was saved or submitted, and the outcome is known. */
export function hapticSuccess(): void {
  haptics.success();
}

/** A form lacks an entry, or a save or an action failed. */
export function hapticError(): void {
  haptics.error();
}

/** For handlers such as pull-to-refresh, which would otherwise hand their event to the function. */
export function withHaptic(lakukan: () => unknown): () => void {
  return () => {
    hapticLight();
    lakukan();
  };
}
