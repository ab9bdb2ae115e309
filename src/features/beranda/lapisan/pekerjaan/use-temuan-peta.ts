import { useMemo } from 'react';

import { useTemuanList } from '@/features/temuan/data';
import type { TemuanRecord } from '@/features/temuan/rekaman';
import type { ParamsDaftar } from '@/shared/laporan/bacaan';

type Jawaban = ReturnType<typeof useTemuanList>['data'];

/** A finding that changes between two answers may be in both: the later one holds. */
function gabung(...jawaban: Jawaban[]): readonly TemuanRecord[] | undefined {
  const terbaca = jawaban.flatMap((satu) => satu ?? []).sort((a, b) => a.dibaca - b.dibaca);
  if (terbaca.length === 0) return undefined;
  return [...new Map(terbaca.flatMap(({ temuan }) => temuan.map((satu) => [satu.id, satu]))).values()];
}

/**
 * The findings of a period, and those that are still open whatever their day. All that there ever were come to many megabytes, and the
 * map reads them anew with every return to it.
 */
export function useTemuanPeta(periode: ParamsDaftar, { enabled }: { enabled: boolean }) {
  const { limit, from, to } = periode;
  const berjangka = !!(from || to);
  const terbuka = { enabled: enabled && berjangka };
  const semua = useTemuanList(periode, { enabled });
  const open = useTemuanList({ limit, status: 'OPEN' }, terbuka);
  const delegasi = useTemuanList({ limit, status: 'DELEGASI' }, terbuka);
  const dikerjakan = useTemuanList({ limit, status: 'ON_PROGRESS' }, terbuka);
  const temuan = useMemo(
    () => (berjangka ? gabung(semua.data, open.data, delegasi.data, dikerjakan.data) : semua.data?.temuan),
    [berjangka, semua.data, open.data, delegasi.data, dikerjakan.data],
  );
  // Without a period the others aren't asked: they would be fetched by whoever reads the map again, and keep what was deleted since.
  return { temuan, kueri: berjangka ? [semua, open, delegasi, dikerjakan] : [semua] };
}
