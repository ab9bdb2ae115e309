import { failureText, log } from '@/shared/monitoring/log';

import { cacheCredential, clearOfflineCredentialForUser, verifyOffline } from './offline-auth';
import { type SessionUser } from './schemas';

/** What was typed to sign in. */
export interface Kredensial {
  pengenal: string;
  password: string;
}

/** Lets this person sign in without a network next time. */
export async function simpanUntukOffline({ pengenal, password }: Kredensial, user: SessionUser): Promise<void> {
  try {
    await cacheCredential(pengenal, password, user);
  } catch (failure) {
    log.warn('cache credential gagal (non-fatal)', { err: failureText(failure) });
  }
}

/** A password that the server rejects must not go on opening the phone. A mistyped one never did, so nothing goes. */
export async function buangKredensialBasi({ pengenal, password }: Kredensial): Promise<void> {
  try {
    const user = await verifyOffline(pengenal, password);
    if (user) await clearOfflineCredentialForUser(user.id);
  } catch {
    // An expired verifier opens nothing either.
  }
}
