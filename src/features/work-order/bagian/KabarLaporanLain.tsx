import type { Laporan } from '@/shared/laporan/rekaman';
import { KotakPesan } from '@/shared/ui/KotakPesan';

import { useWorkOrderDetail } from '../data/detail';
import type { DetailWorkOrder } from '../rekaman';
import { besar, STATUS_LAPORAN_MENUNGGU } from '../tugas/status';

/** Null when no other report has closed the work order, or waits for its approval. */
function kabarLaporanLain({ kode, laporan }: DetailWorkOrder, { id, status }: Laporan): string | null {
  if (besar(status) === 'CLOSED') return null;
  const lain = (daftar: readonly string[]) =>
    laporan.find((satu) => satu.id !== id && daftar.includes(besar(satu.status)))?.idLaporan;
  const penutup = lain(['CLOSED']);
  if (penutup) return `Work Order ${kode} sudah ditutup dengan laporan ${penutup}.`;
  const menunggu = lain(STATUS_LAPORAN_MENUNGGU);
  return menunggu ? `Work Order ${kode} juga dilaporkan dengan laporan ${menunggu}.` : null;
}

/** Says on a substation's report that another one answers its work order too: two crews may have done the same work. */
export function KabarLaporanLain({ laporan }: { laporan: Laporan & { workOrderId?: string | null } }) {
  const { data } = useWorkOrderDetail(laporan.workOrderId ?? null);
  const kabar = data && kabarLaporanLain(data, laporan);
  return kabar ? <KotakPesan nada="pending" pesan={kabar} /> : null;
}
