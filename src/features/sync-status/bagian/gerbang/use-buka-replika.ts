import { useEffect, useState } from 'react';

import { msSejakBoot } from '@/shared/monitoring/boot-clock';
import { failureMessage, failureText, log } from '@/shared/monitoring/log';
import { getPowerSync } from '@/shared/replica/powersync';

const BATAS_SIAP_MS = 20_000;

/** Opens the replica once. One that takes too long counts as failed, until it opens after all. */
export function useBukaReplika(): { siap: boolean; dbGagal: string | null } {
  const [siap, setSiap] = useState(false);
  const [dbGagal, setDbGagal] = useState<string | null>(null);

  useEffect(() => {
    let terpasang = true;
    const mulai = Date.now();
    const batas = setTimeout(() => {
      setDbGagal('Basis data lokal tidak kunjung terbuka.');
      log.warn('[first-sync] waitForReady melewati batas', { ms: BATAS_SIAP_MS });
    }, BATAS_SIAP_MS);

    function terbuka(): void {
      log.info('[boot] PowerSync waitForReady selesai', { ms: Date.now() - mulai, sejakBoot: msSejakBoot() });
      clearTimeout(batas);
      if (terpasang) setSiap(true);
    }
    function gagal(failure: unknown): void {
      clearTimeout(batas);
      if (!terpasang) return;
      setDbGagal(failureMessage(failure) || failureText(failure));
      log.warn('[first-sync] waitForReady gagal', { err: failureText(failure) });
    }
    getPowerSync().ready().then(terbuka, gagal);

    return () => {
      terpasang = false;
      clearTimeout(batas);
    };
  }, []);

  return { siap, dbGagal };
}
