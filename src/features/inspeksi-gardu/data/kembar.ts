import { useQuery } from '@tanstack/react-query';

import { useAuth } from '@/shared/auth/store';
import { useOnline } from '@/shared/network/net';
import { SECOND_MS } from '@/shared/util/durasi';
import { ISO_DATE_PATTERN } from '@/shared/util/wita';

import { inspeksiGarduApi, type Kembar, type ParamsKembar } from '../api';
import { QK_INSPEKSI_GARDU } from '../kunci';

const TIDAK_ADA: readonly Kembar[] = [];

/** The other inspections of a substation on the same day. Without a signal nobody can say, and the list is empty. */
export function useKembarLaporanGardu(dicari: ParamsKembar): readonly Kembar[] {
  const { asetGarduId, tanggal, tier, kecuali = '' } = dicari;
  const sesiServer = useAuth((state) => state.sesiServer);
  const bisaTanya = useOnline() && sesiServer && asetGarduId !== '' && ISO_DATE_PATTERN.test(tanggal);
  const { data = TIDAK_ADA } = useQuery({
    queryKey: [...QK_INSPEKSI_GARDU, 'kembar', asetGarduId, tanggal, tier, kecuali],
    queryFn: async () => (await inspeksiGarduApi.kembar(dicari)).filter(({ id }) => id !== kecuali),
    staleTime: 30 * SECOND_MS,
    retry: false,
    enabled: bisaTanya,
  });
  return bisaTanya ? data : TIDAK_ADA;
}
