import { useMemo, useState } from 'react';

import { useAuth } from '@/shared/auth/store';
import type { Form } from '@/shared/form/form';
import { useFormState } from '@/shared/form/use-form';

import { useKotakTugasSaya } from './data/kotak-tugas';
import { useBelumSampai, useBelumSampaiTerbaca } from './data/laporan-di-hp';
import { laporanMenungguUntuk } from './data/laporan-menunggu';
import type { WorkOrder } from './rekaman';
import { tautanDariWo, type DenganTautanWo } from './tautan';
import { pekerjaanTugas } from './tugas/dijawab';
import type { ItemTugas } from './tugas/item';
import { masihDijawab, mintaWaktu, penggantiSampai, woDijawab, type LaporanGardu } from './tugas/wo-dijawab';

type Laporan = Omit<LaporanGardu, 'modul'>;

/**
 * Finds the work order that a new report answers, also when the report wasn't begun from it. `tertaut` is the one that the form names
 * already, as it was just read.
 */
export function useWoDijawab<Isian extends Laporan & DenganTautanWo>(
  form: Form<Isian>,
  modul: LaporanGardu['modul'],
  tertaut: WorkOrder | null,
) {
  const role = useAuth(({ user }) => user?.role);
  const { items } = useKotakTugasSaya({ enabled: form.opening.kind !== 'edit' });
  // Before that, an order whose report waits on this phone would still pass for open.
  const terbaca = useBelumSampaiTerbaca();
  const belumSampai = useBelumSampai();
  const kotak = useMemo(() => {
    // Whoever measures again after a refusal answers the order with that.
    const ditolak = (item: ItemTugas) => laporanMenungguUntuk(belumSampai, pekerjaanTugas(item)) === 'gagal';
    const sejenis = terbaca ? items.filter(({ jenis }) => jenis === modul) : [];
    return sejenis.map((item) => (item.dilaporkan && ditolak(item) ? { ...item, dilaporkan: false } : item));
  }, [items, terbaca, belumSampai, modul]);
  const cari = (laporan: Laporan): WorkOrder | null => woDijawab(kotak, { ...laporan, modul }, role);

  /**
   * Links the values with their order. Only the save does so: until then the officer may choose another substation, time or mode. The
   * order that they name already gives way to another one when it has ended, and when it asks for the other time of day.
   */
  function denganWo(isian: Isian): Isian {
    const { workOrder, tanggal, waktu } = isian;
    if (workOrder && (!tertaut || masihDijawab(tertaut, waktu))) return isian;
    const wo = cari({ ...isian, tanggal: tertaut ? penggantiSampai(tertaut, tanggal) : tanggal });
    if (wo) return { ...isian, workOrder: tautanDariWo(wo) };
    return tertaut && !mintaWaktu(tertaut, waktu) ? { ...isian, workOrder: null } : isian;
  }

  const kini = useFormState(form, ({ status, values }) =>
    status === 'filling' ? denganWo(values).workOrder : undefined,
  );
  // It stays after the save: by then the order has its report, and wouldn't be found again.
  const [tautan, setTautan] = useState(kini ?? null);
  if (kini !== undefined && kini !== tautan) setTautan(kini);

  return {
    cari,
    denganWo,
    /** The order that the report will name, for the form to show. */
    tautan,
  };
}
