/** The time of this drawing, in milliseconds since 1970. It doesn't tick: the next drawing reads it anew. */
export function useSekarang(): number {
  return Date.now();
}
