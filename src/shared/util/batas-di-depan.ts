import { appState } from '@/platform/app-state';

import { dalamBatas } from './batas-waktu';

/**
 * `dalamBatas` for what a save waits for but can do without, such as the map on a photo's stamp. The wait also ends when the app is
 * left: Android then holds the timer, and the answers of `fetch`, and may end the app before the report is stored.
 */
export async function dalamBatasDiDepan<Hasil>(kerja: Promise<Hasil>, ms: number): Promise<Hasil | null> {
  let berhenti = () => {};
  const ditinggal = new Promise<null>((resolve) => {
    if (appState.current() === 'background') resolve(null);
    berhenti = appState.subscribe((keadaan) => keadaan === 'background' && resolve(null));
  });
  return Promise.race([dalamBatas(kerja, ms), ditinggal]).finally(() => berhenti());
}
