import { appState } from '@/platform/app-state';
import { failureText, log } from '@/shared/monitoring/log';
import { adaJaringan, onNetworkBack } from '@/shared/network/net';

import { useAuth } from './store';

const JARAK_MS = 60_000;

let sedangMencoba = false;

async function coba(): Promise<void> {
  const { user, sesiServer, sambungUlang } = useAuth.getState();
  if (sedangMencoba || !user || sesiServer || !adaJaringan()) return;
  sedangMencoba = true;
  try {
    const hasil = await sambungUlang();
    if (hasil !== 'tidak-perlu') log.info('[sambung-ulang] percobaan otomatis', { hasil });
  } catch (failure) {
    log.warn('[sambung-ulang] percobaan otomatis gagal', { err: failureText(failure) });
  } finally {
    sedangMencoba = false;
  }
}

/** Turns an offline session into a server session as soon as that may work. Returns the function that ends it. */
export function startSambungUlangOtomatis(): () => void {
  const berhentiMendengar = [
    onNetworkBack(() => void coba()),
    appState.subscribe((keadaan) => {
      if (keadaan === 'active') void coba();
    }),
  ];
  const berkala = setInterval(() => void coba(), JARAK_MS);
  return () => {
    clearInterval(berkala);
    berhentiMendengar.forEach((berhenti) => berhenti());
  };
}
