import { KabarDilaporkan } from '@/features/work-order/bagian/KabarDilaporkan';

import { useTemuanLaporanChain } from '../data';
import type { TemuanRecord } from '../rekaman';

/** Tells on the form of a new report that its finding was reported already. Its reports are always asked for anew. */
export function KabarTemuanDilaporkan({ temuan: { id, status } }: { temuan: TemuanRecord }) {
  const { data } = useTemuanLaporanChain(id);
  return <KabarDilaporkan status={status} laporan={Object.values(data ?? {}).flat()} />;
}
