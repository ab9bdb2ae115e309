import { failureText, log } from '@/shared/monitoring/log';
import { daftarkanPushToken } from '@/shared/push/token';

import { cacheCredential, clearOfflineCredentialForIdentifier, clearRejectedCredential } from './offline-auth';
import { type SessionUser } from './schemas';

/** What was typed to sign in. */
export interface Kredensial {
  pengenal: string;
  password: string;
}

interface Masuk {
  masihMasuk: () => boolean;
  /** The signal has returned, and nobody has typed anything. */
  otomatis?: boolean;
}

/** After a sign-in at the server: lets this person in without a network next time, and news reach this phone. */
export async function setelahLoginOnline(
  { pengenal, password }: Kredensial,
  user: SessionUser,
  { masihMasuk, otomatis = false }: Masuk,
): Promise<void> {
  try {
    await cacheCredential(pengenal, password, user);
  } catch (failure) {
    log.warn('cache credential gagal (non-fatal)', { err: failureText(failure) });
  }
  // Whoever is at work when the signal returns isn't asked: the question would cover his form or camera.
  if (masihMasuk()) await daftarkanPushToken({ bertanya: !otomatis });
}

/** After a refusal by the server, which stands even if the phone can't forget what it knew. */
export async function buangKredensialBasi({ pengenal, password }: Kredensial): Promise<void> {
  await clearRejectedCredential(pengenal, password).catch(() => {});
}

/** After a reset of the password, which stands even if the phone can't forget the old one. */
export async function setelahResetPassword(pengenal: string): Promise<void> {
  try {
    await clearOfflineCredentialForIdentifier(pengenal);
  } catch (failure) {
    log.warn('kredensial offline lama tidak bisa dihapus', { err: failureText(failure) });
  }
}
