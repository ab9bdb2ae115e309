import type { Palet } from '@/shared/ui/palet';

/** From the weakest password to the strongest. */
export const WARNA_KEKUATAN = ['#DC2626', '#F97316', '#EAB308', '#16A34A', '#059669'] as const;

/** Darkens the profile photo while it is uploaded. */
export const TIRAI_AVATAR = 'rgba(0, 0, 0, 0.45)';

export const BAYANGAN_SEGMEN = '0 1px 3px rgba(0, 0, 0, 0.16)';

export function warnaTanda(palet: Palet) {
  return {
    ok: palet.gelap ? { titik: palet.ok, teks: palet.okTeks } : { titik: '#10B981', teks: '#047857' },
    warn: { titik: palet.kuning[500], teks: palet.kuning[700] },
  };
}
