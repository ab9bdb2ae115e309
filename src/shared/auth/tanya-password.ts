import { create } from 'zustand';

import { normalizeError } from '@/shared/api/client';
import { adaJaringan, useAdaJaringan } from '@/shared/network/net';
import { setSebelumCobaLagi } from '@/shared/ui/coba-lagi';
import { useDialogs } from '@/shared/ui/dialog/dialog';

import { useAuth, type AuthState } from './store';

/** Whether the question for the password stays away, because somebody has answered it with "Nanti". */
export const useTundaPassword = create<{ ditunda: boolean }>(() => ({ ditunda: false }));

export const tundaPassword = (ditunda: boolean) => useTundaPassword.setState({ ditunda });

/** Why nothing reaches the server although there is a network: an offline session whose password the app still knows needs nobody. */
export const SESI_MENYAMBUNG = 'Sesi sedang offline. Aplikasi menyambung sendiri begitu server terjangkau.';

const tanpaPassword = ({ sesiServer, butuhPassword }: AuthState) => !sesiServer && butuhPassword;

/** Whether nothing but the password, typed again, is missing to reach the server. */
export const kurangPassword = (): boolean => tanpaPassword(useAuth.getState()) && adaJaringan();
export function useKurangPassword(): boolean {
  const tersambung = useAdaJaringan();
  return useAuth(tanpaPassword) && tersambung;
}

/**
 * Lets the question for the password come back at once. Whoever tells the user that the password is missing calls this, or he couldn't
 * type it for half an hour. A dialog that is open, or opened right after this call, can be read first.
 */
export function tanyakanPassword(): void {
  setTimeout(() => {
    const tanpaDialog = () => useDialogs.getState().waiting.length === 0;
    if (tanpaDialog()) return tundaPassword(false);
    const berhenti = useDialogs.subscribe(() => {
      if (!tanpaDialog()) return;
      berhenti();
      tundaPassword(false);
    });
  }, 0);
}

/**
 * Asks for the password if nothing else is missing, and returns whether that is so. While there is no signal the question stays away: it
 * would appear over the next form as soon as the signal is back.
 */
export function tanyakanBilaKurang(): boolean {
  const kurang = kurangPassword();
  if (kurang) tanyakanPassword();
  return kurang;
}

// Without the password no new try succeeds, and the question for it may have been put off.
setSebelumCobaLagi(tanyakanBilaKurang);

/** Why the server hasn't done what the user has just asked it for. Where only his password is missing, that is asked for. */
export function pesanTindakan(failure: unknown): string {
  const { status, message } = normalizeError(failure);
  if (status === 401) tanyakanPassword();
  return message;
}
