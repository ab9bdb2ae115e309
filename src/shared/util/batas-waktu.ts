/** What the work gives, or null when the time is up first. The work itself goes on. */
export async function dalamBatas<Hasil>(kerja: Promise<Hasil>, ms: number): Promise<Hasil | null> {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const habis = new Promise<null>((resolve) => {
    timer = setTimeout(() => resolve(null), ms);
  });
  return Promise.race([kerja, habis]).finally(() => clearTimeout(timer));
}
