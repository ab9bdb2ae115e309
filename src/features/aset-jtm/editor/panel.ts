export type Snap = 'penuh' | 'sedang' | 'minim';

/** The handle and the title row, which are all that a lowered panel shows. */
export const TINGGI_KEPALA_PANEL = 62;

export interface UkuranPanel {
  tinggi: number;
  /** How far the panel is pushed down at each position. */
  geser: Record<Snap, number>;
}

export function ukuranPanel(tinggiLayar: number, tepiBawah: number): UkuranPanel {
  const tinggi = Math.round(0.72 * tinggiLayar);
  const minim = Math.max(0, tinggi - TINGGI_KEPALA_PANEL - tepiBawah);
  return { tinggi, geser: { penuh: 0, sedang: Math.min(minim, tinggi - Math.round(0.42 * tinggiLayar)), minim } };
}

/** Where a panel comes to rest that is let go at this offset and with this speed, in points per second. */
export function snapTerdekat(letak: number, laju: number, geser: UkuranPanel['geser']): Snap {
  'worklet';
  const tujuan = letak + 0.1 * laju;
  const kePenuh = Math.abs(tujuan);
  const keSedang = Math.abs(tujuan - geser.sedang);
  const keMinim = Math.abs(tujuan - geser.minim);
  if (keSedang <= kePenuh && keSedang <= keMinim) return 'sedang';
  return keMinim < kePenuh ? 'minim' : 'penuh';
}
