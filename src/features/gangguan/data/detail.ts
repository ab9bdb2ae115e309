import { useMemo } from 'react';

import { isServersVerdict } from '@/shared/api/http';
import { useAuth } from '@/shared/auth/store';
import { useOfflineFirst } from '@/shared/laporan/use-offline-first';

import { BACAAN_GANGGUAN } from '../api';
import { terapkanAntrean } from '../aturan/antrean';
import { RESOURCE_GANGGUAN } from '../aturan/dasar';
import { bacaDetail, type BarisGangguan, type DetailGangguan } from '../rekaman';
import { useAntreanGangguan } from './antrean';
import { useKategoriGangguan } from './kategori';

/** One outage, as this phone knows it. */
export interface BacaanGangguan {
  /** The outage with what waits on this phone. */
  baris: BarisGangguan | null;
  /** The outage as the server, or the phone's copy, has it. */
  server: DetailGangguan | null;
  memuat: boolean;
  /** The server has no such outage. */
  tidakAda: boolean;
  /** What is shown comes from the phone's copy. */
  dariSalinan: boolean;
  galat: unknown;
  segarkan: () => Promise<void>;
}

export function useDetailGangguan(id: string): BacaanGangguan {
  const user = useAuth((state) => state.user);
  const { kategori } = useKategoriGangguan();
  const mutasi = useAntreanGangguan(id || null);
  const { get, barisUtuh } = BACAAN_GANGGUAN;
  const { data, source, dibaca, isLoading, error, refresh } = useOfflineFirst<unknown>({
    kind: RESOURCE_GANGGUAN,
    resourceId: id,
    httpFetch: () => get(id),
    barisUtuh,
  });
  const server = useMemo(() => {
    const detail = bacaDetail(data);
    return detail?.id === id ? detail : null;
  }, [data, id]);
  const baris = useMemo(() => {
    const semua = terapkanAntrean(server ? [server] : [], mutasi, kategori, { ...user, dibaca });
    return semua.find((satu) => satu.id === id) ?? null;
  }, [server, mutasi, kategori, user, dibaca, id]);
  return {
    baris,
    server,
    memuat: isLoading && !baris,
    tidakAda: !baris && isServersVerdict(error, 404),
    dariSalinan: server !== null && source !== 'http',
    galat: error,
    segarkan: refresh,
  };
}
