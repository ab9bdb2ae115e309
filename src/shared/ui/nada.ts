import { ingat } from '@/shared/util/ingat';

import type { Palet } from './palet';

/** What a colour says: nothing, chosen, done, waiting, failed, for information. */
export type Nada = 'netral' | 'aksen' | 'ok' | 'pending' | 'bahaya' | 'info';

export interface WarnaNada {
  /** Icons and outlines on an ordinary surface. */
  ikon: string;
  /** A soft background, and the text on it. */
  tint: string;
  teks: string;
  /** A solid background under white text. */
  isi: string;
}

/** The colours of each tone in a palette. */
export const warnaNada = ingat((p: Palet): Record<Nada, WarnaNada> => ({
  netral: { ikon: p.redup, tint: p.abu[100], teks: p.sekunder, isi: p.gelap ? p.kontrol : p.sekunderLembut },
  aksen: { ikon: p.aksen, tint: p.aksenTint, teks: p.aksen, isi: p.aksenIsi },
  ok: { ikon: p.ok, tint: p.okTint, teks: p.okTeks, isi: p.okIsi },
  pending: { ikon: p.pending, tint: p.pendingTint, teks: p.pendingTeks, isi: p.pendingIsi },
  bahaya: { ikon: p.bahaya, tint: p.bahayaTint, teks: p.bahayaTeks, isi: p.bahayaIsi },
  info: { ikon: p.info, tint: p.infoTint, teks: p.infoTeks, isi: p.infoIsi },
}));
