/** Makes any index a position that the list has; 0 for an empty list. */
export function clampLightboxIndex(index: number, count: number): number {
  const bulat = Math.trunc(index);
  if (!Number.isFinite(count) || count <= 0 || !Number.isFinite(bulat)) return 0;
  return Math.max(0, Math.min(count - 1, bulat));
}
