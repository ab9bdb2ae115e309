import { useAuth } from '@/shared/auth/store';

/** What each user was told of, by what it is about. */
const diberitahukan = new Map<string, string>();

/**
 * Throws a message that somebody has to know before he acts, once for each state of what it is about. His next press is then his
 * own decision.
 */
export function beritahuSekali(tentang: string, { keadaan, pesan }: Record<'keadaan' | 'pesan', string>): void {
  const kunci = `${useAuth.getState().user?.id} ${tentang}`;
  if (diberitahukan.get(kunci) === keadaan) return;
  diberitahukan.set(kunci, keadaan);
  throw new Error(pesan);
}
