/** The position of each button is a point of the curve, so it gives exactly its factor. */
export const PRESET_ZOOM = [
  { label: '1×', posisi: 0, faktor: 1 },
  { label: '2×', posisi: 0.15, faktor: 2 },
  { label: '5×', posisi: 0.4, faktor: 5 },
  { label: '10×', posisi: 0.75, faktor: 10 },
] as const;

const KURVA = [...PRESET_ZOOM, { posisi: 1, faktor: 20 }];

/** The factor at a position from 0 to 1, as far as the device reaches it. */
export function faktorZoom(posisi: number, zoomMin: number, zoomMaks: number): number {
  const p = Number.isFinite(posisi) ? Math.min(1, Math.max(0, posisi)) : 0;
  const ruas = KURVA.findIndex((titik, urutan) => urutan > 0 && titik.posisi >= p);
  const [kiri, kanan] = [KURVA[ruas - 1]!, KURVA[ruas]!];
  const faktor = kiri.faktor + ((p - kiri.posisi) / (kanan.posisi - kiri.posisi)) * (kanan.faktor - kiri.faktor);
  const bawah = Number.isFinite(zoomMin) ? zoomMin : 1;
  const atas = Number.isFinite(zoomMaks) && zoomMaks >= bawah ? zoomMaks : Infinity;
  return Math.max(bawah, Math.min(atas, faktor));
}

/** "2×" or "3.5×". */
export function labelFaktorZoom(faktor: number): string {
  return `${Math.round(faktor * 10) / 10}×`;
}

/** An estimate: the platform's camera takes the position itself, and doesn't tell the factor. */
export function faktorZoomPlatform(posisi: number): number {
  if (posisi <= 0.05) return 1;
  if (posisi <= 0.2) return 1 + 6.5 * posisi;
  return posisi <= 0.5 ? 2.3 + 9 * (posisi - 0.2) : 5 + 10 * (posisi - 0.5);
}

export function labelZoomPlatform(posisi: number): string {
  const faktor = faktorZoomPlatform(posisi);
  return faktor === 1 ? '1×' : `${faktor.toFixed(1)}×`;
}

/** In steps of 0.005, so that moving fingers don't flood the camera. */
export function zoomSetelahCubit(awal: number, skala: number): number {
  'worklet';
  return Math.round(Math.min(1, Math.max(0, awal + (skala - 1) * 0.5)) * 200) / 200;
}
