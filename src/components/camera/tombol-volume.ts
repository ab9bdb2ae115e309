import { appState } from '@/platform/app-state';
import { loadVolume } from '@/platform/volume-keys';
import type { Volume } from '@/platform/volume-keys/types';

/** A key that is held is noticed only when it changes the volume. At half volume, both keys do. */
const TENGAH = 0.5;
const GEMA_MS = 200;
const JARAK_TEKAN_MS = 400;

const abaikan = () => {};

/**
 * Lets the volume keys release the shutter, where the phone can. The volume is put back by the returned function, and while the
 * app is in the background, where Android may end it.
 */
export function dengarTombolVolume(onTekan: () => void): () => void {
  const volume = loadVolume();
  if (!volume) return abaikan;

  let berhenti = pinjamVolume(volume, onTekan);
  const lepas = appState.subscribe((keadaan) => {
    berhenti();
    berhenti = keadaan === 'background' ? abaikan : pinjamVolume(volume, onTekan);
  });
  return () => {
    lepas();
    berhenti();
  };
}

function pinjamVolume(volume: Volume, onTekan: () => void): () => void {
  let aktif = true;
  let semula: number | undefined;
  let ditekanPada = -Infinity;
  /** True while changes are ignored: the app's own changes are reported like key presses. */
  let tuli = true;

  const keTengah = async () => {
    tuli = true;
    await volume.set(TENGAH).catch(abaikan);
    setTimeout(() => (tuli = false), GEMA_MS);
  };

  const berhenti = volume.subscribe(() => {
    if (tuli || performance.now() - ditekanPada < JARAK_TEKAN_MS) return;
    ditekanPada = performance.now();
    onTekan();
    void keTengah();
  });

  const mulai = async () => {
    const dibaca = await volume.get().catch(() => undefined);
    if (!aktif) return;
    semula = dibaca;
    volume.setPanel('hidden').catch(abaikan);
    await keTengah();
  };
  void mulai();

  return () => {
    aktif = false;
    berhenti();
    volume.setPanel('shown').catch(abaikan);
    if (semula !== undefined) volume.set(semula).catch(abaikan);
  };
}
