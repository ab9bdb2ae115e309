import ClipboardList from 'lucide-react-native/icons/clipboard-list';

import type { WorkOrder } from '@/features/work-order/rekaman';
import { waktuParam } from '@/features/work-order/rute';
import { KotakPesan } from '@/shared/ui/KotakPesan';

/** Stands in place of the form's work order when that asks for readings of the other time of day, and so stays open. */
export function KabarLainWaktu({ wo: { kode, waktuUkur } }: { wo: WorkOrder }) {
  return (
    <KotakPesan
      nada="pending"
      Icon={ClipboardList}
      judul={`${kode} meminta pengukuran ${waktuParam(waktuUkur)?.toLowerCase()}`}
      pesan="Work Order itu tetap terbuka setelah laporan ini dikirim."
    />
  );
}
