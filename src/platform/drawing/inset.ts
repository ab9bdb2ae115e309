import type { Rect } from './types';

/** A line is drawn to both sides of its path. This is the path of a border that stays inside its box. */
export function insetForBorder({ x, y, width, height }: Rect, radius: number, border: number): [Rect, number] {
  const half = border / 2;
  return [{ x: x + half, y: y + half, width: width - border, height: height - border }, Math.max(0, radius - half)];
}
