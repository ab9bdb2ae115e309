/** Waits for the work, but no longer than this; then the answer is null. The work itself goes on. */
export async function dalamBatas<Hasil>(kerja: Promise<Hasil>, ms: number): Promise<Hasil | null> {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const habis = new Promise<null>((resolve) => {
    timer = setTimeout(() => resolve(null), ms);
  });
  return Promise.race([kerja, habis]).finally(() => clearTimeout(timer));
}
