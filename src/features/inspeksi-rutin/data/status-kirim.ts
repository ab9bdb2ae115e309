import { useMemo } from 'react';

import { createsRecord, GIVEN_UP } from '@/shared/mutation-queue/row';

import { hitungKirim, statusHasil, statusTerparah, type BacaanKirim, type KirimSesi } from '../aturan/status-kirim';
import type { SesiInspeksi } from '../rekaman';
import { useSesiInspeksi } from './sesi';
import { hasilDiHp, useAntrean } from './use-antrean';

/**
 * How far the phone's patrols have got on their way. `terbaca` tells whether the last read of the outbox covered a result:
 * only then does no status mean that it has arrived.
 */
export function useStatusKirimInspeksi(): BacaanKirim {
  const { antrean, hasilHp } = useAntrean() ?? {};
  const baris = antrean?.baris;
  const aktifTier = useSesiInspeksi((state) => state.aktifTier);
  const riwayat = useSesiInspeksi((state) => state.riwayat);
  return useMemo(() => {
    const status = statusTerparah(baris ?? []);
    const tercakup = new Set(hasilHp);
    const baru = new Set(hasilDiHp({ aktifTier, riwayat }).filter((id) => !tercakup.has(id)));
    return { status, terbaca: (id) => status.has(id) || (baris !== undefined && !baru.has(id)) };
  }, [baris, hasilHp, aktifTier, riwayat]);
}

/**
 * The ended patrols on this phone of which something has yet to reach the server, or may have. One with a refused record
 * counts as refused, since that needs its officer.
 */
export function useKirimSesi(): ReadonlyMap<string, KirimSesi> {
  const kirim = useStatusKirimInspeksi();
  const riwayat = useSesiInspeksi((state) => state.riwayat);
  return useMemo(() => {
    const menunggu = ({ id, hasil }: SesiInspeksi) =>
      kirim.status.has(id) || hasil.some((satu) => statusHasil(kirim, satu.id) !== null);
    return new Map(
      riwayat
        .filter(menunggu)
        .map((sesi) => [sesi.id, hitungKirim(kirim, sesi).ditolak > 0 ? 'ditolak' : 'menunggu'] as const),
    );
  }, [kirim, riwayat]);
}

/** How many starts and results the server will never get unless somebody retries them. */
export function useJumlahGagalInspeksi(): number {
  const { antrean } = useAntrean() ?? {};
  return antrean?.baris.filter(({ type, status }) => createsRecord(type) && GIVEN_UP.includes(status)).length ?? 0;
}

/** How many photos of results are still on their way. */
export const useFotoMenungguInspeksi = (): number => useAntrean()?.foto ?? 0;
