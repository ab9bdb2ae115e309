import type { Href } from 'expo-router';

import type { Tier } from './rekaman';

/** The patrol home of a tier. */
export const ruteBeranda = (tier: Tier): Href => (tier === 2 ? '/inspeksi-tier-2' : '/inspeksi-rutin');

/** The running patrol of a tier. */
export const ruteSesiAktif = (tier: Tier) => `/inspeksi-rutin/sesi?tier=${tier}` as const;

export interface UntukForm {
  /** The tier of the session that the result belongs to. */
  tier: Tier;
  sesi?: string;
  /** Adds to a session that doesn't run on this phone. */
  tambah?: boolean;
  /** The id of the result to be corrected. */
  koreksi?: string;
  /** Asks for a reason. */
  alasan?: boolean;
}

/** The form of a result. With nothing but a tier it adds to the running session. */
export const alamatForm = ({ tier, sesi, tambah, koreksi, alasan }: UntukForm): Href => ({
  pathname: '/inspeksi-rutin/hasil',
  params: {
    tier: String(tier),
    ...(sesi && { sesi }),
    ...(tambah && { tambah: '1' }),
    ...(koreksi && { koreksi }),
    ...(alasan && { alasan: '1' }),
  },
});

/** The form of a late entry's result: a new one, or the one with this id. */
export const alamatFormSusulan = (ubah?: string): Href => ({
  pathname: '/inspeksi-rutin/hasil',
  params: { susulan: '1', ...(ubah && { ubah }) },
});
