import { appState } from '@/platform/app-state';

/** Waits for the work, but no longer than this; then the answer is null. The work itself goes on. */
export async function dalamBatas<Hasil>(kerja: Promise<Hasil>, ms: number): Promise<Hasil | null> {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const habis = new Promise<null>((resolve) => {
    timer = setTimeout(() => resolve(null), ms);
  });
  return Promise.race([kerja, habis]).finally(() => clearTimeout(timer));
}

/**
 * The same for what a save waits for but can do without, such as the map on a photo's stamp. The wait also ends when the app is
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
