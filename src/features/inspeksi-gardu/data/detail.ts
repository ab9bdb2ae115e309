import { useMemo } from 'react';

import { useOfflineFirst } from '@/shared/laporan/use-offline-first';

import { inspeksiGarduApi } from '../api';
import { terapkanAntrean, type BarisAntrean } from '../aturan/antrean';
import {
  bacaDetailLaporan,
  barisDariLaporan,
  RESOURCE_LAPORAN_GARDU,
  TIPE_MUTASI_LAPORAN_GARDU,
  type DetailLaporanGardu,
} from '../rekaman';
import { useAntreanLaporanGardu } from './antrean';

/** One inspection, as this phone knows it. */
export interface BacaanDetail {
  detail: DetailLaporanGardu | null;
  /** The inspection as a row of the list, with what waits on this phone. */
  baris: BarisAntrean | null;
  memuat: boolean;
  /** "antrean" is an inspection that the server doesn't have yet. */
  sumber: 'antrean' | 'cache' | 'server' | 'none';
  /** Why there is nothing to show. */
  galat: unknown;
  segarkan: () => Promise<void>;
}

export function useDetailLaporanGardu(id: string): BacaanDetail {
  const mutasi = useAntreanLaporanGardu(id || null);
  const { data, source, isLoading, error, refresh } = useOfflineFirst<unknown>({
    kind: RESOURCE_LAPORAN_GARDU,
    resourceId: id,
    httpFetch: () => inspeksiGarduApi.detail(id),
  });

  const terbaca = useMemo(() => {
    const detail = bacaDetailLaporan(data);
    return detail?.laporan.id === id ? detail : null;
  }, [data, id]);
  const { detail, baris } = useMemo(() => {
    const simpan = mutasi.find(({ type }) => type === TIPE_MUTASI_LAPORAN_GARDU.simpan);
    const dasar = terbaca && source !== 'pending' ? [barisDariLaporan(terbaca.laporan)] : [];
    return {
      detail: terbaca ?? bacaDetailLaporan(simpan?.snapshot),
      baris: terapkanAntrean(dasar, mutasi).find((satu) => satu.id === id) ?? null,
    };
  }, [terbaca, source, mutasi, id]);

  const sumber = baris?.lokal ? 'antrean' : !detail ? 'none' : source === 'http' ? 'server' : 'cache';
  return { detail, baris, memuat: isLoading && !detail, sumber, galat: error, segarkan: refresh };
}
