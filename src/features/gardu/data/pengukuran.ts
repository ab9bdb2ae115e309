import { useQuery } from '@tanstack/react-query';

import { apiClient } from '@/shared/api/client';
import { galatKueri } from '@/shared/api/galat-kueri';
import { bacaanLaporan } from '@/shared/laporan/bacaan';
import { tanpaJawaban } from '@/shared/network/tanpa-jawaban';
import { pathOfKind } from '@/shared/offline/server-record';
import {
  pengukuranGarduDetailResponseSchema,
  pengukuranGarduListResponseSchema,
  type ModePengukuran,
  type PengukuranGardu,
} from '@/shared/schemas/pengukuran-gardu';
import { DAY_MS, MINUTE_MS, SECOND_MS } from '@/shared/util/durasi';
import { isPlainObject, type PlainObject } from '@/shared/util/json';
import { toInstant } from '@/shared/util/wita';

interface CariTerakhir {
  asetGarduId?: string | null;
  kodeGardu?: string | null;
  mode?: ModePengukuran | null;
}

/** A substation's last measurement, unchecked. A form only proposes from it, and so doesn't wait long. */
async function terakhir({ asetGarduId, kodeGardu, mode }: CariTerakhir): Promise<{ laporan: PlainObject | null }> {
  const { data } = await apiClient.get(`${pathOfKind('pengukuran_gardu')}/terakhir`, {
    params: { asetGarduId: asetGarduId || undefined, kodeGardu: kodeGardu || undefined, mode: mode || undefined },
    timeoutMs: 10 * SECOND_MS,
  });
  return { laporan: isPlainObject(data) && isPlainObject(data.laporan) ? data.laporan : null };
}

export const pengukuranGarduApi = {
  ...bacaanLaporan('pengukuran_gardu', {
    daftar: pengukuranGarduListResponseSchema,
    satu: pengukuranGarduDetailResponseSchema,
  }),
  terakhir,
};

export const usePengukuranGarduList = pengukuranGarduApi.useList;

/** @public The app itself doesn't call it. */
export function usePengukuranGarduDetail(id: string | null | undefined) {
  return useQuery({
    queryKey: ['pengukuran-gardu', 'detail', id ?? ''],
    queryFn: () => pengukuranGarduApi.get(id ?? ''),
    enabled: !!id,
    staleTime: 5 * MINUTE_MS,
  });
}

const SEMUA_RINGKAS = { limit: 10_000, light: '1' };
const BELUM_ADA: readonly PengukuranGardu[] = [];

/**
 * Whether the measurements were read. Only then does a substation without any say something. Of a large region, the server gives at
 * once only those of some months (`terbaru`): a substation without any may have been measured before.
 */
export type BacaanPengukuran = 'memuat' | 'terbaca' | 'terbaru' | 'gagal';

/** Whether the list is whole, or goes back a year: what was last measured before that is due again anyway. The newest come first. */
function sejauhSetahun({ total, laporan }: { total: number; laporan: readonly PengukuranGardu[] }): boolean {
  const tertua = laporan.at(-1)?.tanggal;
  return total <= laporan.length || !tertua || Date.now() - toInstant(tertua).getTime() > 365 * DAY_MS;
}

/** All measurements in their light form, one cached copy for every screen that shows loads. None until they arrive. */
export function useSemuaPengukuran({ enabled = true } = {}) {
  const kueri = usePengukuranGarduList(SEMUA_RINGKAS, { enabled });
  const { data, isLoading, isFetching, refetch } = kueri;
  const belumTerbaca = tanpaJawaban(kueri) ? 'gagal' : 'memuat';
  const bacaan: BacaanPengukuran = data === undefined ? belumTerbaca : sejauhSetahun(data) ? 'terbaca' : 'terbaru';
  return {
    laporan: data?.laporan ?? BELUM_ADA,
    bacaan,
    isLoading,
    gagal: galatKueri(kueri) !== null,
    isFetching,
    refetch,
  };
}
