import { useAuth } from '@/shared/auth/store';
import type { Form } from '@/shared/form/form';

import { useKotakTugasSaya } from './data/kotak-tugas';
import { useBelumSampaiTerbaca } from './data/laporan-di-hp';
import type { WorkOrder } from './rekaman';
import { tautanDariWo, type DenganTautanWo } from './tautan';
import { woDijawab, type LaporanGardu } from './tugas/wo-dijawab';

type Laporan = Omit<LaporanGardu, 'modul'>;

/** Finds the work order that a new report answers, also when the report wasn't begun from it. */
export function useWoDijawab(form: Form<unknown>, modul: LaporanGardu['modul']) {
  const role = useAuth(({ user }) => user?.role);
  const { items } = useKotakTugasSaya({ enabled: form.opening.kind !== 'edit' });
  // Before that, an order whose report waits on this phone would still pass for open.
  const terbaca = useBelumSampaiTerbaca();
  const cari = (laporan: Laporan): WorkOrder | null => (terbaca ? woDijawab(items, { ...laporan, modul }, role) : null);

  return {
    cari,
    /** Links the values with their order. Only the save calls it: until then the officer may choose another substation, time or mode. */
    denganWo<Isian extends Laporan & DenganTautanWo>(this: void, isian: Isian): Isian {
      const wo = isian.workOrder ? null : cari(isian);
      return wo ? { ...isian, workOrder: tautanDariWo(wo) } : isian;
    },
  };
}
