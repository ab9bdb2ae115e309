import { appState } from '@/platform/app-state';
import type { AppStateName } from '@/platform/app-state/types';

interface Irama {
  depanMs: number;
  belakangMs: number;
  detak: () => void;
  /** The app is in front again. */
  saatKembali: () => void;
}

const diLatar = (state: AppStateName) => state === 'background' || state === 'inactive';

/** Work that is done now and then, less often while the app isn't in front. Returns the function that ends it. */
export function mulaiIrama({ depanMs, belakangMs, detak, saatKembali }: Irama): () => void {
  let sebelumnya = appState.current();
  const mulaiTimer = () => setInterval(detak, diLatar(sebelumnya) ? belakangMs : depanMs);
  let timer = mulaiTimer();
  const berhenti = appState.subscribe((state) => {
    const pindah = diLatar(state) !== diLatar(sebelumnya);
    const kembali = state === 'active' && sebelumnya !== 'active';
    sebelumnya = state;
    if (pindah) {
      clearInterval(timer);
      timer = mulaiTimer();
    }
    if (kembali) saatKembali();
  });
  return () => {
    berhenti();
    clearInterval(timer);
  };
}
