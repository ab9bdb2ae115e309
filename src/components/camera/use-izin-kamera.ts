import { useEffect, useState } from 'react';

import { appState } from '@/platform/app-state';
import { cameraAccess } from '@/platform/camera';
import type { CameraPermission } from '@/platform/camera/types';
import { log } from '@/shared/monitoring/log';

function jawaban(pertanyaan: Promise<CameraPermission>): Promise<CameraPermission> {
  return pertanyaan.catch((error: unknown) => {
    log.warn('[kamera] izin kamera tidak terbaca', { error });
    return { granted: false, canAskAgain: true };
  });
}

/** Null until it is known. Asks once by itself, and looks again when the user returns from the phone's settings. */
export function useIzinKamera(): { izin: CameraPermission | null; minta: () => Promise<void> } {
  const [izin, setIzin] = useState<CameraPermission | null>(null);

  useEffect(() => {
    let terbuka = true;
    void jawaban(cameraAccess.permission()).then(async (awal) => {
      setIzin(awal);
      if (terbuka && !awal.granted && awal.canAskAgain) setIzin(await jawaban(cameraAccess.askPermission()));
    });
    const berhenti = appState.subscribe((keadaan) => {
      if (keadaan !== 'active') return;
      void jawaban(cameraAccess.permission()).then((kini) => kini.granted && setIzin(kini));
    });
    return () => {
      terbuka = false;
      berhenti();
    };
  }, []);

  return { izin, minta: async () => setIzin(await jawaban(cameraAccess.askPermission())) };
}
