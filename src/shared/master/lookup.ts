import { queryOptions, useQuery, type UseQueryResult } from '@tanstack/react-query';

import { usePowerSyncEnabled } from '@/shared/replica/enabled';
import { useLiveQuery } from '@/shared/replica/use-live-query';
import { HOUR_MS } from '@/shared/util/durasi';

import { ingatPerDaftar } from './per-daftar';

/** What the replica holds, in the form of a result of the query cache. */
export interface MasterQueryResult<Isi> {
  data: Isi;
  /** Nothing has been read yet. */
  isLoading: boolean;
  isFetching: boolean;
  error: null;
  /** Does nothing: the replica tells of changes by itself. */
  refetch: () => void;
}

interface BacaanReplika {
  kosong: boolean;
  isLoading: boolean;
}

/** The rules for when the server is asked as well as the replica. */
export const sumber = {
  hanyaReplika: () => false,
  /** Asks the server even before the first read of the replica has ended. */
  serverSelagiKosong: ({ kosong }: BacaanReplika) => kosong,
  serverSetelahBacaKosong: ({ kosong, isLoading }: BacaanReplika) => kosong && !isLoading,
};

interface UraianLookup<Baris, Rekaman, Isi, IsiServer> {
  sql: string;
  rekaman: (baris: Baris) => Rekaman;
  isi: (daftar: readonly Rekaman[]) => Isi;
  /** In the query cache, after "master". */
  kunci: string;
  server: () => Promise<IsiServer>;
  sumber: (replika: BacaanReplika) => boolean;
}

export function kueriServer<Isi>(kunci: readonly string[], ambil: () => Promise<Isi>) {
  return queryOptions({ queryKey: ['master', ...kunci], queryFn: ambil, staleTime: HOUR_MS });
}

const refetch = () => {};

export const hasilReplika = ingatPerDaftar(
  <Isi extends object>(data: Isi, isLoading: boolean): MasterQueryResult<Isi> => {
    return { data, isLoading, isFetching: isLoading, error: null, refetch };
  },
);

/** Two hooks that read one kind of master data: from the replica alone, and from the server where the replica lacks it. */
export function buatLookup<Baris extends object, Rekaman, Isi extends object & IsiServer, IsiServer>(
  uraian: UraianLookup<Baris, Rekaman, Isi, IsiServer>,
) {
  const baca = ingatPerDaftar((rows: readonly Baris[]) => uraian.isi(rows.map(uraian.rekaman)));
  const kueri = kueriServer([uraian.kunci], uraian.server);

  function useReplika() {
    const { rows, isLoading } = useLiveQuery<Baris>(uraian.sql);
    return { kosong: rows.length === 0, hasil: hasilReplika(baca(rows), isLoading) };
  }

  function useMaster(): MasterQueryResult<IsiServer> | UseQueryResult<IsiServer> {
    const { kosong, hasil } = useReplika();
    const tanya = !usePowerSyncEnabled() || uraian.sumber({ kosong, isLoading: hasil.isLoading });
    // An unsubscribed query neither fetches nor redraws the screen.
    const server = useQuery({ ...kueri, subscribed: tanya });
    return tanya ? server : hasil;
  }

  return { usePS: () => useReplika().hasil, useMaster };
}
