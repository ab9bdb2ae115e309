import { useAuth } from '@/shared/auth/store';
import { hitungFotoMasihDikirim } from '@/shared/foto-queue/queue/hitung';
import { JEDA_MS, useFotoAntreRekaman, useVersiRekaman } from '@/shared/laporan/antrean-rekaman';
import { failureText, log } from '@/shared/monitoring/log';
import { usePolledValue } from '@/shared/network/polled-value';

import { pilahFotoAntre, type FotoAntrePilah } from '../aturan/antrean';
import { RESOURCE_LAPORAN_GARDU, type LaporanLengkap } from '../rekaman';
import type { BacaanDetail } from './detail';

/** The photos of an inspection that the server doesn't have yet, or that its copy on the phone lacks. */
export const useFotoAntreLaporanGardu = (laporan: LaporanLengkap, sumber: BacaanDetail['sumber']): FotoAntrePilah =>
  useFotoAntreRekaman(RESOURCE_LAPORAN_GARDU, laporan.id, {
    pilah: pilahFotoAntre,
    rekaman: laporan,
    dariServer: sumber === 'server',
  });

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
          (failure: unknown) => {
            log.warn('[inspeksi-gardu] hitung antrean foto gagal', { id, err: failureText(failure) });
            return lama;
          },
        ),
      equal: Object.is,
    },
    JEDA_MS,
    { pauseWhenBlurred: true, resetKey: useVersiRekaman(RESOURCE_LAPORAN_GARDU) },
  );
}
