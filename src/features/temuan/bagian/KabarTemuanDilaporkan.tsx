import { KabarDilaporkan } from '@/features/work-order/bagian/KabarDilaporkan';

import { useTemuanLaporanChain } from '../data';
import type { TemuanRecord } from '../rekaman';
import { AlasanDibuka } from './AlasanDibuka';

/**
 * Tells on the form of a new report that its finding was reported already, or why it was opened again since. Its reports are always
 * asked for anew.
 */
export function KabarTemuanDilaporkan({ temuan }: { temuan: TemuanRecord }) {
  const { data } = useTemuanLaporanChain(temuan.id);
  return (
    <>
      <AlasanDibuka temuan={temuan} />
      <KabarDilaporkan status={temuan.status} laporan={Object.values(data ?? {}).flat()} />
    </>
  );
}
