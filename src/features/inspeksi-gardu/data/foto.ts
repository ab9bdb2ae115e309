import { useMemo } from 'react';

import { useAuth } from '@/shared/auth/store';
import { getPendingFotoForLaporan, hitungFotoMasihDikirim, type PendingFoto } from '@/shared/foto-queue/queue/hitung';
import { failureText, log } from '@/shared/monitoring/log';
import { usePolledValue } from '@/shared/network/polled-value';
import { sidikBaris } from '@/shared/util/pembanding';

import { pilahFotoAntre, type FotoAntrePilah } from '../aturan/antrean';
import { RESOURCE_LAPORAN_GARDU } from '../rekaman';
import { JEDA_MS, JEDA_TERPANJANG_MS, useVersiInspeksi } from './antrean';

/** A failed read leaves what is shown. */
const bila =
  <Hasil>(pesan: string, id: string, lama: Hasil) =>
  (failure: unknown): Hasil => {
    log.warn(`[inspeksi-gardu] ${pesan} gagal`, { id, err: failureText(failure) });
    return lama;
  };

const sidik = (foto: readonly PendingFoto[]) => sidikBaris(foto, ['group', 'localPath']);
const TANPA_FOTO: readonly PendingFoto[] = [];

/** The photos of an inspection that the server doesn't have yet. */
export function useFotoAntreLaporanGardu(id: string): FotoAntrePilah {
  const foto = usePolledValue(
    {
      key: id,
      initial: TANPA_FOTO,
      read: (lama) => getPendingFotoForLaporan(RESOURCE_LAPORAN_GARDU, id).catch(bila('baca antrean foto', id, lama)),
      equal: (a, b) => sidik(a) === sidik(b),
    },
    JEDA_MS,
    { maxIntervalMs: JEDA_TERPANJANG_MS, pauseWhenBlurred: true, resetKey: useVersiInspeksi() },
  );
  return useMemo(() => pilahFotoAntre(foto), [foto]);
}

/** Whether photos of the inspection are on their way. One that waits for a refused correction isn't. */
export function useFotoMasihDikirimLaporanGardu(id: string): boolean {
  const userId = useAuth((state) => state.user?.id);
  return usePolledValue(
    {
      key: id,
      initial: false,
      read: (lama) =>
        hitungFotoMasihDikirim(RESOURCE_LAPORAN_GARDU, id, userId).then(
          (jumlah) => jumlah > 0,
          bila('hitung antrean foto', id, lama),
        ),
      equal: Object.is,
    },
    JEDA_MS,
    { pauseWhenBlurred: true, resetKey: useVersiInspeksi() },
  );
}
