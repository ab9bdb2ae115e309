import { setSesiDitolakHandler } from '@/shared/api/client';
import { useAuth } from '@/shared/auth/store';
import { log } from '@/shared/monitoring/log';

/** Turns the session into an offline one when the server refuses its token, until the password is typed again. */
export function watchForRejectedSession(): void {
  setSesiDitolakHandler(() => {
    useAuth
      .getState()
      .turunKeOffline()
      .catch((failure: unknown) => log.error('[sesi] gagal turun ke sesi offline', failure));
  });
}
