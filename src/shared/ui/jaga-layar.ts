import { appState } from '@/platform/app-state';
import { keepAwake } from '@/platform/keep-awake';
import { MINUTE_MS } from '@/shared/util/durasi';

const LAYAR_MENYALA_MS = 10 * MINUTE_MS;

/**
 * Keeps the screen on for a while, again after each return to the app. From Android 15 on, whatever needs the network fails soon after the
 * screen has gone dark. For longer it would empty the battery in a pocket, where a form may lie open during the work, and a download on a
 * weak signal take hours. Returns the function that ends it.
 */
export function jagaLayar(tag: string, lamaMs = LAYAR_MENYALA_MS): () => void {
  let lepas: (() => void) | null = null;
  let timer: ReturnType<typeof setTimeout> | undefined;
  function padamkan() {
    clearTimeout(timer);
    lepas?.();
    lepas = null;
  }
  function nyalakan() {
    lepas ??= keepAwake(tag);
    clearTimeout(timer);
    timer = setTimeout(padamkan, lamaMs);
  }
  nyalakan();
  const berhenti = appState.subscribe((state) => state === 'active' && nyalakan());
  return () => {
    berhenti();
    padamkan();
  };
}
