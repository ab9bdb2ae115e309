import ClipboardList from 'lucide-react-native/icons/clipboard-list';
import { View } from 'react-native';

import { KabarDilaporkan } from '@/features/work-order/bagian/KabarDilaporkan';
import type { DetailWorkOrder } from '@/features/work-order/rekaman';
import { waktuParam } from '@/features/work-order/rute';
import { masihDijawab } from '@/features/work-order/tugas/wo-dijawab';
import { KotakPesan } from '@/shared/ui/KotakPesan';
import { spacing } from '@/shared/ui/token';

/** Stands in place of the form's work order when that asks for readings of the other time of day, and so stays open unless it has ended. */
export function KabarLainWaktu({ wo }: { wo: DetailWorkOrder }) {
  const terbuka = masihDijawab(wo);
  return (
    <View style={{ gap: spacing.md }}>
      <KotakPesan
        nada="pending"
        Icon={ClipboardList}
        judul={`${wo.kode} meminta pengukuran ${waktuParam(wo.waktuUkur)?.toLowerCase()}`}
        pesan={terbuka ? 'Work Order itu tetap terbuka setelah laporan ini dikirim.' : undefined}
      />
      {!terbuka && <KabarDilaporkan {...wo} />}
    </View>
  );
}
