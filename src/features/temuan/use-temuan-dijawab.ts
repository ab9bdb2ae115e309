import { useQuery } from '@tanstack/react-query';

import { bacaSalinanTemuanOpen } from '@/features/fokus/data/temuan-open';
import { tugasDariTemuanOpen } from '@/features/fokus/eksekutor/temuan-open';
import { bacaSalinanKotak } from '@/features/work-order/data/dilaporkan';
import { useAuth } from '@/shared/auth/store';
import { TANPA_MENUNGGU } from '@/shared/network/net';
import { useTanpaJawaban } from '@/shared/network/tanpa-jawaban';

import { useTemuanDetail } from './data';
import { QK_TEMUAN } from './kunci';
import type { TemuanRecord } from './rekaman';

/** What the queue tells of a finding: its place, and what is to be done there. Null when it doesn't have it. */
async function bacaDariAntrean(userId: string, temuanId: string): Promise<TemuanRecord | null> {
  const open = (await bacaSalinanTemuanOpen(userId)).map(tugasDariTemuanOpen);
  const tugas = [...open, ...(await bacaSalinanKotak(userId))];
  const temuan = tugas.find(({ sumber, id }) => sumber === 'TEMUAN' && id === temuanId);
  const ada = temuan ?? tugas.find((satu) => satu.temuanId === temuanId);
  if (!ada) return null;
  const { up3, ulp, penyulang, zona, segmen, latitude, longitude, ringkasan, itemTemuan } = ada;
  return {
    id: temuanId,
    // A work order has a code of its own.
    idLaporan: temuan?.kode,
    up3,
    ulp,
    penyulang,
    zona,
    segmen,
    latitude,
    longitude,
    deskripsi: ringkasan,
    items: itemTemuan,
  };
}

interface TemuanDijawab {
  temuan: TemuanRecord | undefined;
  /** It is the finding itself, whose page can be opened. */
  terbaca: boolean;
}

/**
 * The finding that a report answers. Without a signal the phone may never have read it: then it is as the queue has it, from which
 * the officer has just begun.
 */
export function useTemuanDijawab(temuanId: string | null): TemuanDijawab {
  const userId = useAuth(({ user }) => user?.id ?? '');
  const kueri = useTemuanDetail(temuanId);
  const tanpaServer = useTanpaJawaban(kueri, [temuanId]);
  const { data: diAntrean } = useQuery({
    ...TANPA_MENUNGGU,
    queryKey: [...QK_TEMUAN.diAntrean(temuanId ?? ''), userId],
    queryFn: () => bacaDariAntrean(userId, temuanId!),
    enabled: !!temuanId && tanpaServer,
  });
  return { temuan: kueri.data ?? diAntrean ?? undefined, terbaca: kueri.data !== undefined };
}
