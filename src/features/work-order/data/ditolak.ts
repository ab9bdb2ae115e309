import { useQuery } from '@tanstack/react-query';

import { TANPA_MENUNGGU } from '@/shared/network/net';
import { MINUTE_MS } from '@/shared/util/durasi';

import { workOrderApi } from '../api';
import { itemTugasDariWorkOrder, type ItemTugas } from '../tugas/item';
import { QK_WORK_ORDER } from './kunci';

const BATAS = 200;
const KOSONG: readonly ItemTugas[] = [];

async function bacaDitolak(): Promise<ItemTugas[]> {
  const { rows } = await workOrderApi.daftar({ status: 'DITOLAK', jaringan: 1, limit: BATAS });
  return rows.map((row) => ({ ...itemTugasDariWorkOrder({ ...row }), terlambat: false, dariCache: false }));
}

/** The work orders that officers have refused. The task box leaves them out, but somebody has to hand them out anew. */
export function useWoDitolak(aktif: boolean) {
  const { data = KOSONG, refetch } = useQuery({
    queryKey: [...QK_WORK_ORDER.semua, 'ditolak'],
    queryFn: bacaDitolak,
    enabled: aktif,
    staleTime: MINUTE_MS,
    ...TANPA_MENUNGGU,
    refetchOnReconnect: true,
  });
  return { ditolak: aktif ? data : KOSONG, muatUlang: refetch };
}
