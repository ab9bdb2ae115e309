import { useQuery } from '@tanstack/react-query';

import { useOnline } from '@/shared/network/net';
import { MINUTE_MS } from '@/shared/util/durasi';

import { workOrderApi } from '../api';
import { QK_WORK_ORDER } from './kunci';

/** The service crews of a ULP, for choosing who gets a work order. Read only while `diperlukan` and with a network. */
export function useOpsiSubUlp(ulpKey: string | null, diperlukan: boolean) {
  const online = useOnline();
  return useQuery({
    queryKey: [...QK_WORK_ORDER.semua, 'sub-ulp', ulpKey],
    queryFn: () => workOrderApi.opsiSubUlp(ulpKey ?? ''),
    enabled: diperlukan && ulpKey !== null && online,
    staleTime: MINUTE_MS,
    retry: false,
  });
}
