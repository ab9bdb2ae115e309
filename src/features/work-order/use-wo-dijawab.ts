import { useAuth } from '@/shared/auth/store';
import type { Form } from '@/shared/form/form';

import { useKotakTugasSaya } from './data/kotak-tugas';
import { useBelumSampai, useBelumSampaiTerbaca } from './data/laporan-di-hp';
import { laporanMenungguUntuk } from './data/laporan-menunggu';
import type { WorkOrder } from './rekaman';
import { tautanDariWo, type DenganTautanWo } from './tautan';
import { pekerjaanTugas } from './tugas/dijawab';
import type { ItemTugas } from './tugas/item';
import { statusTampilDari } from './tugas/status';
import { mintaWaktu, woDijawab, type LaporanGardu } from './tugas/wo-dijawab';

type Laporan = Omit<LaporanGardu, 'modul'>;

/** Finds the work order that a new report answers, also when the report wasn't begun from it. */
export function useWoDijawab(form: Form<unknown>, modul: LaporanGardu['modul']) {
  const role = useAuth(({ user }) => user?.role);
  const { items } = useKotakTugasSaya({ enabled: form.opening.kind !== 'edit' });
  // Before that, an order whose report waits on this phone would still pass for open.
  const terbaca = useBelumSampaiTerbaca();
  const belumSampai = useBelumSampai();
  // Whoever measures again after a refusal answers the order with that.
  const denganDitolak = (item: ItemTugas) =>
    item.dilaporkan && laporanMenungguUntuk(belumSampai, pekerjaanTugas(item)) === 'gagal'
      ? { ...item, dilaporkan: false }
      : item;
  const cari = (laporan: Laporan): WorkOrder | null =>
    terbaca ? woDijawab(items.map(denganDitolak), { ...laporan, modul }, role) : null;

  return {
    cari,
    /**
     * Links the values with their order. Only the save calls it: until then the officer may choose another substation, time or mode.
     * `tertaut` is the order that they name already. It gives way to another one when it asks for the other time of day, and when it was
     * cancelled: a lead can't change an order, so he makes it anew.
     */
    denganWo<Isian extends Laporan & DenganTautanWo>(this: void, isian: Isian, tertaut: WorkOrder | null): Isian {
      const berhenti = statusTampilDari('WO', tertaut?.status) === 'DITOLAK_BATAL';
      const lainWaktu = tertaut !== null && !mintaWaktu(tertaut, isian.waktu);
      if (isian.workOrder && !berhenti && !lainWaktu) return isian;
      const wo = cari(isian);
      return { ...isian, workOrder: wo ? tautanDariWo(wo) : lainWaktu ? null : isian.workOrder };
    },
  };
}
